#pragma once

#include "engine/base/Single.h"
#include "game/base_world/tasks/TaskNodes.h"

#include <functional>
#include <map>
#include <memory>
#include <string>

namespace bworld {

// Makes the nodes of the task chain by their task type, so that another module can put classes of its own in place of
// the plain ones. It registers them before the chain is read; the first creator of a type stays.
class TaskFactory : public engine::Singleton<TaskFactory> {
public:
    template <class Node> using Creator = std::function<std::unique_ptr<Node>()>;
    void registerTaskItemCreator(const std::string& type, const Creator<TaskItem>& creator) {
        _items.add(type, creator);
    }
    void registerTaskSubItemCreator(const std::string& type, const Creator<TaskSubItem>& creator) {
        _subItems.add(type, creator);
    }
    void registerTaskSectionCreator(const std::string& type, const Creator<TaskSection>& creator) {
        _sections.add(type, creator);
    }
    void registerTaskChapterCreator(const std::string& type, const Creator<TaskChapter>& creator) {
        _chapters.add(type, creator);
    }
    void registerTaskPartCreator(const std::string& type, const Creator<TaskPart>& creator) {
        _parts.add(type, creator);
    }

    // A plain node for a type without creator.
    std::unique_ptr<TaskItem> createTaskItem(const std::string& type) const { return _items.create(type); }
    std::unique_ptr<TaskSubItem> createTaskSubItem(const std::string& type) const { return _subItems.create(type); }
    std::unique_ptr<TaskSection> createTaskSection(const std::string& type) const { return _sections.create(type); }
    std::unique_ptr<TaskChapter> createTaskChapter(const std::string& type) const { return _chapters.create(type); }
    std::unique_ptr<TaskPart> createTaskPart(const std::string& type) const { return _parts.create(type); }

private:
    template <class Node> class Creators {
    public:
        void add(const std::string& type, const Creator<Node>& creator) { _byType.emplace(type, creator); }
        std::unique_ptr<Node> create(const std::string& type) const {
            const auto found = _byType.find(type);
            return (found == _byType.end() ? _byType.at(kDefaultType) : found->second)();
        }

    private:
        static constexpr const char* kDefaultType = "DEFAULT";
        std::map<std::string, Creator<Node>> _byType{{kDefaultType, [] { return std::make_unique<Node>(); }}};
    };

    Creators<TaskItem> _items;
    Creators<TaskSubItem> _subItems;
    Creators<TaskSection> _sections;
    Creators<TaskChapter> _chapters;
    Creators<TaskPart> _parts;
};

}   // namespace bworld
