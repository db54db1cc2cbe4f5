#pragma once

#include <string>
#include <string_view>

// What both sides of the bridge call the same.
namespace javaside {

inline constexpr std::string_view kPlatform = "common/platform";
inline constexpr std::string_view kFirebase = "com/zyr/google/ZyrFirebaseAnalytics";
inline constexpr std::string_view kBinaryFiles = "com/plumvale/engine/BinaryFiles";

// A signature in short: "(SIZ)S" with S for a text and [I, [B for lists of ints and bytes.
inline std::string signature(std::string_view shortForm) {
    std::string full;
    for (const char letter : shortForm) {
        if (letter == 'S')
            full += "Ljava/lang/String;";
        else
            full += letter;
    }
    return full;
}

// Methods of kPlatform whose bodies lie in the game. The game provides them like any other method; the Java side calls
// them on the engine thread only, never inside a call from the game.
namespace native {
inline constexpr std::string_view kHasDeviceId = "nativeIsCorvaneHasDeviceId";                        // ()Z
inline constexpr std::string_view kDeviceIdFound = "nativeCorvaneRequestInterstitialAdMapCallback";   // (S)V
inline constexpr std::string_view kInterstitialCallback = "nativeCorvaneInterstitialAdCallback";      // (S)V
inline constexpr std::string_view kHasInterstitial = "nativeIsHasCorvaneInterstitialAd";              // (S)Z
inline constexpr std::string_view kSendMessage = "nativeSendMessage2Cpp";                             // (SS)V
inline constexpr std::string_view kRemoteConfigFetched = "nativeRemoteConfigFetchComplete";           // ()V
inline constexpr std::string_view kSourceFound = "nativeInstallSourceFound";                          // (SSSSFI)V
}   // namespace native

}   // namespace javaside
