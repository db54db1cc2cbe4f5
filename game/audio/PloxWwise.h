#pragma once

#include "engine/java/Java.h"
#include "kits/sound/SoundEngine.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

// Starts the sound engine with its settings, and ends it. There is one; after its end the next one starts anew.
class PloxWwise {
public:
    static PloxWwise* GetInstance();
    PloxWwise();
    ~PloxWwise();   // whatever runs of the sound engine ends

    // False when a part doesn't start: then all is down again and the instance gone. Also false when only "Init.bnk" is
    // missing; then the sound engine runs.
    bool Initialize(engine::java::PackagedFiles* assetManager, const std::string& basePath);
    static void TerminateWwise();
    static void UpdateWwise();   // once a frame; nothing while it doesn't run

    bool AddSearchPath(const std::string& path);   // false when it is there already
    const std::vector<std::string>& getSearchPaths() const { return searchPaths; }

    // There is one output.
    uint32_t GetDefaultAudioDeviceSharesetId() const;
    uint32_t GetSpatialAudioSharesetId() const { return 0; }
    uint32_t GetDefaultAudioDeviceId() const { return 0; }
    std::vector<std::string> GetSupportedAudioDeviceSharesets() const { return {"System"}; }
    bool isCommunicationEnabled() const { return false; }

private:
    void generateDefaultSettings();
    void initForAndroid();
    bool _init();
    bool initComponents();

    AkMemSettings memorySettings;
    AkStreamMgrSettings streamSettings;
    AkDeviceSettings deviceSettings;
    AkInitSettings initSettings;
    AkPlatformInitSettings platformSettings;
    AkMusicSettings musicSettings;

    std::vector<std::string> searchPaths;   // the first is the base path
    std::shared_ptr<AK::StreamManager> streams;
    CAkFilePackageLowLevelIOBlocking lowLevelIO;
    uint64_t outputId = 0;
    const uint64_t listenerId = 1;
};
