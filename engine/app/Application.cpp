#include "engine/app/Application.h"

#include "engine/app/Device.h"

namespace engine {

namespace {
Application* theApplication = nullptr;
}

Application::Application() {
    theApplication = this;
}

Application::~Application() {
    if (theApplication == this) theApplication = nullptr;
}

Application* Application::getInstance() {
    return theApplication;
}

std::string Application::getCurrentLanguageFullCode() const {
    return device().getLanguageCode();
}

}   // namespace engine
