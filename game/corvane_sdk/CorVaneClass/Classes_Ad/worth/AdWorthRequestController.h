#pragma once

#include "engine/base/Single.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/tools/OutsideData.h"

#include <cstdint>
#include <string>

namespace ad {

// Some networks' prices change too fast for the table that is asked for once in a run. This asks for them at the start
// of a level, at most every three minutes and every five levels.
class AdWorthRequestController : public engine::Singleton<AdWorthRequestController> {
public:
    AdWorthRequestController();

    void onLevelStart(int level);

private:
    bool isCanRequest(int level) const;
    void sendRequestForEcpm(const std::string& network);
    void takeReply(const std::string& network, const std::string& body);
    void _checkPlatformAdIsExist(Prices& changes);
    void _setDataFromServer(const std::string& network, const engine::Json& reply, Prices& changes);
    void _parseAdFloor(const engine::Json& floors, Prices& changes);

    int64_t _lastRequestTime = 0;
    int _lastRequestLevel = 0;
    Prices _adEcpmMap;   // what the replies said; kept for the record
};

}   // namespace ad
