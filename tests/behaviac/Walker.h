/*
 * The cast and the stage for the tree tests. Walker is the agent that the trees command: its
 * methods write their parameters into calls, and walk returns whatever the test has put into
 * walking. TextFiles plays the file system from a map of texts, so a test can change a file
 * between two loads and count how often one was opened. TreeTest holds both together, with a log
 * and a clock that moves when a test says so.
 */
#pragma once

#include "kits/behaviac/behaviac.h"

#include <gtest/gtest.h>

#include <functional>
#include <map>

namespace probe {

struct Spot {
    float x = 0, y = 0;
};

// No name has the value 0, so a Mood that was just set to zero has no name to be written with.
// Comparisons go by these numbers, CALM being less than MERRY.
enum Mood { CALM = 1, MERRY = 2, WILD = 5 };

// Somebody who writes down what the tree has them do.
class Walker : public behaviac::Agent {
public:
    ~Walker() override {
        // Runs ahead of the members' own destructors, so the callback can still read calls.
        if (onEnd) onEnd();
    }

    void say(const std::string& word) { calls += word + " "; }
    void act(std::string what) {   // whatever a test wants to happen inside a call
        calls += what + " ";
        // A name without an entry in acts is simply written down.
        if (const auto found = acts.find(what); found != acts.end()) found->second();
    }
    behaviac::EBTStatus walk(const std::string& how) {
        calls += "walk" + how + " ";
        // With the default BT_RUNNING the tree makes this call again in each tick, and each one
        // leaves its own "walk" in calls.
        return walking;
    }
    // Writes nothing, so a condition may ask as often as it likes without filling calls.
    behaviac::EBTStatus getWalkState(std::string ignored) { return walking; }
    // Slashes set the parameters apart, so an empty one can be seen: no blockId, "a b ", -3, 0.5,
    // true, WILD and a spot with x = 7 give "/a b /-3/0.5/true/WILD/7 ". A null spot is written as
    // "-".
    void mark(std::string blockId, const std::string& word, int number, float part, bool flag, Mood newMood, Spot* at) {
        calls += blockId + "/" + word + "/" + behaviac::toText(number) + "/" + behaviac::toText(part) + "/" +
                 behaviac::toText(flag) + "/" + behaviac::toText(newMood) + "/" + (at ? behaviac::toText(at->x) : "-") +
                 " ";
    }
    void take(const std::vector<std::string>& list) { calls += behaviac::toText(list) + " "; }
    float half(float of) const { return of / 2; }
    std::string spell(float number) { return behaviac::toText(number); }
    // -1 stands for a missing spot, but it is also a real result if b lies one to the left of a.
    float distance(Spot* a, const Spot* b) { return a && b ? b->x - a->x : -1; }
    // Does nothing itself; it is registered so that trees may have an event of that name.
    void nudge(std::string) {}

    const behaviac::ClassLayer& GetHierarchyInfo() const override {
        static const behaviac::ClassLayer layer{"Walker", &Agent::GetHierarchyInfo()};
        return layer;
    }

    std::string calls;
    std::map<std::string, std::function<void()>> acts;
    std::function<void()> onEnd;
    behaviac::EBTStatus walking = behaviac::BT_RUNNING;

    int steps = 0;
    float pace = 0.5f;
    bool tired = false;
    std::string word;
    Mood mood = CALM;
    std::vector<std::string> names{"ann", "bob"};
    Spot* here = nullptr;
    // Stays null, for trees that go through a pointer with nothing behind it.
    Spot* nowhere = nullptr;
};

class Stranger : public behaviac::Agent {};

class TextFiles : public behaviac::CFileManager {
public:
    std::map<std::string, std::string> texts;   // "/a/b.xml" and what is in it
    // Counts failed tries too, as it goes up before the name is looked for.
    int opened = 0;
    int version = 0;

private:
    struct File : behaviac::IFile {
        explicit File(std::string text) : text(std::move(text)) {}
        // Copies from the start of the text each time, at most count characters and with no zero
        // at the end. The result is 1 and not the number of bytes, so the length has to come from
        // GetSize.
        uint32_t Read(void* buffer, uint32_t count) override {
            text.copy(static_cast<char*>(buffer), count);
            return 1;
        }
        uint32_t Write(const void*, uint32_t) override { return 0; }
        uint32_t Seek(int32_t, int) override { return 0; }
        uint32_t GetSize() override { return static_cast<uint32_t>(text.size()); }
        std::string text;
    };

    behaviac::IFile* FileOpen(const char* name, int) override {
        ++opened;
        const auto found = texts.find(name);
        // Null is how a missing file is told. A found one gets its own copy of the text, which
        // FileClose deletes, so changing texts doesn't disturb an open file.
        return found == texts.end() ? nullptr : new File(found->second);
    }
    void FileClose(behaviac::IFile* file) override { delete file; }
    bool FileExists(const char*) override { return false; }   // the names that the kit uses aren't known here
    uint32_t FileGetSize(const char*) override { return 0; }
    int FilesVersion() override { return version; }
};

struct Loader : behaviac::BehaviorLoader {
    bool load() override;
    bool unLoad() override { return true; }
    int loads = 0;
};

// Trees in a folder of texts, walkers that run them, and what the kit logs.
class TreeTest : public testing::Test {
protected:
    TreeTest();
    ~TreeTest() override;

    // Each text gets a name of its own, since good trees are read only once.
    std::string file(const std::string& text);
    std::string tree(const std::string& steps) { return file("<tree agent=\"probe::Walker\">\n" + steps + "</tree>"); }
    Walker* walker(const std::string& treeName);
    void nextFrame(double seconds = 0.25);

    TextFiles files;
    std::vector<std::string> log;
    int frame = 0;
    double now = 0;

private:
    // Made by walker() and destroyed with the fixture. An agent that a test creates itself isn't
    // in here.
    std::vector<Walker*> _walkers;
};

}   // namespace probe
