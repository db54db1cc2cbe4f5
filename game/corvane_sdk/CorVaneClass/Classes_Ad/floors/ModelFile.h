#pragma once

#include <string>
#include <string_view>

// xgboost follows the counts and indices of a model's file without looking, so they are looked at here first. That can
// be done for models in JSON only.
namespace ad::modelfile {

// Why xgboost must not be given the file; "" when it may.
std::string findFault(std::string_view file);

}   // namespace ad::modelfile
