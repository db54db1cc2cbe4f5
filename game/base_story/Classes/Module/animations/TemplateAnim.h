#pragma once

#include "engine/nodes/Node.h"
#include "game/base_story/Classes/Module/data/PlotConfig.h"
#include "game/base_story/Classes/Module/data/StoryTables.h"

#include <functional>

namespace base_story {

// Something that stories show by name: a portrait, an emoji, a cut-scene. The table of template animations says what
// stands behind the name: a timeline of a scene file, a jointed figure, or a scene that runs by its scripts.
//
// It plays once and then stays as it ended. Its end is told once, and never before `create` has returned.
class TemplateAnim : public engine::Node {
public:
    using Finished = std::function<void()>;

    // Null, with a line in the log, when the name, its file or the animation is missing.
    static TemplateAnim* create(const AnimChoice& choice, Finished onFinish);

    void execAnimFinishCallback();
    // Hides it now and takes it away in a moment. Its end isn't told any more.
    void stop();

private:
    engine::Node* playTimeline(const tables::TemplateAnimConfig& config, const AnimChoice& choice);
    engine::Node* playFigure(const tables::TemplateAnimConfig& config, const AnimChoice& choice);
    engine::Node* playScripts(const tables::TemplateAnimConfig& config, const AnimChoice& choice);
    engine::Node* play(const AnimChoice& choice);
    void finishIn(float seconds);

    Finished _onFinish;
    bool _isStarting = true;
};

}   // namespace base_story
