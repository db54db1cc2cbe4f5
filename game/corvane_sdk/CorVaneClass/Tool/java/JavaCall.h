#pragma once

#include "engine/java/Java.h"
#include "kits/java/Names.h"

#include <string>
#include <type_traits>

namespace javacall {

template <class T> constexpr char letterOf() {
    if constexpr (std::is_void_v<T>) return 'V';
    if constexpr (std::is_same_v<T, bool>) return 'Z';
    if constexpr (std::is_same_v<T, int>) return 'I';
    if constexpr (std::is_same_v<T, int64_t>) return 'J';
    if constexpr (std::is_same_v<T, float>) return 'F';
    if constexpr (std::is_same_v<T, double>) return 'D';
    return 'S';
}

// Calls a static method of the Java side. The signature follows from the types, so it can't differ from what is passed.
template <class Result, class... Arguments>
Result callClass(std::string_view className, std::string_view method, const Arguments&... arguments) {
    const std::string form = std::string("(") + std::string{letterOf<Arguments>()...} + ')' + letterOf<Result>();
    const engine::java::Result answer =
        engine::java::call(className, method, javaside::signature(form), {engine::Value(arguments)...});
    if constexpr (std::is_same_v<Result, bool>) return answer.value.toBool();
    if constexpr (std::is_same_v<Result, int>) return answer.value.toInt();
    if constexpr (std::is_same_v<Result, int64_t>) return answer.value.toInt64();
    if constexpr (std::is_same_v<Result, double>) return answer.value.toDouble();
    if constexpr (std::is_same_v<Result, std::string>) return answer.value.toText();
}

}   // namespace javacall
