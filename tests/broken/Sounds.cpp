/*
 * Gives sounds, banks and name tables, partly made here and partly taken from the assets, to their
 * decoders. The results are dropped, as getting through is the test.
 */
#include "tests/broken/Sounds.h"

#include "engine/audio/Mixer.h"
#include "game/audio/ZVBankInfo.h"
#include "kits/sound/Bank.h"
#include "tests/support/Sounds.h"

#include <fstream>
#include <iterator>

using namespace engine;

namespace {

Bytes bytesOf(const std::string& text) {
    return {text.begin(), text.end()};
}

// A file that cannot be opened gives empty bytes and no error.
Bytes packaged(const std::string& name) {
    std::ifstream file(ASSETS "/" + name, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

}   // namespace

std::vector<Bytes> soundSamples() {
    return {bytesOf(wavFile(0.1, 22050, 1)), bytesOf(silentMp3(10)), packaged("Res_Sound/Play_button.ogg"),
            packaged("Res_Sound/Play_pop.ogg")};
}

// No name or format is passed along, so the decoder has to tell wav, mp3 and ogg apart by the
// bytes.
void readSound(ByteSpan bytes) {
    (void)decodeSound(bytes);
}

std::vector<Bytes> bankSamples() {
    return {packaged("Res_Sound/sample.bnk"), packaged("Res_Sound/Init.bnk")};
}

void readBank(ByteSpan bytes) {
    (void)sound::Bank::parse(asText(bytes), "Res_Sound/");
}

// The handwritten table has five sections, each a header line, a row that starts with a tab, and
// an empty line. Switch and state rows name their group, so damage can break that link.
std::vector<Bytes> nameTableSamples() {
    return {packaged("Res_Sound/sample.txt"),
            bytesOf("Switch Group\tID\tName\tPath\tNotes\r\n\t5\tCombo\t\\Combo\tding,dong\r\n\r\n"
                    "Switch\tID\tName\tSwitch Group\r\n\t6\tCombo3\tCombo\r\n\r\n"
                    "State Group\tID\tName\tPath\tNotes\r\n\t7\tWeather\t\\Weather\tding\r\n\r\n"
                    "State\tID\tName\tState Group\r\n\t8\tRain\tWeather\r\n\r\n"
                    "Game Parameter\tID\tName\tPath\tNotes\r\n\t9\tSpeed\t\\Speed\tdong\r\n\r\n")};
}

void readNameTable(ByteSpan bytes) {
    ZVLog log;
    (void)ZVBankInfo::parse("bank", asText(bytes), log);
}
