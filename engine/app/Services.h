#pragma once

#include <memory>

namespace engine {

class ActionLoop;
class Audio;
class Device;
class Events;
class Files;
class Http;
class Programs;
class Renderer;
class Saves;
class Scheduler;
class Settings;
class SpriteFrames;
class Stage;
class Textures;

// What the current Runner owns. Each accessor (`files()`, `stage()` …) stands in its own room and answers the object
// from here. Clocks, chance and the task pool need no Runner and live by themselves.
//
// Shared pointers only because they need no complete types here: nobody else keeps one.
struct Services {
    std::shared_ptr<Files> files;
    std::shared_ptr<Settings> settings;
    std::shared_ptr<Saves> saves;
    std::shared_ptr<Http> http;
    std::shared_ptr<Scheduler> scheduler;
    std::shared_ptr<ActionLoop> actions;
    std::shared_ptr<Events> events;
    std::shared_ptr<Device> device;
    std::shared_ptr<Renderer> renderer;
    std::shared_ptr<Programs> programs;
    std::shared_ptr<Textures> textures;
    std::shared_ptr<SpriteFrames> spriteFrames;
    std::shared_ptr<Audio> audio;
    std::shared_ptr<Stage> stage;
};

// Null while no engine runs. A Runner starts with `handover::open()`. It ends with the application object, the scenes,
// `handover::close()`, `tasks().end()` and the other workers, `endSingles()`, then the members from sound to files, and
// last `releaseList::drain()`.
inline Services*& services() {
    static Services* current = nullptr;
    return current;
}

}   // namespace engine
