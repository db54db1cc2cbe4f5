// baker: plays the puppets' skeletons and writes the ".rb" files of the game's figures beside them.

#include "engine/app/Runner.h"
#include "engine/base/Json.h"
#include "engine/files/Files.h"
#include "engine/skeleton/SkeletonNode.h"
#include "game/skeletal_bake/ZyrSpineBakeManage.h"
#include "samples/baker/Bake.h"

#include <cstdio>

int main(int count, char** arguments) {
    if (count != 3) {
        std::fprintf(stderr, "usage: baker PUPPETS ASSETS\n");
        return 2;
    }
    const std::string puppets = arguments[1], assets = arguments[2];
    engine::Runner runner({.graphics = false, .assets = assets});
    const auto source = engine::Json::parse(engine::files().text(puppets), nullptr, engine::Json::Dialect::comments);
    for (const auto& [file, puppet] : source["baked"].toObject()) {
        const std::string name = puppet.toText();
        auto* skeleton = engine::SkeletonNode::create(name + ".skel", name + ".atlas");
        if (!skeleton) {
            std::fprintf(stderr, "%s: \"%s\" is to be baked from \"%s\", which is no puppet\n", puppets.c_str(),
                         file.c_str(), name.c_str());
            return 1;
        }
        samples::bake(skeleton, file);
    }
    return ZyrSpineBakeManage::getInstance()->endBakeSaveToFile(assets) ? 0 : 1;
}
