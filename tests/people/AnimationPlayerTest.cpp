/*
 * Drives the animation player against a figure that shows nothing but writes down the names it is
 * given, so that most tests compare one string of names and callback marks. A request goes from
 * pose() or act() to the player, which finds timelines in a generated config and calls the figure.
 * The figure counts frames and tells the player through its listener when a part has finished. In
 * each test frame the player is updated first and the figure after it. The last two tests add
 * random requests and a config with values of the wrong kind.
 */
#include "engine/app/Runner.h"
#include "engine/base/Json.h"
#include "game/base_world/characters/figure/CAnimationPlayer.h"

#include <gtest/gtest.h>

#include <random>

using namespace bworld;
using engine::Json;
using Part = RCharacterAni_Part;

namespace {

// Writes down what it is told to play. Each animation takes three frames; it lacks those with "lost" in their name.
class NotedFigure : public Figure {
public:
    virtual ~NotedFigure() = default;
    void setListener(Listener listener) override { _listener = std::move(listener); }
    bool hasAnimation(const std::string& name) const override { return name.find("lost") == name.npos; }

    void PlayAnimation(const RCharAniConfig& config, bool wholeBody) override {
        shown = config;
        if (!wholeBody) play(Part::lower, config.lowerAnim);
        play(wholeBody ? Part::whole : Part::upper, config.upperAnim);
    }
    // Clears the frame counts but keeps the names, so last() still answers and the same name
    // started again adds no note. upperAndLower stops both halves and leaves the whole body alone.
    // The listener is told at once, inside this call.
    bool stopCurrentAnimation(Part part) override {
        for (const Part each : {Part::lower, Part::upper, Part::whole}) {
            if (each == part || (part == Part::upperAndLower && each != Part::whole)) _tracks[each].framesLeft = 0;
        }
        _listener("", ZBN_STOP, part);
        return true;
    }
    void step() {
        // The listener may start a new animation in the middle of this loop. A std::map allows
        // that, since insertions leave its iterators valid.
        for (auto& [part, track] : _tracks) {
            if (track.framesLeft > 0 && --track.framesLeft == 0) _listener("", ZBN_FINISH, part);
        }
    }
    // What a part moves to, or has just come to the end of.
    const std::string& last(Part part) { return _tracks[part].name; }

    std::string notes;   // without repetitions of a loop
    RCharAniConfig shown;
    std::map<Part, int> starts;

private:
    void play(Part part, const std::string& name) {
        Track& track = _tracks[part];
        // A part that still plays this name goes on undisturbed. Once it has run out, the same
        // name starts again, which counts in starts but adds nothing to notes.
        if (name.empty() || (name == track.name && track.framesLeft > 0)) return;
        if (name != track.name) notes += name + " ";
        // A lacking animation gets no frames, so step() never reports its end and the player has
        // to find out by itself.
        track = {name, hasAnimation(name) ? 3 : 0};
        ++starts[part];
    }

    struct Track {
        std::string name;
        int framesLeft = 0;
    };
    std::map<Part, Track> _tracks;
    Listener _listener;
};

const std::string kIdle = "空闲";
const std::vector<std::string> kPoses{"stand", "sit"}, kActions{kIdle, "wave", "lost"}, kSides{"l", "r"};

struct Build {
    bool hasLegs = false, hasTransitions = false;
    bool sitsWhole = false;   // sitting has no legs of its own
};

// Legs play "POSE.SIDE", the upper body "ACTION.SIDE", a whole body "POSE.ACTION.SIDE"; entries begin with "+" and
// exits with "-". A whole body that sits can't wave.
std::string bodyName(const Build& build, const _animParam& what) {
    const std::string action = what.action == kIdle ? "idle" : what.action;
    if (build.hasLegs && !(build.sitsWhole && what.pose == "sit")) return action + "." + what.orientation;
    // For example, sit and wave to the right give "sit.idle.r", the same name as sitting idle, so
    // a change between these two adds no note.
    return what.pose + "." + (what.pose == "sit" && action == "wave" ? "idle" : action) + "." + what.orientation;
}

std::string configOf(const Build& build) {
    const auto timelines = [&](const std::string& name, int x) {
        const auto one = [x](const std::string& tl) { return Json::Object{{"tl", tl}, {"pos.x", x}, {"bone", "hip"}}; };
        Json::Object all{{"on", one(name)}};
        if (build.hasTransitions) all.insert({{"in", one("+" + name)}, {"out", one("-" + name)}});
        return Json(all);
    };
    // The keys are half, action, pose and side, in the order of the config. Bodies are at x 2 and
    // legs at x 7, so an upper body has to be moved by 7 - 2 = 5 to fit its legs.
    std::map<std::string, std::map<std::string, std::map<std::string, std::map<std::string, Json>>>> halves;
    for (const std::string& action : kActions) {
        for (const std::string& pose : kPoses) {
            for (const std::string& side : kSides) {
                halves["上半身"][action][pose][side] = timelines(bodyName(build, {pose, action, side}), 2);
                // A pose without an entry here is played as a whole body.
                if (build.hasLegs && !(build.sitsWhole && pose == "sit"))
                    halves["下半身"][action][pose][side] = timelines(pose + "." + side, 7);
            }
        }
    }
    return Json(Json::Object{{"timelines", halves}}).write();
}

class AnimationPlayer : public testing::Test {
protected:
    // It stands idle to the right.
    void make(const Build& build) {
        // The old player goes first because it was given a bare pointer to the old figure.
        player = nullptr;
        figure = std::make_unique<NotedFigure>();
        player = engine::RefPtr<CAnimationPlayer>::adopt(new CAnimationPlayer);
        player->init(configOf(build), figure.get());
        wish = {"stand", kIdle, "r", SwitchMode::cut, true};
        player->play(wish, CareAboutWhat::both, {}, {});
        frames(8);
        figure->notes.clear();
    }

    // As the controller asks. The figure's notes get "(" and ")" with the name when the callbacks run.
    void pose(const std::string& name, const std::string& side, SwitchMode mode = SwitchMode::withTransitions,
              bool turnOut = false) {
        wish = {name, wish.action, side, mode, true, turnOut};
        player->play(wish, CareAboutWhat::legs, note("(" + name), {});
    }
    void act(const std::string& name, bool loop) {
        wish = {wish.pose, name, wish.orientation, SwitchMode::withTransitions, loop};
        player->play(wish, CareAboutWhat::body, {}, note(name + ")"));
    }
    AnimCallback note(const std::string& text) {
        return [this, text](int) { figure->notes += text + " "; };
    }
    void frames(int count) {
        for (int i = 0; i < count; ++i) {
            player->update(0);
            figure->step();
        }
    }
    std::string seen() {
        // Enough for an exit, an entry, an action and its exit at three frames each, 12 in all,
        // with some to spare.
        frames(20);
        return std::exchange(figure->notes, {});
    }

    engine::Runner runner{{.graphics = false}};
    // Declared before the player so that it is destroyed after it.
    std::unique_ptr<NotedFigure> figure;
    engine::RefPtr<CAnimationPlayer> player;
    _animParam wish;
};

TEST_F(AnimationPlayer, changesOnlyTheHalfThatChanges) {
    make({.hasLegs = true, .hasTransitions = true});
    pose("sit", "r");
    // The idle upper body goes on and so isn't noted. The start is reported between the entry and
    // the loop.
    EXPECT_EQ(seen(), "-stand.r +sit.r (sit sit.r ");
    EXPECT_EQ(figure->shown.offset, engine::Vec2(5, 0));
    EXPECT_EQ(figure->shown.bone, "hip");
    act("wave", false);
    EXPECT_EQ(seen(), "-idle.r +wave.r wave.r -wave.r wave) ");
}

TEST_F(AnimationPlayer, turnsAndCutsWithoutTransitions) {
    make({.hasLegs = true, .hasTransitions = true});
    pose("stand", "l");
    // Just the side changes here, so neither exit nor entry is played although transitions are
    // asked for.
    EXPECT_EQ(seen(), "stand.l idle.l (stand ");
    pose("sit", "l", SwitchMode::cut);
    EXPECT_EQ(seen(), "sit.l (sit ");
    pose("sit", "r", SwitchMode::withTransitions, true);
    // With turnOut both halves play their exits for a mere change of side, and these exits already
    // carry the new side.
    EXPECT_EQ(seen(), "-sit.r -idle.r (sit sit.r idle.r ") << "turning out";
}

TEST_F(AnimationPlayer, playsAWholeBodysExitAndEntry) {
    make({.hasTransitions = true});
    pose("sit", "r");
    EXPECT_EQ(seen(), "-stand.idle.r +sit.idle.r (sit sit.idle.r ");
}

TEST_F(AnimationPlayer, reportsWhatLooksLikeThePresentAnimation) {
    make({});
    pose("stand", "r", SwitchMode::cut);
    EXPECT_EQ(seen(), "(stand ");
    pose("sit", "r");
    seen();
    act("wave", false);
    // Waving while sitting has the timeline of sitting idle, so nothing new is noted, yet the
    // action still comes to its end.
    EXPECT_EQ(seen(), "wave) ");
    act(kIdle, true);
    seen();
    const int starts = figure->starts[Part::whole];
    frames(9);
    EXPECT_EQ(figure->starts[Part::whole], starts + 3) << "it loops again";
}

TEST_F(AnimationPlayer, endsWhatItCantShow) {
    make({});
    act("juggle", false);
    EXPECT_EQ(seen(), "juggle) ");
    act("lost", false);
    EXPECT_EQ(seen(), "stand.lost.r lost) ");
    act("lost", true);
    // The comma lets seen() run first, so that the count is taken after the first try.
    const int starts = (seen(), figure->starts[Part::whole]);
    EXPECT_EQ(seen(), "");
    EXPECT_EQ(figure->starts[Part::whole], starts) << "no new try in each frame";
}

TEST_F(AnimationPlayer, queuesAnimationsAtOnce) {
    make({.hasLegs = true});
    player->stopBodyAnim({});
    const auto queue = [&](const char* action) {
        return player->addTls4Request({"sit", action, "l"}, CareAboutWhat::body, note("("), note(")"));
    };
    EXPECT_TRUE(queue("wave"));
    EXPECT_TRUE(queue(kIdle.c_str()));
    EXPECT_FALSE(queue("juggle"));
    // Three requests give three pairs of marks: the refused one is reported too, at the end and
    // without an animation.
    EXPECT_EQ(seen(), "sit.l wave.l ( ) ( idle.l ) ( ) ");
    pose("stand", "r");
    EXPECT_EQ(seen(), "stand.r idle.r (stand ");
}

TEST_F(AnimationPlayer, keepsAOneTimeActionThroughAPoseOfTheSameFrame) {
    make({});
    act("wave", false);
    pose("stand", "l");
    EXPECT_EQ(seen(), "stand.wave.l (stand wave) ");
}

TEST_F(AnimationPlayer, takesRequestsFromItsCallbacks) {
    make({});
    // pose() takes the action from wish, which act() has already set to idle when this callback
    // runs, so it asks for sitting idle and not for waving.
    player->play({"stand", "wave", "r"}, CareAboutWhat::body, {}, [this](int) { pose("sit", "l"); });
    act(kIdle, true);   // replaces it before it has played
    EXPECT_EQ(seen(), "sit.idle.l 空闲) (sit ");
}

// Whatever is asked in whatever rhythm: each request begins once and ends at most once, a one-time action ends by
// itself, and the last wish is what is seen, in motion.
TEST_F(AnimationPlayer, losesNothingInAnyOrderOfRequests) {
    // A fixed seed gives the same requests in each run, so a failing round can be repeated.
    std::mt19937 chance(1);
    const auto pick = [&](const std::vector<std::string>& from) { return from[chance() % from.size()]; };
    for (int round = 0; round < 900; ++round) {
        SCOPED_TRACE(round);
        // The remainders by 3 and 2 go through six builds. Round 5, for example, has legs,
        // transitions and a whole body for sitting.
        const Build build{round % 3 > 0, round % 2 > 0, round % 3 > 1};
        make(build);
        std::map<int, std::string> told;
        const auto ask = [&](CareAboutWhat care) {
            const int id = player->play(
                wish, care, [&](int id) { told[id] += '('; }, [&](int id) { told[id] += ')'; });
            // Makes an entry even if no callback has run, so that a forgotten request shows up
            // with empty marks and fails below.
            told[id];
            return id;
        };
        int once = 0;   // the last action, if it doesn't loop
        for (int i = 0; i < 8; ++i) {
            wish.switchMode = chance() % 4 ? SwitchMode::withTransitions : SwitchMode::cut;
            if (chance() % 2) {
                wish = {pick(kPoses), wish.action, pick(kSides), wish.switchMode, true, chance() % 4 == 0};
                ask(CareAboutWhat::legs);
            } else {
                wish = {wish.pose, pick(kActions), wish.orientation, wish.switchMode, chance() % 2 == 0};
                const int id = ask(CareAboutWhat::body);
                once = wish.loop ? 0 : id;
            }
            if (chance() % 16 == 0) player->stopBodyAnim({});
            frames(int(chance() % 3 ? chance() % 3 : chance() % 12));
        }
        frames(30);
        // A single "(" is right for a loop but not for the last one-time action, which must have
        // ended by now.
        for (const auto& [id, marks] : told) ASSERT_TRUE(marks == "()" || (marks == "(" && id != once)) << id << marks;

        wish = {wish.pose, chance() % 2 ? kIdle : "wave", wish.orientation, SwitchMode::withTransitions, true};
        ask(CareAboutWhat::body);
        frames(30);
        const bool isWhole = !build.hasLegs || (build.sitsWhole && wish.pose == "sit");
        const Part body = isWhole ? Part::whole : Part::upper;
        const auto starts = figure->starts;
        // Six frames are two rounds of three, so a looping part must have started again meanwhile.
        frames(6);
        ASSERT_EQ(figure->last(body), bodyName(build, wish));
        ASSERT_GT(figure->starts[body], starts.at(body));
        if (isWhole) continue;
        ASSERT_EQ(figure->last(Part::lower), wish.pose + "." + wish.orientation);
        ASSERT_GT(figure->starts[Part::lower], starts.at(Part::lower));
    }
}

TEST(AnimationConfig, takesWrongKindsForMissing) {
    CAniCfgParser parser;
    EXPECT_FALSE(parser.parse(""));
    EXPECT_TRUE(parser.parse("[1]"));
    EXPECT_TRUE(parser.parse(R"({"spine": 3, "timelines": {"下半身": [], "上半身": {"a": {"p": {"x": 5,
        "l": {"on": {"tl": "t", "pos.y": 5, "xflip": 1}, "in": "no"}, "r": {"out": {"pos.x": 2.5, "xflip": true}}}}}}})"));
    EXPECT_EQ(parser.getName(), "");
    EXPECT_EQ(parser.findLegTLs({"p", "a", "l"}), nullptr);
    EXPECT_EQ(parser.findBodyTLs({"p", "a", "x"}), nullptr);
    const _halfActionTLs &left = *parser.findBodyTLs({"p", "a", "l"}), &right = *parser.findBodyTLs({"p", "a", "r"});
    // A pos.y without a pos.x is dropped, and an xflip of 1 doesn't count as true.
    EXPECT_TRUE(!left.in && left.on->tl == "t" && left.on->pos == engine::Vec2() && !left.on->xflip);
    EXPECT_TRUE(!right.on && right.out->pos == engine::Vec2(2.5f, 0) && right.out->xflip);
}

}   // namespace
