#include "samples/compiler/media/Shapes.h"

#include "samples/compiler/Source.h"
#include "samples/compiler/media/Palette.h"
#include "samples/compiler/media/PictureFile.h"
#include "samples/compiler/media/Program.h"

#include <algorithm>
#include <charconv>
#include <filesystem>
#include <optional>
#include <sstream>

namespace samples {

namespace {

struct Size {
    int width, height;
};

std::optional<double> readOperand(std::string_view& rest, Size size) {
    double number = 0;
    auto [end, error] = std::from_chars(rest.data(), rest.data() + rest.size(), number);
    size_t length = 1;
    if (error == std::errc())
        length = size_t(end - rest.data());
    else if (rest.starts_with('w'))
        number = size.width;
    else if (rest.starts_with('h'))
        number = size.height;
    else if (rest.starts_with('s'))
        number = std::min(size.width, size.height);
    else
        return std::nullopt;
    rest.remove_prefix(length);
    return number;
}

// Products bind closer than sums, as on paper.
std::optional<double> calculate(std::string_view sum, Size size) {
    double total = 0, product = 0;
    for (char sign = '+'; !sum.empty();) {
        auto operand = readOperand(sum, size);
        if (!operand) return std::nullopt;
        if (sign == '*') {
            product *= *operand;
        } else if (sign == '/') {
            product /= *operand;
        } else {
            total += product;
            product = sign == '-' ? -*operand : *operand;
        }
        if (sum.empty()) return total + product;
        sign = sum.front();
        sum.remove_prefix(1);
        if (std::string_view("+-*/").find(sign) == std::string_view::npos) break;
    }
    return std::nullopt;
}

std::string valueOf(std::string_view field, Size size, Color fill, const Place& place) {
    if (field == "fill") return colorText(fill);
    if (field == "light") return colorText(mix(fill, *findColor("white"), 0.28));
    if (field == "dark") return colorText(mix(fill, *findColor("ink"), 0.3));
    auto number = calculate(field, size);
    if (!number) throw SourceError(place, "{" + std::string(field) + "} is neither a colour nor a sum of w, h and s");
    std::ostringstream text;
    text << *number;
    return text.str();
}

}   // namespace

Shapes::Shapes(const std::vector<std::string>& files) {
    for (const std::string& file : files) {
        const auto [shape, fresh] = _templates.try_emplace(std::filesystem::path(file).stem(), file, readFile(file));
        if (!fresh) throw std::runtime_error(file + ": the same shape is drawn in " + shape->second.file);
    }
    for (const auto& [name, shape] : _templates) _allTexts += name + "\n" + shape.text + "\n";
}

Picture Shapes::draw(const std::string& name, int width, int height, Color fill) const {
    std::string svg = fillIn(_templates.at(name), width, height, fill);
    {
        std::scoped_lock lock(_lock);
        if (auto drawn = _drawn.find(svg); drawn != _drawn.end()) return drawn->second;
    }
    Picture picture;
    try {
        picture = decodePng(runProgram(
            {"rsvg-convert", "--width=" + std::to_string(width), "--height=" + std::to_string(height)}, svg));
    } catch (const std::runtime_error& error) {
        throw SourceError({std::make_shared<const std::string>(_templates.at(name).file), 1}, error.what());
    }
    std::scoped_lock lock(_lock);
    return _drawn.emplace(std::move(svg), std::move(picture)).first->second;
}

std::string Shapes::fillIn(const Template& shape, int width, int height, Color fill) {
    Place place{std::make_shared<const std::string>(shape.file), 1};
    std::string svg;
    for (size_t at = 0; at < shape.text.size(); ++at) {
        char c = shape.text[at];
        if (c == '\n') ++place.line;
        if (c != '{') {
            svg += c;
            continue;
        }
        size_t end = shape.text.find('}', at);
        if (end == std::string::npos) throw SourceError(place, "'}' is missing");
        svg += valueOf(std::string_view(shape.text).substr(at + 1, end - at - 1), {width, height}, fill, place);
        at = end;
    }
    return svg;
}

}   // namespace samples
