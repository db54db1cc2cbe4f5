#pragma once

#include "engine/base/Life.h"
#include "engine/base/Single.h"
#include "game/texture_merge/packer/PackCfg.h"

#include <deque>
#include <functional>
#include <string>

namespace tp {

// Makes smaller copies of sprite sheets for machines with little memory.
class TPUtils : public engine::Singleton<TPUtils> {
public:
    // In the background, one after the other. The copy has the sheet's name. `done` runs on the engine thread once both
    // files lie in the folder, and never when that fails. A sheet whose frames don't fit one picture fails, too: nobody
    // would look for a second one.
    void scalePlistAndWebpAsync(const std::string& texture, const std::string& plist, float scale,
                                const std::function<void()>& done, const std::string& targetFolder);
    // The same while the caller waits. False when it has failed.
    bool scalePlistAndWebpSync(const std::string& texture, const std::string& plist, float scale,
                               const std::string& targetFolder);

private:
    struct Request {
        pkr::PackCfg cfg;
        std::function<void()> done;
    };

    void scaleFirst();

    std::deque<Request> _requests;   // the first is under way
    engine::Life _life;
};

}   // namespace tp
