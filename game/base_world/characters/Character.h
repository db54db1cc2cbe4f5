#pragma once

#include "engine/nodes/Node.h"
#include "game/base_world/characters/plots/PlotInfo.h"
#include "game/base_world/map/MapInterfaces.h"

#include <map>
#include <memory>
#include <string>

namespace zyrutils {
class MapRhombusGrid;
class StateMachine;
}   // namespace zyrutils

namespace bworld {

class CAnimationPlayer;
class ChaAIController;
class CharacterCfgParser;
class Ctl4ChaAnimation;
class Movement;
enum class AI_MODE;

// One of the people of the home world. They stand on the map's floor, walk round its furniture, and do what stories ask
// of them, step by step. One machine moves their legs and another their upper body, so they can wave while they sit.
//
// A new person is unseen until a step puts them somewhere; from then on they are there again at each start. Every step
// is reported as done exactly once: also one that is unknown, that the next one cuts short, or whose person leaves the
// map or was never on it. An action that loops is done when something takes its place.
class Character : public engine::Node, public BlockZorderObserver {
public:
    // --- The people, by id. They are kept until they are released ---
    // The one of that id, made from its description at the first call. Never null.
    static Character* createWith(const std::string& id, const std::string& description);
    static Character* getCharacter(const std::string& id);   // null when there is none
    static void releaseCharacter(const std::string& id);
    static void releaseAllCharacters();

    Character();
    ~Character() override;
    using Node::init;
    bool init(const std::string& id, const std::string& description);

    const std::string& getID() const { return _id; }
    void setMapRhombusGrid(zyrutils::MapRhombusGrid* grid);   // the floor; it is kept
    zyrutils::MapRhombusGrid* getMapRhombusGrid() const;
    engine::Vec2 getHeight() const;   // where a speech bubble hangs, from the feet

    // --- Steps. A story opens a segment, sends its steps, and closes it ---
    int beginPlotSegment();   // its number; an open one is replaced, and the person's own life stops
    void endPlotSegment(int segment);
    int getPlotSegment() const { return _plotSegment; }   // 0 when none is open
    // Both answer the step's number in its segment. The second one is for steps of nobody's story: while a segment is
    // open they are refused, and reported with (0, 0).
    int doPlot(int segment, const stPotInfo& step, const PlotDone& done);
    int doPlot(const stPotInfo& step, const PlotDone& done);

    void makeShow();
    void changeSkin(const std::string& skin, const std::function<void()>& done = {});

    // --- A life of their own between stories ---
    void beginAi(AI_MODE mode);
    void stopAi();

    // --- For the states of the machines ---
    const CharacterCfgParser* getParser() const { return _parser.get(); }
    Movement* getMoveMgr() const;
    Ctl4ChaAnimation* getCtl4Animation() const { return _animation.get(); }

    void onBlockZorderChanged() override;
    void cleanUp() override;

private:
    using Finish = std::function<void()>;

    engine::RefPtr<zyrutils::StateMachine> startMachine(zyrutils::StateMachine* machine, const char* name);
    void doRealPlot(const stPotInfo& step, int number, const PlotDone& done);
    void makeHide(float seconds, const Finish& finish);
    void makeDisapper(const Finish& finish);
    void makeStopAnim(const Finish& finish);
    void tellMachines(const stPotInfo& step, const Finish& finish);
    Finish openStep(std::function<void()> report);
    void giveUpOpenSteps();

    std::string _id;
    int _plotSegment = 0, _plotStep = 0;
    std::map<int, std::function<void()>> _openSteps;   // their reports, oldest first
    int _stepsOpened = 0;

    engine::RefPtr<zyrutils::MapRhombusGrid> _grid;
    std::unique_ptr<CharacterCfgParser> _parser;
    engine::RefPtr<CAnimationPlayer> _player;
    std::unique_ptr<Ctl4ChaAnimation> _animation;
    engine::RefPtr<Movement> _movement;
    std::unique_ptr<ChaAIController> _idleLife;
    engine::RefPtr<zyrutils::StateMachine> _poseMachine, _actionMachine;   // may be null
};

}   // namespace bworld
