#include "samples/compiler/media/Notes.h"

#include "samples/compiler/Source.h"

#include <algorithm>
#include <filesystem>
#include <functional>
#include <sstream>

namespace samples {

std::string digest(const std::string& text) {
    return std::to_string(text.size()) + "-" + std::to_string(std::hash<std::string>()(text));
}

// The notes are lines: "= digest name" begins a product, "> file" and "frame" follow.
Notes::Notes(std::string folder, std::string output) :
    _file(std::move(folder) + "/media.txt"), _output(std::move(output) + "/") {
    if (!std::filesystem::exists(_file)) return;
    std::istringstream lines(readFile(_file));
    Note* note = nullptr;
    std::vector<std::string>* frames = nullptr;
    for (std::string line; std::getline(lines, line);) {
        if (line.starts_with("= ")) {
            size_t blank = line.find(' ', 2);
            if (blank == std::string::npos) break;
            note = &_notes[line.substr(blank + 1)];
            note->madeFrom = line.substr(2, blank - 2);
            frames = nullptr;
        } else if (line.starts_with("> ") && note) {
            frames = &note->product.files[line.substr(2)];
            _filesBefore.insert(line.substr(2));
        } else if (frames) {
            frames->push_back(line);
        }
    }
}

const Product* Notes::find(const std::string& name, const std::string& madeFrom) {
    auto note = _notes.find(name);
    if (note == _notes.end()) return nullptr;
    note->second.used = true;
    const auto& files = note->second.product.files;
    bool complete = std::all_of(files.begin(), files.end(),
                                [&](const auto& file) { return std::filesystem::exists(_output + file.first); });
    return complete && note->second.madeFrom == digest(madeFrom) ? &note->second.product : nullptr;
}

void Notes::keep(const std::string& name, const std::string& madeFrom, Product product) {
    _notes[name] = {digest(madeFrom), std::move(product), true};
}

void Notes::finish() {
    std::erase_if(_notes, [](const auto& note) { return !note.second.used; });
    std::ostringstream text;
    for (const auto& [name, note] : _notes) {
        text << "= " << note.madeFrom << " " << name << "\n";
        for (const auto& [file, frames] : note.product.files) {
            _filesBefore.erase(file);
            text << "> " << file << "\n";
            for (const auto& frame : frames) text << frame << "\n";
        }
    }
    for (const auto& file : _filesBefore) std::filesystem::remove(_output + file);
    writeFile(_file, text.str());
}

}   // namespace samples
