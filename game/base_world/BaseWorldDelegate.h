#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace engine {
class Node;
}

namespace bworld {

class AssetVorbelDelegate;
class BaseObject;
class ObjectInfo;

// Builds the world's objects of one kind.
class ObjectFactory {
public:
    // Autoreleased and loaded; null when it can't be made.
    virtual BaseObject* createObject(int index, std::unique_ptr<ObjectInfo> info) = 0;

protected:
    ~ObjectFactory() = default;
};

// What the home world leaves to the game around it: names of its files, groups, scales, who builds objects, and who
// plays stories.
class BaseWorldDelegate {
public:
    using ObjectFactorys = std::map<std::string, ObjectFactory*>;   // by kind of object
    using AssetVorbelDelegateCreators = std::map<std::string, std::function<std::unique_ptr<AssetVorbelDelegate>()>>;

    virtual ObjectFactorys& getObjectFactorys() { return _objectFactorys; }
    virtual AssetVorbelDelegateCreators& getAssetVorbelDelegateCreators() { return _assetVorbelDelegateCreators; }

    // Exactly one of the two runs, none after a stop.
    virtual void playStory(std::string story, std::function<void()> success, std::function<void()> fail) = 0;
    virtual void stopStory() = 0;

    virtual float getMapMinScale() = 0;
    virtual float getMapMaxScale() = 0;
    virtual float getMapDefaultScale() = 0;

    virtual void onObjectHandleEventStart(const std::string& object, const std::string& event) = 0;
    virtual void onObjectHandleEventEnd(const std::string& object, const std::string& event, bool done) = 0;
    virtual void mapOnEnter() = 0;
    virtual void mapOnExit() = 0;

    virtual std::vector<std::string> getObjectList(const std::string& story) = 0;
    virtual engine::Node* getAreaResDownloadTipsUI(const std::string& area) = 0;

    // Empty for the usual names.
    virtual std::string getObjectConfigFileName() = 0;
    virtual std::string getAssetConfigFileName() = 0;
    virtual std::string getTaskConfigFileName() = 0;

    virtual std::string getTaskChainAbTestGroupId() = 0;
    virtual void getTaskChainAbTestGroupList(std::vector<std::string>& groups) = 0;
    virtual std::string getObjectAbTestGroupId() = 0;

    virtual void _initObjectFactorys() = 0;
    virtual void _initAssetVorbelDelegateCreators() = 0;

protected:
    ~BaseWorldDelegate() = default;

    ObjectFactorys _objectFactorys;
    AssetVorbelDelegateCreators _assetVorbelDelegateCreators;
};

}   // namespace bworld
