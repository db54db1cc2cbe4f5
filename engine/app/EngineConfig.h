#pragma once

#include <string>

namespace engine {

// The switches of the engine: process-wide, set once by the launcher, read everywhere. A new Runner starts with the
// defaults.
class EngineConfig {
public:
    // Setting a particle system's capacity keeps its emission rate; off: rate = capacity / life.
    static bool isSceneParticleUseEmitrate() { return values().sceneParticleUseEmitrate; }
    static void setSceneParticleUseEmitrate(bool value) { values().sceneParticleUseEmitrate = value; }

    // Hiding a particle system stops it, showing it starts it again from empty.
    static bool getParticleVisibleReset() { return values().particleVisibleReset; }
    static void setParticleVisibleReset(bool value) { values().particleVisibleReset = value; }

    // A particle system's colours follow its displayed opacity; additive below 100.
    static bool getParticleOpacity() { return values().particleOpacity; }
    static void setParticleOpacity(bool value) { values().particleOpacity = value; }

    // Hidden particle systems skip their update.
    static bool isParticleUpdateOptimize() { return values().particleUpdateOptimize; }
    static void setParticleUpdateOptimize(bool value) { values().particleUpdateOptimize = value; }

    // Sounds take the same stem with ".ogg" when that file exists.
    static bool isAndroidMp3ReplaceOgg() { return values().androidMp3ReplaceOgg; }
    static void setAndroidMp3ReplaceOgg(bool value) { values().androidMp3ReplaceOgg = value; }

    // Bitmap fonts keep their file's size instead of dividing it by the content scale.
    static bool isIgnoreScaleFactor4Label() { return values().ignoreScaleFactor4Label; }
    static void setIgnoreScaleFactor4Label(bool value) { values().ignoreScaleFactor4Label = value; }

    // A frame name that is unknown loads the image of that name and files it as a frame.
    static bool getAutoAddSingleImage2Cache() { return values().autoAddSingleImage2Cache; }
    static void setAutoAddSingleImage2Cache(bool value) { values().autoAddSingleImage2Cache = value; }

    // Two image workers instead of one.
    static bool isAddImageAsyncWith2Threads() { return values().addImageAsyncWith2Threads; }
    static void setAddImageAsyncWith2Threads(bool value) { values().addImageAsyncWith2Threads = value; }

    // Shown for a missing picture, unless "(null).tiff" was asked for.
    static std::string getDefaultEmptyPic() { return values().defaultEmptyPic; }
    static void setDefaultEmptyPic(const std::string& value) { values().defaultEmptyPic = value; }

    // A missing picture is tried with ".webp".
    static bool isPictureReplaceWebp() { return values().pictureReplaceWebp; }
    static void setPictureReplaceWebp(bool value) { values().pictureReplaceWebp = value; }

    // Baked characters are held whole in memory.
    static bool isCharacterRbCache() { return values().characterRbCache; }
    static void setCharacterRbCache(bool value) { values().characterRbCache = value; }

    // The scale at which a world area's pictures are merged.
    static float getMergeScale() { return values().mergeScale; }
    static void setMergeScale(float value) { values().mergeScale = value; }

    // Scene files look a frame up by its bare name first.
    static bool getIgnoreScenePath() { return values().ignoreScenePath; }
    static void setIgnoreScenePath(bool value) { values().ignoreScenePath = value; }

    // Sound keys of timelines play.
    static bool getSceneAudioEnable() { return values().sceneAudioEnable; }
    static void setSceneAudioEnable(bool value) { values().sceneAudioEnable = value; }

    // Stored only: what they once changed isn't part of this platform.
    static bool getOpacitySceneEnable() { return values().opacitySceneEnable; }
    static void setOpacitySceneEnable(bool value) { values().opacitySceneEnable = value; }
    static bool getColorSceneEnable() { return values().colorSceneEnable; }
    static void setColorSceneEnable(bool value) { values().colorSceneEnable = value; }
    static std::string getSceneEfxPrefix() { return values().sceneEfxPrefix; }
    static void setSceneEfxPrefix(const std::string& value) { values().sceneEfxPrefix = value; }
    static int minAudioCacheSupportAndroidSystemVersion() { return values().minAudioCacheSupportAndroidSystemVersion; }
    static void setMinAudioCacheSupportAndroidSystemVersion(int value) {
        values().minAudioCacheSupportAndroidSystemVersion = value;
    }
    static bool isSceneParticleUseTexturePlist() { return values().sceneParticleUseTexturePlist; }
    static void setSceneParticleUseTexturePlist(bool value) { values().sceneParticleUseTexturePlist = value; }
    static bool pushNotificationWhenSceneSoundPlayed() { return values().pushNotificationWhenSceneSoundPlayed; }
    static void setPushNotificationWhenSceneSoundPlayed(bool value) {
        values().pushNotificationWhenSceneSoundPlayed = value;
    }
    static bool isSceneParticlePositionTypeSettable() { return values().sceneParticlePositionTypeSettable; }
    static void setSceneParticlePositionTypeSettable(bool value) { values().sceneParticlePositionTypeSettable = value; }
    static bool isAdmobBannerMoveToUpByNumPixels() { return values().admobBannerMoveToUpByNumPixels; }
    static void setAdmobBannerMoveToUpByNumPixels(bool value) { values().admobBannerMoveToUpByNumPixels = value; }
    static bool isParticlePositionTypeGroupWhenSetTexture() { return values().particlePositionTypeGroupWhenSetTexture; }
    static void setParticlePositionTypeGroupWhenSetTexture(bool value) {
        values().particlePositionTypeGroupWhenSetTexture = value;
    }

    static void reset() { values() = Values(); }

private:
    struct Values {
        bool sceneParticleUseEmitrate = false;
        bool particleVisibleReset = false;
        bool particleOpacity = false;
        bool particleUpdateOptimize = false;
        bool androidMp3ReplaceOgg = false;
        bool ignoreScaleFactor4Label = false;
        bool autoAddSingleImage2Cache = false;
        bool addImageAsyncWith2Threads = false;
        std::string defaultEmptyPic;
        bool pictureReplaceWebp = false;
        bool characterRbCache = true;
        float mergeScale = 1.0f;
        bool ignoreScenePath = false;
        bool sceneAudioEnable = true;
        bool opacitySceneEnable = false;
        bool colorSceneEnable = false;
        std::string sceneEfxPrefix;
        int minAudioCacheSupportAndroidSystemVersion = 17;
        bool sceneParticleUseTexturePlist = false;
        bool pushNotificationWhenSceneSoundPlayed = false;
        bool sceneParticlePositionTypeSettable = true;
        bool admobBannerMoveToUpByNumPixels = false;
        bool particlePositionTypeGroupWhenSetTexture = true;
    };
    static Values& values() {
        static Values values;
        return values;
    }
};

}   // namespace engine
