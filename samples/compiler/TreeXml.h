#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace samples {

// Writes a behaviour tree for scene scripts.
class TreeXml {
public:
    using Attributes = std::vector<std::pair<std::string, std::string>>;

    TreeXml();

    void step(std::string_view element, const Attributes& attributes);
    void open(std::string_view element, const Attributes& attributes = {});
    void close(std::string_view element);

    // A call of a method. Most methods take the id of a block first, which nobody but a debugger looks at:
    // their own parameters begin with p1.
    void call(std::string_view method, const std::vector<std::string>& parameters);
    void callFromFirst(std::string_view method, const std::vector<std::string>& parameters);

    // Goes on when the last started wait has ended, also when something else cut it short.
    void waitFor(std::string_view query);

    std::string finish();

private:
    void write(std::string_view element, const Attributes& attributes, std::string_view end);
    void call(std::string_view method, const std::vector<std::string>& parameters, int first);

    std::string _text;
    int _depth = 1;
};

}   // namespace samples
