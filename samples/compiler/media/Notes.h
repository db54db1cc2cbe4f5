#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

namespace samples {

// One thing that the compiler made: the files it became, and the frames in each.
struct Product {
    std::map<std::string, std::vector<std::string>> files;   // name in the output folder → frames
};

std::string digest(const std::string& text);

// Remembers what each product was made from, so that only changes are made again.
class Notes {
public:
    Notes(std::string folder, std::string output);

    // Null when the product was made from something else, or one of its files is gone.
    const Product* find(const std::string& name, const std::string& madeFrom);
    void keep(const std::string& name, const std::string& madeFrom, Product product);

    // To be called once everything is made: removes the files that no product has any more.
    void finish();

private:
    struct Note {
        std::string madeFrom;
        Product product;
        bool used = false;
    };

    std::string _file, _output;
    std::map<std::string, Note> _notes;
    std::set<std::string> _filesBefore;
};

}   // namespace samples
