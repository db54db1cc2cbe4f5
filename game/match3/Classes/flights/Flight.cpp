/*
 * Designs the flight of something collected. planFlight picks a manner by goal, and each manner
 * puts a node in the flights layer, starts its first animation and returns it with the actions
 * still to be run. The caller runs way, then counts the goal, then runs afterwards, so whatever
 * must be seen before the count belongs in way. Callbacks in these actions run after the Trip is
 * gone and keep copies of what they need.
 */
#include "game/match3/Classes/flights/Flight.h"

#include "engine/actions/act.h"
#include "engine/app/Stage.h"
#include "engine/files/Paths.h"
#include "engine/particles/QuadEmitter.h"
#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/UI/game/LyGame.h"
#include "game/match3/Classes/effects/light/ParticleTool.h"
#include "game/match3/Classes/flights/ColEfx.h"
#include "game/match3/Classes/flights/FlightPaths.h"
#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/pieces/LevelMemory.h"
#include "game/match3/Classes/pieces/PieceEvents.h"
#include "game/match3/Classes/pieces/Shows.h"
#include "game/match3/Classes/regions/TileObjPet.h"
#include "game/match3/Classes/tables/GoalScenes.h"
#include "game/match3/Classes/tables/Sounds.h"
#include "game/zyr_utils/tools/Chance.h"

#include <cmath>

using namespace engine;
using shows::named;

namespace {

// --- What flights are made of ---

shows::Scene* flyScene(WIN_CANDY goal, const std::string& timeline) {
    // A goal with no file gets a blank scene, so there is still something to carry and the flight
    // still counts.
    const std::string& file = FLY_MATCH_CCBI[goal];
    shows::Scene* scene = file.empty() ? createRef<shows::Scene>() : shows::scene(paths::withoutEnding(file));
    scene->playAnim(timeline);
    return scene;
}

// Moves run on the carrier and timelines on what it carries, so the two don't compete for one
// position.
Node* carry(Node* shown, Vec2 from, int z = 0) {
    return shows::put(shows::carrier(shown), shows::Layer::flights, from, z);
}

// The piece's own figure goes on without it, from where it is seen.
shows::Figure* takeOver(const Trip& trip, const char* animation) {
    shows::Figure* figure = trip.piece->takeFigure();
    Node* flights = shows::layer(shows::Layer::flights);
    // The piece's callback and actions are dropped first, or they could go on steering the figure
    // during the flight.
    figure->setCompleted({});
    figure->haltAll();
    // The place is worked out in world coordinates before put changes the parent, so the figure
    // doesn't jump.
    shows::put(figure, flights, flights->toLocal(figure->toWorld({})));
    figure->play(0, animation, false);
    return figure;
}

FiniteAction* glide(float seconds, Vec2 to, float rate = 1.5f) {
    return act::ease(Ease::inOut, act::moveTo(seconds, to), rate);
}

FiniteAction* swing(FiniteAction* curve) {
    return act::ease(Ease::inOut, curve, 2.5f);
}

// Longer flights are drawn above shorter ones.
int depthOf(float seconds) {
    // 0.75 seconds gives 75.
    return int(seconds * 100);
}

int rowsDown(const Trip& trip) {
    // Counted from the top row in use: row 5 with the top at 2 gives 3.
    return int(trip.cell.y) - cells::used().top;
}

float secondsSideways(const Trip& trip) {
    // Thirty cells take a second, so 6 cells add 0.2.
    return std::abs(trip.to.x - trip.from.x) / m3::kCellSize / 30;
}

// --- The flights ---

// A jump that sags, the deeper the lower it starts.
Flight plain(const Trip& trip) {
    shows::Scene* scene = trip.goal == kGoalStriped
                              ? shows::ownScene(named("Candy_HV_", trip.type, "_", trip.color, "_Fly"))
                          : trip.goal == kGoalBomb ? shows::ownScene(named("Candy_5_", trip.color, "_Fly"))
                                                   : flyScene(trip.goal, "init");
    // Those queued earlier slow it down: with 5 of them a normal candy takes 1.32 seconds instead
    // of 1.2, another type 1.8.
    const float seconds = 1.2f * (1 + float(trip.earlier) * (trip.type == kCandyNormal ? 0.02f : 0.1f));
    // fly has counted this flight already, so the delay is a millisecond even for a single one.
    // From row 4 the jump height is -280, hence the sag.
    return {.carrier = carry(scene, trip.from),
            .way = act::sequence(act::delay(float(ColEfx::getEfxCount()) * 0.001f),
                                 act::jumpTo(seconds, trip.to, -(35 * trip.cell.y + 140), 1)),
            .queues = true};
}

Flight paper(const Trip& trip) {
    // From 3 rows down it takes 0.9 seconds, plus the way sideways.
    const float seconds = float(rowsDown(trip)) * 2 / 15 + 0.5f + secondsSideways(trip);
    return {.carrier = carry(flyScene(trip.goal, "init"), trip.from),
            .way = swing(ColBezierTo::create(seconds, trip.to, paperCurve(trip.from, trip.to, rowsDown(trip))))};
}

// It wakes and stretches first.
Flight pet(const Trip& trip) {
    // The cast holds only for a TileObjPet, so whoever starts a flight for kGoalPet with an object
    // must pass one.
    const auto& pet = static_cast<const TileObjPet&>(*trip.object);
    const int size = pet.getPetType();
    shows::sound(AUDIO_TILE_PET_LIST[1]);
    shows::Figure* figure = shows::figure("s_tile_Pet_Fly", "s_tile_Pet_Fly");
    figure->play(0, named("init", pet.getPetDir(), "_", size, "fly"), false);
    // The size must be 1 to 3, since size - 1 is the index here.
    constexpr const char* kFeathers[] = {"pt_tile_Pet_Fly2.json", "pt_tile_Pet_Fly1.json", "pt_tile_Pet_Fly.json"};
    if (Node* feathers = ParticleTool::getSingleCustomParticle(kFeathers[size - 1], "pt_tile_Pet_Fly.png"))
        shows::put(feathers, figure)->setRotation(pet.getPetDir() == 1 ? 90 : 0);

    const auto setOut = [figure, size] {
        figure->play(0, named("init1_", size, "fly2"), false);
        shows::sound(AUDIO_TILE_PET_LIST[0]);
    };
    // The wait of 2 seconds passes before it joins the queue, while the waking animation plays.
    // Then each pet ahead adds 1/6 second, and the pause at the end puts the count off by a third
    // of a second.
    return {.carrier = carry(figure, cells::pointOf(pet.getNewLogicPos())),
            .way = act::sequence(act::call(setOut), glide(1, trip.to, 2), act::delay(1 / 3.f)),
            .queues = true,
            .wait = 2,
            .spacing = 1 / 6.f};
}

Flight muncher(const Trip& trip) {
    events().send(m3::event::kCandy11Drop, trip.cell);
    // However near the goal is, the way takes at least 0.55 seconds.
    const float seconds = std::max(kMuncherSpeed.secondsFor(trip.from.distance(trip.to)), 0.55f);
    return {.carrier = takeOver(trip, "fei"), .way = glide(seconds, trip.to)};
}

Flight bird(const Trip& trip) {
    // The glide takes 0.75 seconds from anywhere, so a bird from farther off flies faster. With
    // both pauses it is about 1.38 seconds.
    return {.carrier = takeOver(trip, "fei"),
            .way = act::sequence(act::delay(0.5f), glide(0.75f, trip.to), act::delay(2 / 15.f))};
}

// In a bubble, whose timeline is stretched over the way.
Flight pearl(const Trip& trip) {
    shows::Scene* scene = flyScene(trip.goal, "wait");
    shows::memberScene(scene, "bubble")->playAnim(named("impact_", engine::random().uniform(1, 3)));
    const float seconds = kClamSpeed.secondsFor(trip.from.distance(trip.to));
    const auto play = [scene](const char* timeline, float speed) {
        return act::call([=] {
            scene->setAnimationSpeed(speed);
            scene->playAnim(timeline);
        });
    };
    // A timeline of 1 second on a way of 2 runs at speed 0.5, and the 0.01 prevents a division by
    // zero where start and target coincide. The last timeline sets the speed back to 1, as the
    // stretched one would otherwise stay.
    return {.carrier = carry(scene, trip.from, depthOf(seconds)),
            .way = act::sequence(act::delay(scene->getAnimTime("wait")),
                                 play("init", scene->getAnimTime("init") / std::max(seconds, 0.01f)),
                                 glide(seconds, trip.to), play("init1", 1), act::delay(scene->getAnimTime("init1")))};
}

Flight gem(const Trip& trip) {
    shows::Scene* scene = flyScene(trip.goal, "wait");
    const float seconds = kGemSpeed.secondsFor(trip.from.distance(trip.to));
    // Both points are copied, since trip refers to a variable of the caller that is gone when this
    // runs.
    const auto setOut = [scene, seconds, from = trip.from, to = trip.to] {
        scene->setAnimationSpeed(1.35f);
        scene->playAnim("init");
        Node* glitter =
            carry(ParticleTool::getSingleCustomParticle("pt_candy17guang2.json", "pt_candy17guang2.png"), from);
        // The glitter flies beside the gem on a carrier of its own, stays 2 seconds after the
        // landing and then removes itself.
        glitter->run(act::sequence(act::moveTo(seconds, to), act::delay(2), act::removeSelf()));
    };
    // init1 is part of the way, so the goal counts only after it.
    return {.carrier = carry(scene, trip.from, depthOf(seconds)),
            .way = act::sequence(act::delay(scene->getAnimTime("wait")), act::call(setOut),
                                 act::moveTo(seconds, trip.to), scene->getNodeAniByName("init1", "rootNd", trip.to))};
}

Flight turkey(const Trip& trip) {
    shows::sound(AUDIO_CANDY_20_LIST[0]);
    shows::Figure* figure = shows::figure("s_candy_20_fly", "s_candy_20_fly");
    figure->play(0, "animation", false);
    const float seconds = kClamSpeed.secondsFor(trip.from.distance(trip.to));
    // It stays put for the first 0.6 seconds of its animation.
    return {.carrier = carry(figure, trip.from, depthOf(seconds)),
            .way = act::sequence(act::delay(0.6f), act::moveTo(seconds, trip.to))};
}

Flight treasure(const Trip& trip) {
    shows::Figure* figure = shows::figure("s_candy_25_1", "s_candy_25");
    // The second animation hangs on the end of the first, and the carrier waits just as long, so
    // the chest takes off as xiangzi_kaifei begins.
    if (Track* opening = figure->play(0, "xiangzi_kai", false))
        opening->setCompleted([figure](Track*) { figure->play(0, "xiangzi_kaifei", false); });
    Node* carrier = carry(figure, trip.from);
    carrier->once("glitter", 1 / 30.f, [carrier](float) { shows::burst(carrier, {}, {"pt_candy25guang"}); });
    return {.carrier = carrier,
            .way = act::sequence(act::delay(figure->getAnimTime("xiangzi_kai")), glide(8 / 15.f, trip.to),
                                 act::delay(0.4f))};
}

Flight flame(const Trip& trip) {
    shows::sound(AUDIO_CANDY_29_LIST[1]);
    // The division is a whole one: with 0 to 9 ahead it takes 1 second, with 10 to 19 it takes 2.
    const int seconds = 1 + trip.earlier / 10;
    return {.carrier = carry(flyScene(trip.goal, "init"), trip.from),
            .way = swing(ColBezierTo::create(float(seconds), trip.to, sideArc(trip.from, trip.to))),
            .queues = true};
}

// In one of three manners.
Flight doughnut(const Trip& trip) {
    const Bend bend = sideArc(trip.from, trip.to);
    // From 3 rows down that is 1.33 seconds, plus the way sideways.
    const float seconds = float(rowsDown(trip)) / 6 + 5 / 6.f + secondsSideways(trip);
    // One number names all three timelines, so that init, fly and finish belong together.
    const int manner = zyrutils::randomInt(1, 3);
    const std::string init = named("init", manner), finish = named("finish", manner);
    shows::sound(AUDIO_CANDY_7_LIST[1]);
    shows::Scene* scene = flyScene(trip.goal, init);
    Node* carrier = carry(scene, trip.from);
    shows::put(QuadEmitter::create("p_candy_col_7.plist"), carrier, {}, -1);

    const auto setOut = [scene, manner] {
        shows::sound(AUDIO_CANDY_7_LIST[2]);
        scene->playAnim(named("fly", manner));
    };
    // The goal counts only when finish has played. The callbacks can use scene because it hangs
    // under the carrier that runs them.
    return {.carrier = carrier,
            .way = act::sequence(act::delay(scene->getAnimTime(init)), act::call(setOut),
                                 swing(act::bezierTo(seconds, trip.to, bend.first, bend.second)),
                                 act::call([=] { scene->playAnim(finish); }), act::delay(scene->getAnimTime(finish)))};
}

// Not to the goal bar at all: it dives into the sea, counts there, and swims away to the nearer side.
Flight filbert(const Trip& trip) {
    events().send(m3::event::kCandy11Drop, trip.cell);
    shows::Figure* figure = takeOver(trip, "jump");
    // Replaces the place that takeOver found, since the dive below is measured from the cell's
    // point.
    figure->setPosition(trip.from);
    figure->setLocalZ(1000);
    // Until then the spawner takes it to be on the board.
    const auto diving = std::make_shared<Ticket>();
    // Raised here and lowered at the splash through the ticket. That is shared, so that copies of
    // the splash callback all spend the same one.
    ++LevelMemory::get().filberts.onBoard;
    diving->take([](bool) { --LevelMemory::get().filberts.onBoard; });

    const Vec2 sea(trip.from.x, M3GVar::_lyGame->getWaterY() + 130);
    const float width = stage().getVisibleSize().width;
    // With a width of 720 and a dive at x = 500 it swims right to 1020, which takes 1.3 seconds at
    // 400 a second.
    const bool swimsRight = sea.x > width / 2;
    const Vec2 away(swimsRight ? width + 300 : -300, sea.y);
    const auto splash = [=, goal = trip.goal] {
        shows::sound(AUDIO_CANDY_11_LIST[1]);
        shows::playOnce(shows::put(flyScene(goal, "init"), shows::Layer::flights, sea + Vec2(0, 30)), "init");
        diving->spend();
        figure->resetPose();
        figure->play(0, "swim", true);
        if (swimsRight) figure->setScaleX(-1);
    };
    // A dive of 550 takes 0.92 seconds.
    FiniteAction* dive = act::ease(Ease::in, act::moveTo(trip.from.distance(sea) / 1100 + 0.42f, sea), 3);
    // The splash ends the way, so the goal counts there. The swim still keeps the flight under
    // way.
    return {.carrier = figure,
            .way = act::sequence(act::delay(1.6f), dive, act::call(splash)),
            .afterwards = act::moveTo(sea.distance(away) / 400, away)};
}

}   // namespace

Flight planFlight(const Trip& trip) {
    // Such a trip has only a look and a starting point, so it mustn't get to the manners that read
    // a piece or an object.
    if (!trip.piece && !trip.object) return plain(trip);
    switch (trip.goal) {
    case kGoalPaper: return paper(trip);
    case kGoalFilbert: return filbert(trip);
    case kGoalDoughnut: return doughnut(trip);
    case kGoalChest: return treasure(trip);
    case kGoalClam: return pearl(trip);
    case kGoalIce: return gem(trip);
    case kGoalTurkey: return turkey(trip);
    case kGoalMuncher: return muncher(trip);
    case kGoalBird: return bird(trip);
    case kGoalFire: return flame(trip);
    case kGoalPet: return pet(trip);
    // Striped candies and bombs end here too, as do other goals without a manner of their own.
    default: return plain(trip);
    }
}
