#include "game/base_world/areas/MapAreaResManager.h"

#include "engine/base/Single.h"
#include "engine/schedule/Scheduler.h"
#include "game/base_world/BaseWorldSys.h"
#include "game/base_world/areas/ObjectAreaMgr.h"
#include "game/base_world/areas/ScreenshotsDisplayManager.h"
#include "game/base_world/downloads/MapResDownloadManager.h"
#include "game/base_world/map/BlockNodeDisplayMgr.h"
#include "game/base_world/objects/BaseObject.h"
#include "game/base_world/objects/ObjectSys.h"
#include "game/base_world/tables/ObjectMap.h"
#include "game/base_world/tasks/TaskSys.h"
#include "game/texture_merge/SheetFiles.h"

namespace bworld {

namespace {

constexpr const char* kDelegateKey = "地图区域资源管理器";
constexpr int kChaptersAhead = 3;
constexpr int kStoriesPerFrame = 3;

MapResDownloadManager& downloads() {
    return *MapResDownloadManager::getInstance();
}

std::vector<TaskChapter*> openChapters() {
    std::vector<TaskChapter*> chapters;
    TaskSys::getInstance()->getTriggeredChapters(chapters);
    return chapters;
}

std::string takeFirst(std::deque<std::string>& queue) {
    std::string first = std::move(queue.front());
    queue.pop_front();
    return first;
}

void collectStories(MultiLinkNode* node, std::deque<std::string>& stories) {
    if (node->getNodeType() == MLNT_SUBTASK) return stories.push_back(static_cast<TaskSubItem*>(node)->getStoryId());
    MultiLinkNode::Nodes children;
    MultiLinkUtils::getAllChildNodes(node, children);
    for (MultiLinkNode* child : children) collectStories(child, stories);
}

}   // namespace

MapAreaResManager::MapAreaResManager() {
    downloads().initMapResDownloadFolder();
    engine::scheduler().updateEachFrame(this);
}

MapAreaResManager::~MapAreaResManager() {
    engine::scheduler().cancelAll(this);
    if (auto* manager = engine::Single<MapResDownloadManager>::peek()) manager->removeDelegate(this);
}

void MapAreaResManager::downloadCurChapterRes() {
    for (const TaskChapter* chapter : openChapters()) checkChapterResDownloadAsync(chapter->getNodeId());
}

void MapAreaResManager::downloadNextChapterRes() {
    for (TaskChapter* chapter : openChapters()) {
        for (const MultiLinkNode* next : MultiLinkUtils::getNextNodes(chapter, kChaptersAhead))
            checkChapterResDownloadAsync(next->getNodeId());
    }
}

void MapAreaResManager::checkMapResUpdate() {
    for (const auto& [name, area] : ObjectMap::getInstance()->getObjectAreas()) {
        if (downloads().isReadyForAreaRes(name))
            ObjectAreaMgr::getInstance()->checkAreaAndMergeIfNeedByAreaName(name, false);
        else if (!downloads().hasAreaRes(name))
            ScreenshotsDisplayManager::getInstance()->showScreenshots(name, false);
    }
    for (const auto& [id, part] : TaskSys::getInstance()->getTaskPartMap()) {
        for (MultiLinkNode* first : part->getFirstChildNodes()) {
            if (!first->isNodeFinish()) continue;
            MultiLinkNode::Nodes chapters{first};
            MultiLinkUtils::getAllNextNodes(first, chapters);
            for (const MultiLinkNode* chapter : chapters) {
                if (chapter->isNodeFinish()) checkChapterResDownloadAsync(chapter->getNodeId());
            }
        }
    }
}

void MapAreaResManager::update(float) {
    if (_stories.empty() && !_chapters.empty()) queueStoriesOf(takeFirst(_chapters));
    BaseWorldDelegate* app = BaseWorldSys::getInstance()->getBaseWorldDelegate();
    for (int i = 0; app && i < kStoriesPerFrame && !_stories.empty(); ++i) {
        for (const std::string& object : app->getObjectList(takeFirst(_stories)))
            _downloadAreaRes(ObjectSys::getInstance()->getObjectArea(object));
    }
}

void MapAreaResManager::queueStoriesOf(const std::string& chapterId) {
    const auto& chapters = TaskSys::getInstance()->getTaskChapterMap();
    if (const auto found = chapters.find(chapterId); found != chapters.end()) collectStories(found->second, _stories);
}

void MapAreaResManager::_downloadAreaRes(const std::string& area) {
    if (downloads().isReadyForAreaRes(area)) return;
    downloads().downloadAreaRes(area);
    if (downloads().isReadyForAreaRes(area))
        return onAreaResDownloadSuccess(area);   // others have brought its archives
    downloads().registerDelegate(area, kDelegateKey, this);
    if (!downloads().hasAreaRes(area)) ScreenshotsDisplayManager::getInstance()->showScreenshots(area, true);
}

std::set<std::string> MapAreaResManager::onAreaResInstalled(const std::string& area) {
    // The machines that tell how its things look may have come with it. Nobody sees those things yet.
    if (!downloads().hasAreaRes(area)) ObjectSys::getInstance()->loadWhatHasCome(area);
    std::set<std::string> pictures;
    for (BaseObject* object : BlockNodeDisplayMgr::getInstance()->getShownObjects()) {
        if (object->getAreaName() != area) continue;
        for (const std::string& block : object->getArchiveStateBlocks()) {
            const std::string sheet = object->getBlockTextrueFileName(block);
            if (!ObjectAreaMgr::getInstance()->IsMergedInArea(object, sheet))
                pictures.insert(tp::getExistTextureFullPathOfPlistName(sheet));
        }
    }
    pictures.erase("");
    return pictures;
}

void MapAreaResManager::onAreaResDownloadSuccess(const std::string& area) {
    ScreenshotsDisplayManager::getInstance()->hideScreenshots(area);
    ObjectSys::getInstance()->loadWhatHasCome(area);
    BlockNodeDisplayMgr::getInstance()->refreshDisplayBlockNodes();
    ObjectAreaMgr::getInstance()->checkAreaAndMergeIfNeedByAreaName(area, true);
    ObjectAreaMgr::getInstance()->updateAreaWithAreaName(area);
}

}   // namespace bworld
