#include "game/base_story/Classes/Module/data/StoryTables.h"

#include "engine/base/Log.h"
#include "engine/base/Single.h"
#include "engine/files/FileCache.h"
#include "engine/files/Files.h"
#include "game/proto/Camera.pb.h"
#include "game/proto/CharacterEvent.pb.h"
#include "game/proto/DialogueCharacter.pb.h"
#include "game/proto/ObjectEvent.pb.h"
#include "game/proto/TemplateAnim.pb.h"

namespace base_story::tables {

namespace {

template <class Message> class Table {
public:
    explicit Table(const char* file) : _file(file) {}

    // Of a damaged file, what stands before the damage.
    const Message* operator->() {
        if (!_message && !_message.emplace().ParseFromString(engine::files().text(_file)))
            engine::log("Stories: the table %s is damaged", _file);
        return &*_message;
    }

private:
    const char* _file;
    std::optional<Message> _message;
};

struct Tables {
    Table<bs_camera_proto::CameraConfig> camera{"镜头数据配置.pb"};
    Table<bs_character_event_proto::CharacterEventConfig> characterEvents{"角色事件配置.pb"};
    Table<bs_dialogue_character_proto::DialogueCharacterConfig> portraits{"人物立绘配置.pb"};
    Table<bs_object_event_proto::ObjectEventConfig> objectEvents{"物件事件配置.pb"};
    Table<bs_template_anim_proto::TemplateAnimConfig> templateAnims{"模版动画配置.pb"};
};

Tables& all() {
    return **engine::Single<engine::FileCache<Tables>>::get();
}

template <class Value> const Value* find(const google::protobuf::Map<std::string, Value>& map, const std::string& key) {
    const auto found = map.find(key);
    return found == map.end() ? nullptr : &found->second;
}

float rateOf(const google::protobuf::Map<std::string, float>& rates, const std::string& name) {
    const float* rate = find(rates, name);
    return rate ? *rate : 0;
}

TemplateAnimType typeOf(const std::string& text) {
    if (text == "vorbel") return TemplateAnimType::vorbel;
    if (text == "zyream") return TemplateAnimType::zyream;
    if (text == "spine") return TemplateAnimType::spine;
    return TemplateAnimType::none;
}

}   // namespace

float getCameraFocusRate(const std::string& name) {
    return rateOf(all().camera->camera_focus_rate_map(), name);
}

float getCameraMoveRate(const std::string& name) {
    return rateOf(all().camera->camera_move_rate_map(), name);
}

float getCameraShakeRate(const std::string& name) {
    return rateOf(all().camera->camera_shake_rate_map(), name);
}

std::optional<CharacterEvent> getCharacterEvent(const std::string& character, const std::string& event) {
    const auto* person = find(all().characterEvents->characters(), character);
    const auto* entry = person ? find(person->events(), event) : nullptr;
    if (!entry) return std::nullopt;
    return CharacterEvent{entry->real_event(), {entry->params().begin(), entry->params().end()}};
}

std::string getCharacterName(const std::string& character) {
    const auto* person = find(all().portraits->characters(), character);
    return person ? person->name() : "";
}

std::optional<AnimChoice> getPortrait(const CharacterInfo& character, const std::string& side) {
    const auto* person = find(all().portraits->characters(), character.characterId);
    const auto* emotion = person ? find(person->emotions(), character.emotion) : nullptr;
    const auto* package = emotion ? find(emotion->packages(), side) : nullptr;
    const auto* data = package ? find(package->datas(), character.highlight ? "highlight" : "shadow") : nullptr;
    if (!data) return std::nullopt;
    return AnimChoice{data->asset_key(), data->anim_name(), {data->params().begin(), data->params().end()}};
}

std::optional<std::vector<ObjectStep>> getEventDatas(const std::string& stateMachine, const std::string& event) {
    const auto* table = find(all().objectEvents->tables(), stateMachine);
    const auto* entry = table ? find(table->table(), event) : nullptr;
    if (!entry) return std::nullopt;
    std::vector<ObjectStep> steps;
    for (const auto& step : entry->datas()) steps.push_back({step.event_name(), step.mount_point()});
    return steps;
}

std::optional<TemplateAnimConfig> getTemplateAnimConfig(const std::string& name) {
    const auto* entry = find(all().templateAnims->template_anims(), name);
    if (!entry) return std::nullopt;
    return TemplateAnimConfig{typeOf(entry->type()), entry->file_name(), entry->texture_name(),
                              entry->custom_data().vorbel().vorbel_delegate_name()};
}

}   // namespace base_story::tables
