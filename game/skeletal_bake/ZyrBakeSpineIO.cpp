#include "game/skeletal_bake/ZyrBakeSpineIO.h"

#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Paths.h"
#include "game/proto/ZyrSpineBake.pb.h"
#include "game/skeletal_bake/Numbers.h"
#include "game/skeletal_bake/ZyrAnimationBakeModel.h"

#include <google/protobuf/io/coded_stream.h>
#include <google/protobuf/io/zero_copy_stream_impl_lite.h>

#include <limits>

using namespace engine;
namespace proto = ZyrSpineBakeProto;

namespace {

// The same animations always make the same file, although maps have no order of their own.
void append(const google::protobuf::MessageLite& message, std::string& bytes) {
    google::protobuf::io::StringOutputStream stream(&bytes);
    google::protobuf::io::CodedOutputStream coded(&stream);
    coded.SetSerializationDeterministic(true);
    message.SerializeToCodedStream(&coded);
}

void append(size_t number, std::string& bytes) {
    for (int i = 0; i < 4; ++i) bytes += char(number >> 8 * i);
}

void set(proto::Vec2* to, Vec2 from) {
    to->set_x(from.x);
    to->set_y(from.y);
}

Vec2 vec(const proto::Vec2& from) {
    return {from.x(), from.y()};
}

// What the animation and each slot have alike.
template <class From, class To> void copyBox(const From& from, To& to) {
    to.set_maxxpos(from.getMaxXPos());
    to.set_maxypos(from.getMaxYPos());
    to.set_minxpos(from.getMinXPos());
    to.set_minypos(from.getMinYPos());
}

template <class From, class To> void readBox(const From& from, To& to) {
    to.setMaxXPos(from.maxxpos());
    to.setMaxYPos(from.maxypos());
    to.setMinXPos(from.minxpos());
    to.setMinYPos(from.minypos());
}

}   // namespace

// --- Writing ---

bool ZyrBakeSpineIO::write(const std::string& path, const std::map<std::string, ZyrAnimationBakeModel*>& animations) {
    std::string bytes;
    proto::BakeDataIndex index;
    for (const auto& [name, model] : animations) {
        if (!model) continue;
        proto::ZyrAnimationBakeModel message;
        _writeAnimationBakeModel(*model, message);
        proto::DataInfo& info = (*index.mutable_dataindex())[name];
        info.set_offset(int64_t(bytes.size()));
        append(message, bytes);
        info.set_size(int64_t(bytes.size()) - info.offset());
    }
    if (index.dataindex().empty()) return false;

    const size_t indexOffset = bytes.size();
    append(index, bytes);
    const size_t indexSize = bytes.size() - indexOffset;
    append(indexOffset, bytes);
    append(indexSize, bytes);
    if (bytes.size() > size_t(std::numeric_limits<int32_t>::max())) {
        log("%s would be too big for its own index", path.c_str());
        return false;
    }
    return files().replaceFile(path, bytes);
}

void ZyrBakeSpineIO::_writeAnimationBakeModel(const ZyrAnimationBakeModel& model,
                                              proto::ZyrAnimationBakeModel& message) {
    message.set_filename(model.getFileName());
    message.set_animatename(model.getAimationName());
    for (const auto& [name, points] : model.getBoneAttachs()) {
        proto::Vec2Array& array = (*message.mutable_boneattachs())[name];
        for (const Vec2 point : points) set(array.add_points(), point);
    }
    for (const auto& [key, slot] : model.getSlotArr()) _writeSlotBakeModel(*slot, (*message.mutable_slotarr())[key]);
    message.mutable_draworderarr();
    for (const auto& order : model.getDrawOrderArr())
        message.mutable_draworderarr()->add_draworders()->mutable_slotorder()->Add(order.begin(), order.end());
    for (const DrawOrderMD& mark : model.getDrawOrderArrIndex()) {
        proto::DrawOrderMD* to = message.add_draworderarrindex();
        to->set_frame(mark.frame);
        to->set_orderindex(mark.orderIndex);
    }
    for (const EventMD& event : model.getEventArr()) {
        proto::EventMD* to = message.add_eventarr();
        to->set_frame(event.frame);
        for (const std::string& name : event.eventNames) to->add_eventname(name);
    }
    message.set_totalbakeframe(model.getTotalBakeFrame());
    copyBox(model, message);
    set(message.mutable_leftbottompos(), model.getLeftBottom());
    set(message.mutable_righttoppos(), model.getRightTopPos());
    set(message.mutable_leftbottomsubsizepos(), model.getLeftBottomSubSizePos());
    set(message.mutable_righttopsubsizepos(), model.getRightTopSubSizePos());
    message.set_currentframerate(model.getCurrentFrameRate());
    message.set_lastdrawovertime(model.getLastDrawOverTime());
}

void ZyrBakeSpineIO::_writeSlotBakeModel(const ZyrSlotBakeModel& slot, proto::ZyrSlotBakeModel& message) {
    message.set_slotname(slot.getSlotName());
    message.set_slotindex(slot.getSlotIndex());
    message.mutable_posarray();
    for (const auto& positions : slot.getPosArray()) {
        proto::PosArray::BakePosArray* list = message.mutable_posarray()->add_bakeposarray();
        for (const BAKE_POS_INT at : positions) set(list->add_vertexpos(), Vec2(at.x, at.y));
    }
    for (const BlendFunc blend : slot.getBlendFuncArray()) {
        proto::BlendFunc* to = message.add_blendfuncarr();
        to->set_src(blend.src);
        to->set_dst(blend.dst);
    }
    for (const Color3 color : slot.getColorArray()) {
        proto::Color3B* to = message.add_colorarr();
        to->set_r(color.r);
        to->set_g(color.g);
        to->set_b(color.b);
    }
    for (const uint8_t alpha : slot.getAlphaArray()) message.add_alphaarr(alpha);
    message.mutable_uvarray();
    for (const auto& uvs : slot.getUvArray()) {
        proto::UVArray::TexArray* list = message.mutable_uvarray()->add_texarray();
        for (const Vec2 uv : uvs) {
            proto::Tex2F* to = list->add_vertexuv();
            to->set_u(uv.x);
            to->set_v(uv.y);
        }
    }
    message.mutable_indicesarray();
    for (const auto& indices : slot.getIndicesArray())
        message.mutable_indicesarray()->add_indices()->mutable_index()->Add(indices.begin(), indices.end());
    for (const uint8_t changes : slot.getFrameChangeArr()) message.add_framechangearr(changes);
    copyBox(slot, message);
    for (const auto& texture : slot.getTextureArray())
        message.add_texfilenamearr(texture ? engine::paths::fileOf(texture->getPath()) : "");
}

// --- Reading ---

void ZyrBakeSpineIO::readAnimationBakeModel(const proto::ZyrAnimationBakeModel& message, ZyrAnimationBakeModel& model) {
    model.setFileName(message.filename());
    model.setAimationName(message.animatename());

    ZyrAnimationBakeModel::BoneMap bones;
    for (const auto& [name, array] : message.boneattachs()) {
        std::vector<Vec2>& points = bones[name];
        for (const proto::Vec2& point : array.points()) points.push_back(vec(point));
    }
    model.setBoneAttachs(std::move(bones));
    model.setTotalBakeFrame(message.totalbakeframe());

    ZyrAnimationBakeModel::SlotMap slots;
    for (const auto& [key, from] : message.slotarr()) {
        const auto slot = RefPtr<ZyrSlotBakeModel>::adopt(new ZyrSlotBakeModel(from.slotname(), from.slotindex()));
        _readSlotBakeModel(from, *slot);
        slots[key] = slot;
    }
    model.setSlotArr(std::move(slots));

    std::vector<std::vector<int>> orders;
    for (const auto& order : message.draworderarr().draworders())
        orders.emplace_back(order.slotorder().begin(), order.slotorder().end());
    model.setDrawOrderArr(std::move(orders));
    std::vector<DrawOrderMD> marks;
    for (const proto::DrawOrderMD& mark : message.draworderarrindex())
        marks.push_back({mark.frame(), mark.orderindex()});
    model.setDrawOrderArrIndex(std::move(marks));
    std::vector<EventMD> events;
    for (const proto::EventMD& event : message.eventarr())
        events.push_back({event.frame(), {event.eventname().begin(), event.eventname().end()}});
    model.setEventArr(std::move(events));

    model.setCurrentFrameRate(message.currentframerate());
    model.setLastDrawOverTime(message.lastdrawovertime());
    readBox(message, model);
    model.setLeftBottom(vec(message.leftbottompos()));
    model.setRightTopPos(vec(message.righttoppos()));
    model.setLeftBottomSubSizePos(vec(message.leftbottomsubsizepos()));
    model.setRightTopSubSizePos(vec(message.righttopsubsizepos()));
}

void ZyrBakeSpineIO::_readSlotBakeModel(const proto::ZyrSlotBakeModel& message, ZyrSlotBakeModel& slot) {
    for (const auto& list : message.posarray().bakeposarray()) {
        ZyrSlotBakeModel::PosList positions;
        for (const proto::Vec2& at : list.vertexpos())
            positions.push_back({int16_t(bake::wholePart(at.x())), int16_t(bake::wholePart(at.y()))});
        slot.addPosArray(std::move(positions));
    }
    for (const proto::BlendFunc& blend : message.blendfuncarr()) slot.addBlendFuncToArray({blend.src(), blend.dst()});
    for (const proto::Color3B& color : message.colorarr())
        slot.addColorToArray({uint8_t(color.r()), uint8_t(color.g()), uint8_t(color.b())});
    for (const uint32_t alpha : message.alphaarr()) slot.addAlphaToArray(uint8_t(alpha));
    for (const auto& list : message.uvarray().texarray()) {
        ZyrSlotBakeModel::UvList uvs;
        for (const proto::Tex2F& uv : list.vertexuv()) uvs.push_back({uv.u(), uv.v()});
        slot.addUvArray(std::move(uvs));
    }
    for (const auto& list : message.indicesarray().indices()) {
        ZyrSlotBakeModel::IndexList indices;
        for (const uint32_t index : list.index()) indices.push_back(uint16_t(index));
        slot.addIndicesArray(std::move(indices));
    }
    for (const uint32_t changes : message.framechangearr()) slot.addFrameChangeToArr(uint8_t(changes));
    readBox(message, slot);
    slot.initBakeFrameInfos();
}
