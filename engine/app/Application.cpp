/*
 * Keeps the Application constructed last for getInstance, and gets the language code from the Java
 * helper.
 */
#include "engine/app/Application.h"

#include "engine/java/Java.h"

namespace engine {

namespace {
Application* theApplication = nullptr;
}

Application::Application() {
    theApplication = this;
}

Application::~Application() {
    // A newer one may have taken the place, which must then stay.
    if (theApplication == this) theApplication = nullptr;
}

Application* Application::getInstance() {
    return theApplication;
}

std::string Application::getCurrentLanguageFullCode() const {
    return java::call(java::kHelper, "getCurrentLanguageFullCode", "()Ljava/lang/String;").value.toText();
}

}   // namespace engine
