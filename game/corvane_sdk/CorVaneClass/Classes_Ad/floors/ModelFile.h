#pragma once

#include <string>
#include <string_view>

// xgboost follows the counts and indices of a model's file without looking. Those of a file in JSON are looked at here
// first; one in a binary form has only its archive's checksum to vouch for it.
namespace ad::modelfile {

bool isJson(std::string_view file);

// Why that file in JSON must not be run; "" when it may.
std::string findFault(std::string_view file);

}   // namespace ad::modelfile
