#include "game/skeletal_bake/ZyrBakeNode.h"
#include "game/zparticle/ZParticleSystem.h"
#include "game/zyream/loaders/LayerLoaders.h"
#include "game/zyream/loaders/ZParticleSystemLoader.h"
#include "game/zyream/loaders/ZyrBakeNodeLoader.h"
#include "tests/zyream/SceneTest.h"

namespace zyream {
namespace {

// Every scene that the game ships is read by the game's own reader; a wrong name in it is a line in the log.
TEST(SampleScenes, areReadWithoutComplaint) {
    std::vector<std::string> logged;
    engine::setLogSink([&](const std::string& line) { logged.push_back(line); });
    int count = 0;
    {
        engine::Runner runner({.graphics = false, .assets = ASSETS});
        const engine::RefPtr<NodeLoaderLibrary> library = NodeLoaderLibrary::newDefaultNodeLoaderLibrary();
        // The screens' own loaders only make another kind of layer.
        for (const SceneClass& type : kSceneClasses)
            if (type.base == "QxLayer")
                library->registerNodeLoader(std::string(type.name), engine::RefPtr<NodeLoader>::adopt(new LayerLoader));

        // Other tests plug loaders of their own in.
        const auto use = [&](const char* name, NodeLoader* loader) {
            library->unregisterNodeLoader(name);
            library->registerNodeLoader(name, engine::RefPtr<NodeLoader>::adopt(loader));
        };
        use("ZParticleSystem", new LoaderFor<ZRP::ZParticleSystem, ZParticleSystemLoader>);
        use("ZyrBakeNode", new LoaderFor<ZyrBakeNode, ZyrBakeNodeLoader>);

        for (const std::string& file : engine::files().list("")) {
            if (!file.ends_with("zyream") && !file.ends_with(".zyranim")) continue;
            SCOPED_TRACE(file);
            ++count;
            const auto reader = engine::RefPtr<ZYRReader>::adopt(new ZYRReader(library));
            EXPECT_TRUE(reader->readNodeGraphFromFile(file));
            EXPECT_THAT(logged, testing::IsEmpty());
            logged.clear();
            runner.step();
        }
    }
    engine::setLogSink({});
    EXPECT_GT(count, 0);
}

}   // namespace
}   // namespace zyream
