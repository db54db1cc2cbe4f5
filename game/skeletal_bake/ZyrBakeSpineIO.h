#pragma once

#include "engine/base/Bytes.h"
#include "engine/base/Single.h"

#include <map>
#include <string>

class ZyrAnimationBakeModel;
class ZyrSlotBakeModel;

namespace ZyrSpineBakeProto {
class ZyrAnimationBakeModel;
class ZyrSlotBakeModel;
}   // namespace ZyrSpineBakeProto

// Turns animations into ".rb" files and back.
//
// Such a file holds one message after the other, one for each animation, then an index that tells where each lies, and
// last the index's own place and length as two 32-bit numbers. So a single animation can be read without the others.
class ZyrBakeSpineIO : public engine::Singleton<ZyrBakeSpineIO> {
public:
    // False when the file couldn't be written, or there is nothing to write; then nothing has changed.
    bool write(const std::string& path, const std::map<std::string, ZyrAnimationBakeModel*>& animations);

    // Fills a fresh model. Its slots come without textures.
    void readAnimationBakeModel(const ZyrSpineBakeProto::ZyrAnimationBakeModel& message, ZyrAnimationBakeModel& model);

private:
    void _writeAnimationBakeModel(const ZyrAnimationBakeModel& model,
                                  ZyrSpineBakeProto::ZyrAnimationBakeModel& message);
    void _writeSlotBakeModel(const ZyrSlotBakeModel& slot, ZyrSpineBakeProto::ZyrSlotBakeModel& message);
    void _readSlotBakeModel(const ZyrSpineBakeProto::ZyrSlotBakeModel& message, ZyrSlotBakeModel& slot);
};
