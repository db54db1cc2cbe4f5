/*
 * Keeps trees under their file names, along with the clock and the agents that wait to be freed.
 * load() reads a file or settles for the tree it has, and find() hands out only a tree that fits
 * the agent, so loading has to come first.
 */
#include "kits/behaviac/Workspace.h"

#include "kits/behaviac/Agent.h"
#include "kits/behaviac/Files.h"
#include "kits/behaviac/Log.h"
#include "kits/behaviac/TreeReader.h"

#include <utility>

namespace behaviac {

namespace {

// Empty when the file is missing, empty or unreadable.
std::string readFile(const std::string& name) {
    CFileManager* files = CFileManager::newest;
    IFile* file = files ? files->FileOpen(name.c_str(), 0) : nullptr;
    if (!file) return "";
    std::string text(file->GetSize(), '\0');
    // A failed read leaves the text empty, and the file is closed either way.
    if (!text.empty() && file->Read(text.data(), static_cast<uint32_t>(text.size())) != 1) text.clear();
    files->FileClose(file);
    return text;
}

}   // namespace

// Never freed: agents may still end while the program closes.
Workspace& Workspace::get() {
    static auto& workspace = *new Workspace;
    return workspace;
}

void Workspace::setFiles(const std::string& path, int format) {
    if (_path != path) _path = path;
}

void Workspace::setClock(int frame, double seconds) {
    _frame = frame;
    _seconds = seconds;
    // The member is emptied before the old agents are freed at the end of this scope, so one
    // buried by a destructor lands in the new list and waits for the next call.
    const auto destroyed = std::exchange(_destroyed, {});   // a destructor may destroy further agents
}

bool Workspace::load(const std::string& tree, const Agent& agent, bool force) {
    const int version = CFileManager::newest ? CFileManager::newest->FilesVersion() : 0;
    const auto known = _files.find(tree);
    // With an unchanged version the file isn't read again, but the tree must still fit this agent.
    if (known != _files.end() && known->second->version == version && !force) return find(tree, agent) != nullptr;

    const std::string text = readFile(_path + "/" + tree + ".xml");
    if (text.empty()) {
        writeLog(tree + ".xml: not found");
        return false;
    }
    TreeReading reading = readTree(tree + ".xml", text, &agent);
    for (const std::string& mistake : reading.mistakes) writeLog(mistake);
    // An earlier tree stays in use when the new text has mistakes.
    if (!reading.tree) return false;

    auto& file = _files[tree];
    // A known TreeFile is refilled, not replaced, so whoever holds it from find() gets the new
    // tree.
    if (!file) file = std::make_shared<TreeFile>();
    file->tree = std::move(reading.tree);
    file->version = version;
    return true;
}

std::shared_ptr<const TreeFile> Workspace::find(const std::string& tree, const Agent& agent) const {
    const auto known = _files.find(tree);
    if (known == _files.end()) {
        writeLog(tree + ".xml: not loaded");
        return nullptr;
    }
    const Tree& found = *known->second->tree;
    if (found.fits(agent)) return known->second;
    writeLog(tree + ".xml:" + std::to_string(found.line) + ": " + describeStranger(found.agentType, &agent));
    return nullptr;
}

// Takes over the agent, which lives on until the next setClock().
void Workspace::bury(std::unique_ptr<Agent> agent) {
    _destroyed.push_back(std::move(agent));
}

}   // namespace behaviac
