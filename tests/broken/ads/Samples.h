#pragma once

#include "engine/base/Bytes.h"

#include <vector>

// Sound files of the ads that use all that such a file can say.
std::vector<engine::Bytes> mediationSamples();
std::vector<engine::Bytes> priceSamples();
std::vector<engine::Bytes> priceReplySamples();
std::vector<engine::Bytes> conversionSamples();
std::vector<engine::Bytes> floorSamples();   // the folder "dynamic_ad" but for its models: each file is a member
std::vector<engine::Bytes> modelSamples();
std::vector<engine::Bytes> houseAdSamples();
