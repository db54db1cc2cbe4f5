/*
 * Checks that large pictures can be staged by a worker, look the same as others when drawn, and
 * that their textures are deleted in the end. `shown` draws one picture alone in a window of its
 * size and returns the result, which is compared without any tolerance.
 */
#include "engine/app/Runner.h"
#include "engine/app/Stage.h"
#include "engine/nodes/Scene.h"
#include "engine/sprites/Sprite.h"
#include "engine/threads/Tasks.h"
#include "tests/support/Golden.h"
#include "tests/support/Pictures.h"

#include <GLES2/gl2.h>
#include <gtest/gtest.h>

using namespace engine;

namespace {

constexpr int kBig = 30, kSide = 9 * kBig;

RefPtr<Image> shown(Runner& runner, const Image* image) {
    Sprite* sprite = Sprite::fromTexture(Texture::fromImage(image));
    sprite->setPosition({kSide / 2, kSide / 2});
    stage().scene()->clear();
    // The sprite stays in the scene after the return; the end of the test finds the texture of the
    // last picture through it.
    stage().scene()->add(sprite);
    runner.step();
    return runner.picture();
}

TEST(Staging, movesBigPicturesFromWorkersOnlyAndTheyLookTheSame) {
    Runner runner({.width = kSide, .height = kSide});
    stage().run(Scene::create());
    const RefPtr<Image> plain = pictures::letterF(kBig), big = pictures::letterF(kBig), small = pictures::letterF();
    // Called outside of a worker, this is expected to leave the picture unstaged.
    plain->stage();
    tasks().add(Queue::other, [&] {
        big->stage();
        small->stage();
    });
    runner.step();
    EXPECT_FALSE(plain->getStaged());
    EXPECT_FALSE(small->getStaged());
    ASSERT_TRUE(big->getStaged());

    EXPECT_TRUE(golden::same(shown(runner, plain), plain, {.step = 0, .share = 0}));
    EXPECT_TRUE(golden::same(shown(runner, big), plain, {.step = 0, .share = 0}));

    // Read before the scene is cleared, since the sprite is the way to the texture. The deletion
    // isn't expected at once but within the next 0.1 seconds of frames.
    const GLuint name = static_cast<Sprite*>(stage().scene()->getChildren()[0])->getTexture()->getName();
    ASSERT_TRUE(glIsTexture(name));
    stage().scene()->clear();
    runner.run(0.1f);
    EXPECT_FALSE(glIsTexture(name)) << "a worker has deleted it";
}

}   // namespace
