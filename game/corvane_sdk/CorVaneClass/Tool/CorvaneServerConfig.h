#pragma once

#include "engine/base/Json.h"
#include "engine/base/Single.h"

#include <string>

// The ads' configuration as packaged, and a few parameters beside it, which the server may replace: who takes part in
// the statistics, and whether the game must be updated.
class CorvaneServerConfig : public engine::Singleton<CorvaneServerConfig> {
public:
    void init(int adTestGroup);
    void reloadConfig() { init(_adTestGroup); }

    // What the packaged file holds; no object when it couldn't be read.
    const engine::Json& getJsonServerConfig() const { return _config; }
    std::string getParametersForKey(const std::string& key) const;   // "" unless it is a text

    // The server's configuration: its parameters hold at once, the text is kept for this version of the app.
    void updateJsonParameters(const std::string& text);
    void setServerConfig(const std::string& text);
    std::string getServerConfig();

    bool isGameUpdatePrompt();
    void gameUpdateToStore();

private:
    void takeParameters(const engine::Json& config);
    bool isDrawn(const char* shareKey, const char* logText);
    void forceUpdate();

    int _adTestGroup = 0;
    engine::Json _config = "";
    engine::Json _parameters;
    std::string _demandedPackage;   // of the forced update that the player has been told of
};
