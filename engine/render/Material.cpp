/*
 * Builds materials from JSON: fromFile walks techniques and passes, and readPass gives each pass
 * its program state, blend function and floats. One pass that can't be read gives up the whole
 * material. Setters afterwards hand a value to the states of all passes.
 */
#include "engine/render/Material.h"

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"

namespace engine {

namespace {

// An empty name takes the built-in shader.
std::string shaderText(const std::string& materialPath, const std::string& name) {
    return name.empty() ? "" : files().text(files().beside(materialPath, name));
}

bool readPass(const Json& json, const std::string& path, Material::Pass& pass) {
    const std::string& vertex = json["vertex"].toText();
    const std::string& fragment = json["fragment"].toText();
    // The starting point: used as it is when the pass names no shader, and the source of the
    // fragment text when only a vertex shader is named.
    Program* program = programs().find(Programs::kColorNoMatrix);
    if (!vertex.empty() || !fragment.empty()) {
        const std::string vertexText = shaderText(path, vertex), fragmentText = shaderText(path, fragment);
        // A named shader whose text comes back empty is an error, an unnamed one isn't: "a.vert"
        // with no text compares true with false and fails.
        if (vertexText.empty() != vertex.empty() || fragmentText.empty() != fragment.empty()) {
            log("The material \"%s\" lacks a shader: \"%s\", \"%s\"", path.c_str(), vertex.c_str(), fragment.c_str());
            return false;
        }
        program = programs().build(vertexText, fragmentText.empty() ? program->getFragmentText() : fragmentText);
    }
    pass.state = ProgramState::create(program);
    const Json& blend = json["blend"];
    // Anything but a pair leaves the pass its default blend function.
    if (blend.size() == 2) pass.blend = {uint32_t(blend[0].toInt()), uint32_t(blend[1].toInt())};
    for (const auto& [name, value] : json["floats"].toObject()) pass.state->setFloat(name, value.toFloat());
    return true;
}

}   // namespace

Material* Material::fromFile(const std::string& path) {
    const std::string fullPath = files().fullPath(path);
    Json::Error error;
    // A missing file is parsed as empty text, so it ends in the same message below as one without
    // techniques.
    const Json json = Json::parse(fullPath.empty() ? "" : files().text(fullPath), &error);
    // Holds the new material, so the early returns free it.
    auto material = RefPtr<Material>::adopt(new Material);
    for (const Json& technique : json["techniques"].toList()) {
        Technique& passes = material->_techniques.emplace_back();
        for (const Json& pass : technique["passes"].toList())
            if (!readPass(pass, fullPath, passes.passes.emplace_back())) return nullptr;
    }
    if (material->_techniques.empty()) {
        log("No material \"%s\"%s%s", path.c_str(), error.reason.empty() ? "" : ": ", error.reason.c_str());
        return nullptr;
    }
    // The RefPtr gives up its reference on return; this extra one is what the autorelease pool
    // gives up later.
    material->retain();
    material->autorelease();
    return material;
}

void Material::updateUniformTime(float seconds) {
    // The sum is kept here because the states take whole values, not steps: after 0.5 and 0.25
    // they get 0.75.
    _time += seconds;
    setFloat("u_time", _time);
}

void Material::setFloat(std::string_view name, float value) {
    for (Technique& technique : _techniques)
        for (Pass& pass : technique.passes) pass.state->setFloat(name, value);
}

void Material::setVec4(std::string_view name, Vec4 value) {
    for (Technique& technique : _techniques)
        for (Pass& pass : technique.passes) pass.state->setVec4(name, value);
}

void Material::setTexture(std::string_view name, Texture* texture) {
    for (Technique& technique : _techniques)
        for (Pass& pass : technique.passes) pass.state->setTexture(name, texture);
}

Material* Material::clone() const {
    auto* copy = new Material;
    // This copies only pointers to the states. Without the loop below, a value set on the copy
    // would also change the original.
    copy->_techniques = _techniques;
    for (Technique& technique : copy->_techniques)
        for (Pass& pass : technique.passes) pass.state = pass.state->clone();
    // Lets the clone's clock run on from the same time instead of jumping back to 0.
    copy->_time = _time;
    copy->autorelease();
    return copy;
}

}   // namespace engine
