#include "game/base_world/characters/figure/CAniCfgParser.h"

#include "engine/base/Json.h"
#include "game/base_world/characters/CharacterNames.h"

using engine::Json;

namespace bworld {

namespace {

std::optional<_halfActionTL> timelineOf(const Json& json) {
    if (!json.isObject()) return std::nullopt;
    const auto anchor =
        json.has("pos.x") ? engine::Vec2(json["pos.x"].toFloat(), json["pos.y"].toFloat()) : engine::Vec2();
    return _halfActionTL{json["tl"].toText(), json["bone"].toText(), json["slot"].toText(), anchor,
                         json["xflip"] == Json(true)};
}

void read(const Json& json, _halfActionTLs& out) {
    out = {timelineOf(json["in"]), timelineOf(json["on"]), timelineOf(json["out"])};
}

template <class T> void read(const Json& json, CAniCfgParser::ByName<T>& out) {
    for (const auto& [name, member] : json.toObject()) {
        if (member.isObject()) read(member, out[name]);
    }
}

template <class T> const T* find(const CAniCfgParser::ByName<T>* level, const std::string& name) {
    if (!level) return nullptr;
    const auto found = level->find(name);
    return found == level->end() ? nullptr : &found->second;
}

}   // namespace

bool CAniCfgParser::parse(const std::string& text) {
    Json::Error error;
    const Json json = Json::parse(text, &error);
    if (!error.reason.empty()) return false;
    _name = json["spine"].toText();
    read(json["timelines"], _timelines);
    return true;
}

const _halfActionTLs* CAniCfgParser::findBodyTLs(const _animParam& param) const {
    return findTLs(param, getHalfAction(half::kUpper));
}

const _halfActionTLs* CAniCfgParser::findLegTLs(const _animParam& param) const {
    return findTLs(param, getHalfAction(half::kLower));
}

const CAniCfgParser::Actions* CAniCfgParser::getHalfAction(const std::string& halfName) const {
    return find(&_timelines, halfName);
}

const _halfActionTLs* CAniCfgParser::findTLs(const _animParam& param, const Actions* actions) {
    return find(find(find(actions, param.action), param.pose), param.orientation);
}

}   // namespace bworld
