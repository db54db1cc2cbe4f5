#include "tests/broken/Sounds.h"

#include "engine/audio/Mixer.h"
#include "tests/support/Sounds.h"

#include <fstream>
#include <iterator>

using namespace engine;

namespace {

Bytes bytesOf(const std::string& text) {
    return {text.begin(), text.end()};
}

Bytes packaged(const std::string& name) {
    std::ifstream file(ASSETS "/" + name, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

}   // namespace

std::vector<Bytes> soundSamples() {
    std::string mp3;   // frames that hold nothing
    for (int i = 0; i < 10; ++i) mp3 += "\xFF\xFB\x90" + std::string(414, '\0');
    return {bytesOf(wavFile(0.1, 22050, 1)), bytesOf(mp3), packaged("Res_Sound/Play_button.ogg"),
            packaged("Res_Sound/Play_pop.ogg")};
}

void readSound(ByteSpan bytes) {
    (void)decodeSound(bytes);
}
