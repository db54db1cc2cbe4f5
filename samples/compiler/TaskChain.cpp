#include "samples/compiler/TaskChain.h"

#include "game/proto/TaskChain.pb.h"
#include "game/proto/TaskHome.pb.h"
#include "game/proto/Triggers.pb.h"
#include "samples/compiler/Source.h"
#include "samples/compiler/Tables.h"

#include <set>

namespace samples {

namespace {

class ChainCheck {
public:
    ChainCheck(const std::string& file, const std::string& chain, const std::string& triggers, const Names& names) :
        _file(file), _names(names) {
        _chain.ParseFromString(chain);
        _triggers.ParseFromString(triggers);
    }

    void run() {
        checkLayer(_chain.partmap(), _chain.chaptermap());
        checkLayer(_chain.chaptermap(), _chain.sectionmap());
        checkLayer(_chain.sectionmap(), _chain.itemmap());
        for (const auto& [id, task] : _chain.itemmap()) {
            checkParent(id, task.linknode(), _chain.itemmap(), task.subtaskmap());
            checkType(id, task.linknode());
            checkPictures(id, task.customdata());
            for (const auto& [stepId, step] : task.subtaskmap()) {
                checkNode(stepId, step.linknode(), task.subtaskmap());
                checkType(stepId, step.linknode());
                expect(_names.files.contains(step.storyid() + ".pb"), stepId, "story", step.storyid());
            }
        }
        checkReached(_chain.chaptermap());
        checkReached(_chain.sectionmap());
        checkReached(_chain.itemmap());
        for (const auto& [id, task] : _chain.itemmap()) checkReached(task.subtaskmap());
    }

private:
    using Link = taskProtoBase::MutilinkNode;

    void need(bool isThere, const std::string& id, const std::string& what) const {
        if (!isThere) throw SourceError(placeOfKey(_file, id), "\"" + id + "\" needs " + what);
    }

    void expect(bool isKnown, const std::string& id, const char* kind, const std::string& name) const {
        if (isKnown) return;
        throw SourceError(placeOfKey(_file, id),
                          "there is no " + std::string(kind) + " \"" + name + "\" for \"" + id + "\"");
    }

    template <class Layer, class Below> void checkLayer(const Layer& layer, const Below& below) {
        for (const auto& [id, node] : layer) checkParent(id, node.linknode(), layer, below);
    }

    template <class Layer, class Below>
    void checkParent(const std::string& id, const Link& link, const Layer& layer, const Below& below) {
        checkNode(id, link, layer);
        need(!link.firstchildnodes().empty(), id, "\"firstChildNodes\"");
        checkNext(id, link.firstchildnodes(), below);
    }

    template <class Layer> void checkNode(const std::string& id, const Link& link, const Layer& layer) {
        expect(link.nodeid() == id, id, "node", link.nodeid());
        expect(link.groupid() == "默认分组", id, "group", link.groupid());
        expect(link.type().empty() || link.type() == "MAIN" || link.type() == "AUTO", id, "type", link.type());
        checkNext(id, link.nextnodes(), layer);
        for (const std::string& trigger : {link.starttrigger(), link.endtrigger()})
            expect(trigger.empty() || _triggers.triggers().contains(trigger), id, "trigger", trigger);
    }

    template <class Layer, class Ids> void checkNext(const std::string& id, const Ids& next, const Layer& layer) {
        for (const std::string& name : next) expect(layer.contains(name), id, "node", name);
        _reached.insert(next.begin(), next.end());
    }

    // The game makes only parts and what they lead to.
    template <class Layer> void checkReached(const Layer& layer) const {
        for (const auto& [id, node] : layer) need(_reached.contains(id), id, "a node that leads to it");
    }

    // The layers above may do without one.
    void checkType(const std::string& id, const Link& link) const {
        need(!link.type().empty(), id, "the type \"MAIN\" or \"AUTO\"");
    }

    void checkPictures(const std::string& id, const std::string& customData) const {
        taskProtoHome::Task task;
        task.ParseFromString(customData);
        for (const taskProtoHome::Icon& icon : task.icons()) {
            const auto sheet = _names.sheets.find(icon.name());
            expect(sheet != _names.sheets.end() && sheet->second == icon.plist(), id, "picture", icon.name());
        }
    }

    const std::string& _file;
    const Names& _names;
    taskProtoBase::TaskConfig _chain;
    TriggerProto::TriggerData _triggers;
    std::set<std::string> _reached;   // in all layers
};

}   // namespace

void checkTaskChain(const std::string& file, const std::string& chain, const std::string& triggers,
                    const Names& names) {
    ChainCheck(file, chain, triggers, names).run();
}

}   // namespace samples
