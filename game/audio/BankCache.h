#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <unordered_map>
#include <vector>

class ZyrWise;

// A bank that is loaded, or about to be.
struct ZVBankCacheItem {
    using Callback = std::function<void()>;

    int refCount = 1;
    uint32_t bankID = 0;
    Callback onLoaded;                         // set while it loads on the sound engine's thread
    Callback onUnloaded;                       // set while it unloads there
    std::vector<Callback> retainedMeanwhile;   // by those who want it back while it unloads
};

namespace zv {

// The loaded sound banks by name, each as long as somebody retains it. What an event needs is loaded at its first post
// and stays.
class BankCache {
public:
    using Callback = ZVBankCacheItem::Callback;

    ZyrWise* wise = nullptr;

    // Both answer 13 for an empty name, else 0, whatever comes of it. With a callback they don't wait; it runs later
    // and once, when the bank is ready or gone, and never when that fails.
    int retain(const std::string& bankName, Callback onLoaded);
    int release(const std::string& bankName, Callback onUnloaded);

    void load(const std::string& bankName);        // counts only the first time; failures stay silent
    void cacheBank(const std::string& bankName);   // the same, but failures are noted
    bool getItemByBankID(uint32_t bankID, ZVBankCacheItem*& item, std::string& bankName);
    void clear();   // releases each as often as it was retained

    // The sound engine's answers, on the engine thread.
    void loaded(uint32_t bankID, bool ok);
    void unloaded(uint32_t bankID, bool ok);

private:
    std::unordered_map<std::string, ZVBankCacheItem> _items;
};

}   // namespace zv
