/*
 * Fetches an archive of configuration files, checks it against its md5 and unpacks it into the
 * strategy folder. isDownLoadConfigExisting tries the archive that is already there;
 * startDownloadRCConfigFile gets a new one under a name of its own. Both of the downloader's
 * callbacks end in finish, which keeps or removes the file and answers through _done. A download
 * takes the archive's fixed name only after its contents have been written.
 */
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/floors/StrategyBundle.h"

#include "engine/files/Codec.h"
#include "engine/files/Files.h"
#include "engine/files/Paths.h"
#include "engine/files/ZipReader.h"
#include "engine/time/Clock.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/floors/StrategyConfigUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/tools/OutsideData.h"

#include <utility>

using engine::files;

namespace ad {

namespace {

constexpr char kArchive[] = "rc_config.zip", kDownload[] = "rc_config_";
// For all entries of an archive together, once unpacked.
constexpr int64_t kLargestContents = int64_t(128) << 20;
constexpr size_t kMostEntries = 100;

std::string pathOf(const std::string& name) {
    return files().getWritablePath() + StrategyConfigUtils::kFolder + name;
}

// An empty md5 matches no file.
bool _verifyFile(const std::string& path, const std::string& md5) {
    return !md5.empty() && engine::codec::md5File(path) == md5;
}

// Of games that ended meanwhile. What an archive brought lies there, too.
void removeCutDownloads() {
    for (const std::string& path : files().list(pathOf(""))) {
        const std::string name = engine::paths::fileOf(path);
        // The kept archive has no underscore before ".zip" and so is spared. Searching for ".zip"
        // anywhere also finds names that go on after it, such as rc_config_5.zip.tmp.
        if (name.starts_with(kDownload) && name.find(".zip") != name.npos) files().removeFile(path);
    }
}

bool isPlainName(const std::string& name) {
    // An entry named like the archive would overwrite it, and its md5 would no longer match at the
    // next check.
    return engine::ZipReader::safeName(name) && name.find_first_of("/\\") == name.npos && name != kArchive;
}

// Nothing is written before all has been read. Answers what went wrong.
std::string _unzipFile(const std::string& path) {
    const engine::ZipReader zip(path);
    if (!zip.isOpen()) return "no archive";
    const auto& entries = zip.entries();
    if (entries.size() > kMostEntries) return "too many entries";
    std::vector<engine::Bytes> contents(entries.size());
    int64_t room = kLargestContents;
    for (size_t i = 0; i < entries.size(); ++i) {
        if (!isPlainName(entries[i].name)) return "an entry would leave the folder";
        // The stated size is compared before anything is unpacked, and read gets the same limit.
        // After an entry of 100 MiB, 28 MiB are left for the rest.
        if (entries[i].size > room || !zip.read(i, contents[i], room)) return "an entry is damaged or too large";
        room -= int64_t(contents[i].size());
    }
    for (size_t i = 0; i < entries.size(); ++i) {
        if (!files().replaceFile(pathOf(entries[i].name), contents[i])) return "an entry can't be written";
    }
    return {};
}

}   // namespace

bool StrategyBundle::isDownLoadConfigExisting(const std::string& md5) {
    // Unpacks again at every call, so configuration files that were lost or changed come back from
    // the archive.
    return _verifyFile(pathOf(kArchive), md5) && _unzipFile(pathOf(kArchive)).empty();
}

void StrategyBundle::startDownloadRCConfigFile(const std::string& url, const std::string& md5,
                                               std::function<void(bool)> done) {
    // Answers at once, before `done` is stored or a downloader made.
    if (url.empty() || md5.empty()) return done(false);
    _done = std::move(done);
    _downloader = std::make_unique<engine::Downloads>(6, 60, ".tmp");
    // The md5 travels as the task's identifier, so the check uses the one this download was
    // started with.
    _downloader->success = [this](const engine::DownloadTask& task) {
        finish(task.path, _verifyFile(task.path, task.identifier) ? _unzipFile(task.path) : "Verify Error");
    };
    _downloader->error = [this](const engine::DownloadTask& task, int, int, const std::string& text) {
        finish(task.path, "not downloaded: " + text);
    };
    files().createFolder(pathOf(""));
    // Must come before the download starts, as the new file's name fits the same pattern.
    removeCutDownloads();
    _downloader->file(url, pathOf(kDownload + std::to_string(engine::clock().seconds()) + ".zip"), md5);
}

void StrategyBundle::finish(const std::string& path, const std::string& error) {
    if (error.empty()) {
        // On an error the previous archive stays in place, since only the new download is removed.
        files().rename(path, pathOf(kArchive));
    } else {
        complain(kArchive, error);
        files().removeFile(path);
    }
    // _done is already empty while the callback runs, and what the callback holds is released when
    // this statement ends.
    std::exchange(_done, {})(error.empty());
}

}   // namespace ad
