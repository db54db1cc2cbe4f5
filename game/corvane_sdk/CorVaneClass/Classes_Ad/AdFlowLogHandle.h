#pragma once

namespace ad {

// Whether the log tells how ads are asked for and how they come.
class AdFlowLogHandle {
public:
    static void setAdRequestLogMode(bool on) { _isRequestLog = on; }
    static bool isAdRequestLogMode() { return _isRequestLog; }
    static void setFlowLogMode(bool on) { _isFlowLog = on; }
    static bool isFlowLogMode() { return _isFlowLog; }

private:
    static inline bool _isRequestLog = false, _isFlowLog = false;
};

}   // namespace ad
