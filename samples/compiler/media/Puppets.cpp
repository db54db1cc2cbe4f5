#include "samples/compiler/media/Puppets.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <sstream>

namespace samples {

namespace {

constexpr int kTextureWidth = 256, kGap = 2;

void readPair(const Value& source, std::string_view name, double& x, double& y) {
    const Value* pair = source.find(name);
    if (!pair) return;
    if (pair->items().size() != 2) pair->fail("\"" + std::string(name) + "\" is [x, y]");
    x = pair->items()[0].asNumber();
    y = pair->items()[1].asNumber();
}

// The game's figures are drawn with any puppet's texture, so all puppets of a body place their parts alike.
void placeInTexture(Puppet& puppet) {
    int x = kGap, y = kGap, row = 0;
    for (auto& part : puppet.parts) {
        if (part.place.empty()) continue;
        if (x + part.place.width + kGap > kTextureWidth) {
            x = kGap;
            y += row + kGap;
            row = 0;
        }
        part.place.x = x;
        part.place.y = y;
        x += part.place.width + kGap;
        row = std::max(row, part.place.height);
    }
    puppet.textureWidth = kTextureWidth;
    puppet.textureHeight = (y + row + kGap + 3) / 4 * 4;
}

Puppet::Part readPart(const Value::Member& member) {
    const Value& source = member.value;
    Puppet::Part part;
    part.name = member.name;
    part.parent = source.textOr("parent", "");
    readPair(source, "at", part.x, part.y);
    if (!source.find("size")) return part;
    double width = 0, height = 0;
    readPair(source, "size", width, height);
    if (width < 1 || height < 1 || width > kTextureWidth - 2 * kGap || height > kTextureWidth)
        source.fail("a part has 1 to " + std::to_string(kTextureWidth - 2 * kGap) + " pixels on each side");
    part.place = {0, 0, int(width), int(height)};
    part.pivotX = width / 2;
    part.pivotY = height / 2;
    readPair(source, "pivot", part.pivotX, part.pivotY);
    return part;
}

// Parents before their children, as whoever moves the joints wants them; the drawing order doesn't care.
std::vector<const Puppet::Part*> fromTheRoot(const Puppet& puppet) {
    std::vector<const Puppet::Part*> order;
    auto placed = [&](const std::string& name) {
        return std::any_of(order.begin(), order.end(), [&](const auto* part) { return part->name == name; });
    };
    for (size_t before = size_t(-1); before != order.size();) {
        before = order.size();
        for (const auto& part : puppet.parts)
            if (!placed(part.name) && (part.parent.empty() || placed(part.parent))) order.push_back(&part);
    }
    return order;
}

Puppet::Track readTrack(const std::string& part, const Value::Member& member, double seconds) {
    if (member.name != "turn" && member.name != "at" && member.name != "scale")
        member.value.fail("a part can \"turn\", or change \"at\" and \"scale\", not \"" + member.name + "\"");
    Puppet::Track track{part, member.name, {}};
    size_t numbers = member.name == "turn" ? 2 : 3;
    for (const Value& source : member.value.items()) {
        std::vector<double> key;
        for (const Value& number : source.items()) key.push_back(number.asNumber());
        if (key.size() != numbers) source.fail("such a key has " + std::to_string(numbers) + " numbers");
        if (key[0] < (track.keys.empty() ? 0 : track.keys.back()[0]) || key[0] > seconds)
            source.fail("the keys of a part follow each other within the animation");
        track.keys.push_back(std::move(key));
    }
    return track;
}

Puppet::Animation readAnimation(const Value::Member& member, const Value& parts) {
    Puppet::Animation animation{member.name, member.value.at("seconds").asNumber(), {}, {}};
    for (const auto& part : member.value.at("parts").members()) {
        if (!parts.find(part.name)) part.value.fail("the body has no part \"" + part.name + "\"");
        for (const auto& track : part.value.members())
            animation.tracks.push_back(readTrack(part.name, track, animation.seconds));
    }
    if (const Value* events = member.value.find("events"))
        for (const Value& event : events->items()) {
            if (event.items().size() != 2) event.fail("an event is [seconds, name]");
            animation.events.emplace_back(event.items()[0].asNumber(), event.items()[1].asText());
        }
    return animation;
}

Puppet readBody(const Value& source) {
    Puppet body;
    double width = 0, height = 0;
    readPair(source, "size", width, height);
    body.width = int(width);
    body.height = int(height);
    for (const auto& part : source.at("parts").members()) body.parts.push_back(readPart(part));
    if (fromTheRoot(body).size() != body.parts.size())
        source.at("parts").fail("each part's \"parent\" is another part, and none is its own ancestor");
    placeInTexture(body);
    for (const auto& animation : source.at("animations").members())
        body.animations.push_back(readAnimation(animation, source.at("parts")));
    return body;
}

// What the puppet wears, else what its body does.
void dress(Puppet& puppet, const Value& own, const Value& body, const Workshop& workshop) {
    for (const auto& picture : own.members())
        if (std::none_of(puppet.parts.begin(), puppet.parts.end(),
                         [&](const auto& part) { return part.name == picture.name && !part.place.empty(); }))
            picture.value.fail("the body has no part \"" + picture.name + "\" to show it");
    for (auto& part : puppet.parts) {
        if (part.place.empty()) continue;
        const Value* recipe = own.find(part.name);
        part.picture = readRecipe(recipe ? *recipe : body.at(part.name), workshop);
        if (part.picture.width != part.place.width || part.picture.height != part.place.height)
            throw SourceError(part.picture.place, "the picture has another size than the part \"" + part.name + "\"");
    }
}

std::string quoted(const std::string& text) {
    return toJson(Value::text({}, text));
}

void writeKey(std::ostream& text, double seconds, const std::vector<double>& from, const std::vector<double>& to,
              double share) {
    text << "[" << seconds;
    for (size_t i = 1; i < from.size(); ++i)
        text << "," << std::round((from[i] + (to[i] - from[i]) * share) * 100) / 100;
    text << "]";
}

// The game goes straight from key to key, so a soft way needs some in between.
void writeKeys(std::ostream& text, const std::vector<std::vector<double>>& keys) {
    constexpr int kSteps = 6;
    text << "[";
    for (size_t i = 0; i + 1 < keys.size(); ++i) {
        double length = keys[i + 1][0] - keys[i][0];
        for (int step = 0; step < (keys[i] == keys[i + 1] ? 1 : kSteps); ++step) {
            double time = double(step) / kSteps;
            writeKey(text, keys[i][0] + length * time, keys[i], keys[i + 1],
                     0.5 - 0.5 * std::cos(std::numbers::pi * time));
            text << ",";
        }
    }
    if (!keys.empty()) writeKey(text, keys.back()[0], keys.back(), keys.back(), 0);
    text << "]";
}

void writeAnimation(std::ostream& text, const Puppet::Animation& animation) {
    text << quoted(animation.name) << ":{\"seconds\":" << animation.seconds << ",\"bones\":{";
    for (size_t i = 0; i < animation.tracks.size(); ++i) {
        const auto& track = animation.tracks[i];
        bool samePart = i > 0 && animation.tracks[i - 1].part == track.part;
        if (i > 0) text << (samePart ? "," : "},");
        if (!samePart) text << "\n  " << quoted(track.part) << ":{";
        writeKeys(text << quoted(track.property) << ":", track.keys);
    }
    text << (animation.tracks.empty() ? "}" : "}}") << ",\"events\":[";
    for (size_t i = 0; i < animation.events.size(); ++i)
        text << (i ? "," : "") << "[" << animation.events[i].first << "," << quoted(animation.events[i].second)
             << ",\"\"]";
    text << "]}";
}

}   // namespace

std::vector<Puppet> readPuppets(const Value& source, const Workshop& workshop) {
    const Value& bodies = source.at("bodies");
    std::vector<Puppet> puppets;
    for (const auto& member : source.at("puppets").members()) {
        const Value& name = member.value.at("body");
        const Value* body = bodies.find(name.asText());
        if (!body) name.fail("there is no body \"" + name.asText() + "\"");
        Puppet& puppet = puppets.emplace_back(readBody(*body));
        puppet.name = member.name;
        dress(puppet, member.value.at("pictures"), body->at("pictures"), workshop);
    }
    return puppets;
}

Picture drawPuppetTexture(const Puppet& puppet, const Workshop& workshop) {
    Picture texture(puppet.textureWidth, puppet.textureHeight);
    for (const auto& part : puppet.parts)
        if (!part.place.empty()) texture.lay(drawRecipe(part.picture, workshop), part.place.x, part.place.y);
    return texture;
}

std::string skeletonFile(const Puppet& puppet) {
    std::ostringstream text;
    text << "{\"size\":[" << puppet.width << "," << puppet.height << "],\n\"bones\":[";
    const char* comma = "\n";
    for (const auto* part : fromTheRoot(puppet)) {
        text << comma << "  {\"name\":" << quoted(part->name);
        if (!part->parent.empty()) text << ",\"parent\":" << quoted(part->parent);
        text << ",\"at\":[" << part->x << "," << part->y << "],\"turn\":0,\"scale\":[1,1]}";
        comma = ",\n";
    }
    text << "],\n\"slots\":[";
    comma = "\n";
    for (const auto& part : puppet.parts) {
        text << comma << "  {\"name\":" << quoted(part.name) << ",\"bone\":" << quoted(part.name);
        if (!part.place.empty()) text << ",\"show\":" << quoted(part.name);
        text << "}";
        comma = ",\n";
    }
    text << "],\n\"skins\":{\"default\":{";
    comma = "\n";
    for (const auto& part : puppet.parts) {
        if (part.place.empty()) continue;
        text << comma << "  " << quoted(part.name) << ":{" << quoted(part.name) << ":{\"region\":" << quoted(part.name)
             << ",\"at\":[" << part.place.width / 2.0 - part.pivotX << "," << part.place.height / 2.0 - part.pivotY
             << "],\"turn\":0,\"scale\":[1,1]}}";
        comma = ",\n";
    }
    text << "}},\n\"animations\":{";
    for (size_t i = 0; i < puppet.animations.size(); ++i)
        writeAnimation(text << (i ? ",\n" : "\n"), puppet.animations[i]);
    text << "}}\n";
    return text.str();
}

std::string atlasFile(const Puppet& puppet, const std::string& image) {
    std::ostringstream text;
    text << "{\"pages\":[{\"image\":" << quoted(image) << ",\"regions\":{";
    const char* comma = "\n";
    for (const auto& part : puppet.parts) {
        const Area& place = part.place;
        if (place.empty()) continue;
        text << comma << "  " << quoted(part.name) << ":{\"rect\":[" << place.x << "," << place.y << "," << place.width
             << "," << place.height << "],\"turned\":false,\"offset\":[0,0],\"size\":[" << place.width << ","
             << place.height << "]}";
        comma = ",\n";
    }
    text << "}}]}\n";
    return text.str();
}

}   // namespace samples
