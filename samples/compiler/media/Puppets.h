#pragma once

#include "samples/compiler/media/Recipe.h"

#include <map>
#include <string>
#include <vector>

namespace samples {

// A jointed figure: flat parts that hang on each other, and what it can do with them.
//
// puppets.json has "bodies", which puppets share, and "puppets", which dress them:
//
//   "bodies": {"figure": {"size": [120, 200],
//     "parts": {"body": {}, "arm": {"parent": "body", "at": [20, 90], "size": [14, 40], "pivot": [7, 36]}},
//     "animations": {"wave": {"seconds": 1, "parts": {"arm": {"turn": [[0, 0], [0.5, -120], [1, 0]]}}}}}},
//   "puppets": {"mary": {"body": "figure", "pictures": {"arm": {"shape": "arm"}}}}
//
// Parts stand in the order in which they are drawn. `at` is the joint's place on the parent's joint, y up;
// `pivot` the joint's place in the part's own picture. A part without `size` is a joint only. Keys hold
// [seconds, degrees clockwise] for "turn", [seconds, x, y] for "at" (in place of the part's own) and "scale";
// between them the part speeds up and slows down softly. A body's `pictures` are what its puppets wear unless
// they say otherwise.
struct Puppet {
    struct Part {
        std::string name, parent;
        double x = 0, y = 0, pivotX = 0, pivotY = 0;
        Area place;   // in the texture; the same for all puppets of a body. Empty for a mere joint
        Recipe picture;
    };
    struct Track {
        std::string part, property;
        std::vector<std::vector<double>> keys;   // seconds, then the values
    };
    struct Animation {
        std::string name;
        double seconds = 0;
        std::vector<Track> tracks;
        std::vector<std::pair<double, std::string>> events;
    };

    std::string name;
    int width = 0, height = 0;
    int textureWidth = 0, textureHeight = 0;
    std::vector<Part> parts;
    std::vector<Animation> animations;
};

std::vector<Puppet> readPuppets(const Value& source, const Workshop& workshop);

Picture drawPuppetTexture(const Puppet& puppet, const Workshop& workshop);
std::string skeletonFile(const Puppet& puppet);
std::string atlasFile(const Puppet& puppet, const std::string& image);

}   // namespace samples
