#pragma once

#include <string>

namespace engine {

// The game as the platform sees it. The host makes one; the Runner drives and ends it.
class Application {
public:
    Application();
    virtual ~Application();
    static Application* getInstance();   // null when there is none

    virtual void initGLContextAttrs() {}   // first of all
    virtual bool applicationDidFinishLaunching() = 0;
    virtual void applicationDidEnterBackground() = 0;
    virtual void applicationWillEnterForeground() = 0;

    // Such as "pt-BR".
    virtual std::string getCurrentLanguageFullCode() const;
};

}   // namespace engine
