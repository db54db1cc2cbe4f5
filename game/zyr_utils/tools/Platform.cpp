/*
 * Passes a message on to the Java helper, whose method takes one string and returns nothing.
 */
#include "game/zyr_utils/tools/Platform.h"

#include "engine/java/Java.h"

namespace zyrutils {

void Platform::reportLog(const std::string& message) {
    engine::java::call(engine::java::kHelper, "Java_reportLog", "(Ljava/lang/String;)V", {message});
}

}   // namespace zyrutils
