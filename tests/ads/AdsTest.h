#pragma once

#include "tests/support/AdInstall.h"

#include <gmock/gmock.h>

namespace native = javaside::adnative;
using testing::ElementsAre;
using testing::ElementsAreArray;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;
using Lines = std::vector<std::string>;

class AdsTest : public testing::Test, public AdInstall {
protected:
    // Until the first pass is over.
    void startAndLoad(int64_t time = kFirstStart) {
        start(time);
        pass(10);
    }

    // What the game hears goes to `heard`.
    bool askForVideo(const std::string& page = "Gift") {
        return videos().showVideo(page, hear("reward"), hear("nothing"));
    }
    std::function<void()> hear(const std::string& what) {
        return [this, what] { heard.push_back(what); };
    }

    // A whole video of the samples, worth 12; afterwards the next is loaded.
    void watchVideo() {
        askForVideo();
        pass(7);
    }

    Lines heard;
};
