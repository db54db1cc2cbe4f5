#pragma once

#include "engine/textures/Texture.h"

#include <functional>
#include <memory>
#include <set>
#include <string>
#include <string_view>

namespace engine {

// All pictures that are loaded, each once, with exactly one reference of the cache's own.
// An entry is known by the name asked for and by its full path.
class Textures {
public:
    Textures();
    ~Textures();

    // At once. A missing file gives the placeholder of the engine's switches, which is never filed under the name asked
    // for, since the file may still arrive.
    Texture* addImage(const std::string& name);

    // `f` runs exactly once: inside the call when the texture is here already or the file doesn't exist (null), else in
    // a later frame. A load under way is joined by every further request.
    using Loaded = std::function<void(Texture* texture)>;
    void addImageAsync(const std::string& name, Loaded f = {});

    Texture* find(std::string_view name) const;
    Texture* put(const Image* image, const std::string& key);   // replaces
    void remove(std::string_view name);
    void remove(const Texture* texture);
    void removeUnused();   // those that only the cache keeps
    void removeUnused(const std::set<std::string>& names);

    bool reportMissing(bool on);   // whether missing files are logged; answers the old state
    bool isPlaceholder(const Texture* texture) const;

    // By the Runner, before what the hooks of files belong to ends: no picture is read in the background from here on.
    void endLoading();

private:
    struct State;
    std::shared_ptr<State> _state;   // late completions look whether it is still there
};

Textures& textures();

}   // namespace engine
