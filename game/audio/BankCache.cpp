#include "game/audio/BankCache.h"

#include "game/audio/SoundRoad.h"
#include "game/audio/ZyrWise.h"
#include "kits/sound/SoundEngine.h"

#include <utility>

namespace zv {

namespace {

constexpr int kNoName = 13;

std::string fileOf(const std::string& bankName) {
    return bankName + ".bnk";
}

void onBankLoaded(uint32_t bankID, AKRESULT result, void*) {
    road::send([=](ZyrWise& wise) { wise.getBankCache().loaded(bankID, result == AKRESULT::success); });
}

void onBankUnloaded(uint32_t bankID, AKRESULT result, void*) {
    road::send([=](ZyrWise& wise) { wise.getBankCache().unloaded(bankID, result == AKRESULT::success); });
}

}   // namespace

int BankCache::retain(const std::string& bankName, Callback onLoaded) {
    if (bankName.empty()) return kNoName;
    if (const auto found = _items.find(bankName); found != _items.end()) {
        ZVBankCacheItem& item = found->second;
        if (item.onUnloaded) {
            item.retainedMeanwhile.push_back(std::move(onLoaded));
            return 0;
        }
        ++item.refCount;
        if (item.onLoaded && onLoaded) {
            item.onLoaded = [first = std::move(item.onLoaded), then = std::move(onLoaded)] { first(), then(); };
        } else if (onLoaded) {
            road::send([f = std::move(onLoaded)](ZyrWise&) { f(); });
        }
        return 0;
    }

    uint32_t bankID = AK::SoundEngine::GetIDFromString(bankName);
    const bool isLater = bool(onLoaded);
    _items[bankName] = {1, bankID, std::move(onLoaded), {}, {}};
    const AKRESULT result = isLater ? AK::SoundEngine::LoadBank(fileOf(bankName), onBankLoaded, nullptr, bankID)
                                    : AK::SoundEngine::LoadBank(fileOf(bankName), bankID);
    if (result != AKRESULT::success) {
        wise->getLog().addError(fileOf(bankName) + "(Bank File Name)同步加载失败");
        _items.erase(bankName);
    }
    return 0;
}

int BankCache::release(const std::string& bankName, Callback onUnloaded) {
    if (bankName.empty()) return kNoName;
    const auto found = _items.find(bankName);
    if (found == _items.end()) return 0;
    ZVBankCacheItem& item = found->second;
    if (item.onUnloaded) {
        if (!item.retainedMeanwhile.empty()) item.retainedMeanwhile.pop_back();
        return 0;
    }
    if (item.refCount > 1) {
        --item.refCount;
        return 0;
    }
    if (item.onLoaded) return 0;   // its answer still comes

    item.refCount = 0;
    if (!onUnloaded) {
        if (AK::SoundEngine::UnloadBank(fileOf(bankName), nullptr) == AKRESULT::success) _items.erase(found);
        return 0;
    }
    item.onUnloaded = std::move(onUnloaded);
    if (AK::SoundEngine::UnloadBank(fileOf(bankName), nullptr, onBankUnloaded, nullptr) != AKRESULT::success)
        item.onUnloaded = {};
    return 0;
}

void BankCache::load(const std::string& bankName) {
    if (bankName.empty() || _items.contains(bankName)) return;
    uint32_t bankID = 0;
    if (AK::SoundEngine::LoadBank(fileOf(bankName), bankID) == AKRESULT::success)
        _items[bankName] = {1, bankID, {}, {}, {}};
}

void BankCache::cacheBank(const std::string& bankName) {
    if (!_items.contains(bankName)) retain(bankName, {});
}

bool BankCache::getItemByBankID(uint32_t bankID, ZVBankCacheItem*& item, std::string& bankName) {
    for (auto& [name, each] : _items) {
        if (each.bankID != bankID) continue;
        item = &each;
        bankName = name;
        return true;
    }
    return false;
}

void BankCache::clear() {
    const auto all = _items;
    for (const auto& [name, item] : all)
        for (int i = 0; i < item.refCount; ++i) release(name, {});
}

void BankCache::loaded(uint32_t bankID, bool ok) {
    ZVBankCacheItem* item = nullptr;
    std::string name;
    if (!getItemByBankID(bankID, item, name)) return;
    if (ok) {
        if (const Callback f = std::exchange(item->onLoaded, {})) f();
    } else {
        wise->getLog().addError(name + "(Bank Name)," + std::to_string(bankID) + "(Bank ID)异步加载失败");
        _items.erase(name);
    }
}

void BankCache::unloaded(uint32_t bankID, bool ok) {
    ZVBankCacheItem* item = nullptr;
    std::string name;
    if (!getItemByBankID(bankID, item, name)) return;
    const Callback onUnloaded = std::exchange(item->onUnloaded, {});
    const auto wanted = std::exchange(item->retainedMeanwhile, {});
    if (ok) _items.erase(name);   // else it is still loaded
    const uint32_t before = road::state();
    if (ok && onUnloaded) onUnloaded();
    for (const Callback& onLoaded : wanted)
        if (road::state() == before) retain(name, onLoaded);
}

}   // namespace zv
