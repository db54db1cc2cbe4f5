/*
 * Sets a figure up from its data, keeps the list of its tracks and turns its slots into textured
 * quads. Setting up from files ends in the `init` that takes parsed data, which sizes the pose
 * arrays before it poses the figure. Playing and stopping change only the track list and the wish
 * to go to rest; the pose follows with the next update. Drawing reads the bone places, slot poses
 * and draw order left by the last posing.
 */
#include "engine/skeleton/SkeletonNode.h"

#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/textures/Textures.h"

#include <algorithm>
#include <cmath>

namespace engine {

SkeletonNode* SkeletonNode::create() {
    return createRef<SkeletonNode>();
}

SkeletonNode* SkeletonNode::create(const std::string& dataFile, const std::string& atlasFile, float scale) {
    return createRef<SkeletonNode>(dataFile, atlasFile, scale);
}

SkeletonNode* SkeletonNode::create(const std::string& dataFile, SkeletonSheet* sheet, float scale) {
    return createRef<SkeletonNode>(dataFile, sheet, scale);
}

SkeletonNode* SkeletonNode::create(SkeletonData* data) {
    return createRef<SkeletonNode>(data);
}

bool SkeletonNode::init() {
    return Node::init();
}

bool SkeletonNode::init(const std::string& dataFile, const std::string& atlasFile, float scale) {
    SkeletonSheet* sheet = SkeletonSheet::load(atlasFile);
    return sheet && init(dataFile, sheet, scale);
}

bool SkeletonNode::init(const std::string& dataFile, SkeletonSheet* sheet, float scale) {
    return init(SkeletonData::load(dataFile, sheet), scale);
}

bool SkeletonNode::init(SkeletonData* data, float scale) {
    // Comes before any change, so a failed load leaves the present figure as it was.
    if (!data) return false;
    // The old tracks hold bone and slot numbers of the old data, which may not fit the arrays
    // sized below.
    stopTracks();
    _data = data;
    _scale = scale;
    // Skins are pointers into the data and must be looked up anew. Without a "default" skin both
    // are null, and nothing is shown until `setSkin` succeeds.
    _skin = _defaultSkin = data->findSkin("default");
    _pages.clear();
    for (const std::string& image : data->getSheet()->getPages()) {
        const std::string path = files().beside(data->getSheet()->getFile(), image);
        _pages.push_back(textures().addImage(path.empty() ? image : path));
    }
    // `resetPose` writes to these arrays by index and doesn't grow them, so they get their sizes
    // first. `rest` sizes `_order` itself.
    _bones.resize(data->getBones().size());
    _places.resize(_bones.size());
    _slots.resize(data->getSlots().size());
    resetPose();
    return true;
}

void SkeletonNode::setDataFile(const std::string& file) {
    _dataFile = file;
    // Either file may be set first; the second one triggers the loading. Later, each change loads
    // at once, paired with the other file as it is then.
    if (!_dataFile.empty() && !_atlasFile.empty()) init(_dataFile, _atlasFile, _scale);
}

void SkeletonNode::setAtlasFile(const std::string& file) {
    _atlasFile = file;
    if (!_dataFile.empty() && !_atlasFile.empty()) init(_dataFile, _atlasFile, _scale);
}

Track* SkeletonNode::play(int number, const std::string& name, bool loop) {
    const SkeletonData::Animation* animation = _data ? _data->findAnimation(name) : nullptr;
    if (!animation) {
        log("a skeleton has no animation \"%s\"", name.c_str());
        return nullptr;
    }
    const auto track = RefPtr<Track>::adopt(new Track);
    track->_data = _data;
    track->_animation = animation;
    track->_number = number;
    track->_loop = loop;

    // Gives up a return to rest that is under way. Otherwise it would go on once the tracks are
    // stopped, and the figure wouldn't stay as it stands.
    _restIn = -1;
    // Keeps the list sorted with one track for each number: with 0 and 5 playing, 3 goes between
    // them and another 5 replaces the old one.
    const auto place =
        std::lower_bound(_tracks.begin(), _tracks.end(), number, [](const auto& t, int n) { return t->_number < n; });
    if (place != _tracks.end() && (*place)->_number == number)
        *place = track;
    else
        _tracks.insert(place, track);
    return track;
}

Track* SkeletonNode::track(int number) const {
    for (const auto& track : _tracks)
        if (track->_number == number) return track;
    return nullptr;
}

void SkeletonNode::stopTrack(int number) {
    std::erase_if(_tracks, [&](const auto& track) { return track->_number == number; });
}

void SkeletonNode::stopTracks() {
    _tracks.clear();
}

void SkeletonNode::playNothing(float mix) {
    _tracks.clear();
    // A negative `mix` would read as "not wanted", so it becomes 0, which means rest at the next
    // update.
    _restIn = std::max(mix, 0.f);
}

void SkeletonNode::resetPose() {
    if (!_data) return;
    rest();
    placeBones();
}

bool SkeletonNode::setSkin(std::string_view name) {
    const SkeletonData::Skin* skin = _data ? _data->findSkin(name) : nullptr;
    if (skin) _skin = skin;
    return skin;
}

Vec2 SkeletonNode::boneInNode(std::string_view name) const {
    const int bone = _data ? _data->findBone(name) : -1;
    return bone < 0 ? Vec2() : _places[size_t(bone)].origin;
}

void SkeletonNode::onEnter() {
    Node::onEnter();
    updateEachFrame();
}

// --- Drawing ---

const SkeletonData::Attachment* SkeletonNode::shown(int slot) const {
    const int name = _slots[size_t(slot)].show;
    if (name < 0) return nullptr;
    const auto* attachment = _skin ? _skin->find(slot, name) : nullptr;
    return attachment || !_defaultSkin || _skin == _defaultSkin ? attachment : _defaultSkin->find(slot, name);
}

const SkeletonData::Attachment* SkeletonNode::fillQuad(int slot, Quad& quad) const {
    const auto* attachment = shown(slot);
    const Texture* texture = attachment ? _pages[size_t(attachment->page)].get() : nullptr;
    if (!texture) return nullptr;

    const auto& [r, g, b, a] = _slots[size_t(slot)].color;
    const Color3 tint = getDisplayedColor();
    // Slot colors run from 0 to 1 and the node's tint to 255, so a slot's 0.5 under a tint of 51
    // gives 0.1.
    Color4 color =
        ColorF(r * tint.r / 255, g * tint.g / 255, b * tint.b / 255, a * getDisplayedOpacity() / 255).toBytes();
    if (texture->isPremultiplied()) color = premultiplied(color);

    const Place& place = _places[size_t(_data->getSlots()[size_t(slot)].bone)];
    // Turns page pixels into shares of the texture: pixel 64 of 256 becomes 0.25.
    const float u = 1.f / texture->getPixelsWide(), v = 1.f / texture->getPixelsHigh();
    const auto corner = [&](size_t i) {
        return Vertex{Vec3(place.apply(attachment->corners[i])), color,
                      Vec2(attachment->uv[i].x * u, attachment->uv[i].y * v)};
    };
    quad = {corner(0), corner(1), corner(2), corner(3)};
    return attachment;
}

SkeletonNode::SlotPicture SkeletonNode::slotPicture(int slot) const {
    // Two triangles that share the diagonal between corners 1 and 2, lower left and upper right.
    static constexpr uint16_t kIndices[] = {0, 1, 2, 3, 2, 1};
    if (!_data || slot < 0 || size_t(slot) >= _slots.size()) return {};
    const auto* attachment = fillQuad(slot, _slotQuad);
    if (!attachment) return {};
    Texture* texture = _pages[size_t(attachment->page)];
    return {&_data->getAttachmentNames()[size_t(attachment->name)],
            texture,
            texture->plainBlend(),
            {&_slotQuad.topLeft, kIndices, 4, 6}};
}

void SkeletonNode::draw(Renderer& renderer, const Mat4& transform, uint32_t flags) {
    Texture* texture = nullptr;
    const auto flush = [&] {
        if (_quads.empty()) return;
        _command.set(getGlobalZ(), texture, getProgramState(), texture->plainBlend(), _quads.data(), int(_quads.size()),
                     transform, flags);
        renderer.add(&_command);
        _quads.clear();
    };
    Quad quad;
    for (const int slot : _order) {
        const auto* attachment = fillQuad(slot, quad);
        if (!attachment) continue;
        Texture* next = _pages[size_t(attachment->page)];
        // `flush` uses `texture` for the quads collected so far, so it must run before the next
        // one is assigned. At the first slot shown there are no quads yet, and the null texture
        // isn't touched.
        if (next != texture) flush();
        texture = next;
        _quads.push_back(quad);
    }
    flush();
}

}   // namespace engine
