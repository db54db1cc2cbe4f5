/*
 * Runs a packing job as a chain of steps: the layout first, then for each page composing and
 * writing drafts, and at last the renaming of all drafts. beginPage is the hub to which the chain
 * returns after each page, and the number of entries in `_packed` tells it which page is next.
 * Each step reports success in `_succeeded`; a failure ends the chain in fail, which deletes the
 * drafts and calls back without pages. The same chain serves packImages through the worker and
 * packImagesNow by direct calls.
 */
#include "game/texture_merge/packer/PackImages.h"

#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Paths.h"
#include "engine/images/Decoders.h"
#include "engine/schedule/Scheduler.h"
#include "engine/textures/Textures.h"
#include "engine/threads/Tasks.h"
#include "game/texture_merge/packer/Layout.h"
#include "game/texture_merge/packer/PageSheet.h"
#include "game/texture_merge/packer/Scaling.h"
#include "game/texture_merge/packer/Sources.h"

#include <memory>

using namespace engine;

namespace pkr {

namespace {

// Files are written under other names, and get their own together: a sheet is never read with the picture of another.
std::string draftOf(const std::string& path) {
    return path + ".draft";
}

// Goes to the worker for each step, and back to the engine thread in between.
class Job : public std::enable_shared_from_this<Job> {
public:
    enum class Where { background, here };

    Job(PackCfg cfg, Where where, Packed done) : _cfg(std::move(cfg)), _where(where), _done(std::move(done)) {
        if (_cfg.outputDir.empty()) _cfg.outputDir = files().getWritablePath();
    }

    // With `layoutOnly` the chain ends here, as layOutPages has then filled `_packed` itself.
    void start() { run(&Job::layOutPages, _cfg.layoutOnly ? &Job::finish : &Job::beginPage); }

private:
    // --- On the engine thread ---

    void run(bool (Job::*work)(), void (Job::*next)()) {
        // Both lambdas share ownership, so the job lives until its last step is done though nobody
        // else holds it. This needs a job made by make_shared, and it can't be used in the
        // constructor.
        const auto job = shared_from_this();
        // The fields need no lock: the next step is queued from `goOn`, after the step before it
        // has ended.
        const auto step = [job, work] { job->_succeeded = (*job.*work)(); };
        const auto goOn = [job, next] {
            if (job->_succeeded)
                (*job.*next)();
            else
                job->fail();
        };
        if (_where == Where::background) return tasks().add(Queue::packing, step, goOn);
        // Here the steps nest within each other's calls, so start returns after `_done` has been
        // called.
        step();
        goOn();
    }

    void beginPage() {
        if (_packed.size() < _pages.size()) return run(&Job::compose, &Job::savePage);
        if (!_cfg.isReadMeanwhile) return run(&Job::renameDrafts, &Job::finish);
        // Renaming right here blocks the engine thread for its duration, so that thread can't read
        // a half-replaced set.
        if (renameDrafts())
            finish();
        else
            fail();
    }

    void savePage() { run(&Job::writeDrafts, &Job::beginPage); }

    // Taking the callback out of the job lets its captures go as soon as it returns, not when the
    // last lambda drops the job.
    void finish() { std::exchange(_done, {})(std::move(_packed)); }

    void fail() {
        // `_packed` also has the page whose writing failed, as compose adds it before writeDrafts
        // runs. Drafts may be missing, hence the check.
        for (const PackedPage& page : _packed)
            for (const std::string& path : {page.imagePath, page.plistPath})
                if (files().exists(draftOf(path))) files().removeFile(draftOf(path));
        discard(std::move(_packed));
        std::exchange(_done, {})({});
    }

    // --- On the worker ---

    bool layOutPages() {
        const auto sprites = collectSprites(_cfg);
        if (!sprites) return false;
        _pages = layOut(*sprites, _cfg);
        for (Page& page : _pages) roundUpForScaling(page, _cfg.scale);
        // layOut gives no pages both for no sprites and for one that fits nowhere; the log tells
        // these apart by the sprites. Too many pages are reported as frames that don't fit.
        if (_pages.size() > _cfg.maxPages || _pages.empty()) {
            log("Atlases: %s has %s", _cfg.outputName.c_str(),
                sprites->empty() ? "no frames" : "frames that don't fit");
            return false;
        }
        if (_cfg.layoutOnly)
            for (const Page& page : _pages) _packed.push_back({.pixels = {page.width, page.height, {}}});
        return true;
    }

    bool compose() {
        // The pages finished so far give the index of this one, so `_packed` may grow by just one
        // entry for each page.
        const size_t number = _packed.size();
        auto pixels = composePage(_pages[number], _cfg);
        if (!pixels) return false;
        const std::string base =
            _cfg.outputDir + _cfg.outputName + (_pages.size() > 1 ? "-" + std::to_string(number) : "");
        const std::string imagePath = base + (_cfg.useWebp ? ".webp" : ".png");
        const Dict sheet = describePage(_pages[number], paths::fileOf(imagePath), _cfg);
        _packed.push_back({base + ".plist", imagePath, sheet, std::move(*pixels)});
        return true;
    }

    bool writeDrafts() {
        PackedPage& page = _packed.back();
        auto& [width, height, bytes] = page.pixels;
        const Bytes picture =
            _cfg.useWebp ? images::encodeWebp(bytes, width, height) : images::encodePng(bytes, width, height, true);
        // Comes after the encoding, because the files keep plain colours, as the sheet's
        // `premultiplyAlpha` says. It changes the page's own bytes, which go to the callback.
        images::premultiply(bytes);
        files().createFolder(paths::folderOf(page.imagePath));
        return !picture.empty() && files().replaceFile(draftOf(page.imagePath), picture) &&
               files().replaceFile(draftOf(page.plistPath), plist::write(page.plistData));
    }

    // --- On either ---

    // All or none: a picture without its sheet would hide the one that it was made of.
    bool renameDrafts() {
        std::vector<std::string> renamed;
        for (const PackedPage& page : _packed) {
            for (const std::string& path : {page.imagePath, page.plistPath}) {
                if (!files().rename(draftOf(path), path)) {
                    // Takes back what was already renamed; the drafts that are left are deleted by
                    // fail.
                    for (const std::string& other : renamed) files().removeFile(other);
                    return false;
                }
                renamed.push_back(path);
            }
        }
        return true;
    }

    PackCfg _cfg;
    Where _where;
    Packed _done;
    std::vector<Page> _pages;
    std::vector<PackedPage> _packed;
    bool _succeeded = true;
};

}   // namespace

void packImages(PackCfg cfg, Packed done) {
    std::make_shared<Job>(std::move(cfg), Job::Where::background, std::move(done))->start();
}

std::vector<PackedPage> packImagesNow(PackCfg cfg) {
    std::vector<PackedPage> packed;
    const auto take = [&packed](std::vector<PackedPage> pages) { packed = std::move(pages); };
    // `take` may write to the local variable, since start doesn't return before the callback has
    // run.
    std::make_shared<Job>(std::move(cfg), Job::Where::here, take)->start();
    return packed;
}

void discard(std::vector<PackedPage> pages) {
    // The pages are moved into the task, so their pixels are freed where it runs and not by the
    // caller.
    tasks().add(Queue::packing, [pages = std::move(pages)]() mutable { pages.clear(); });
}

void removeUnusedTexturesDely() {
    constexpr float kDelay = 0.1f;
    scheduler().once(&scheduler(), "removeUnusedTexturesDely", kDelay, [](float) { textures().removeUnused(); });
}

}   // namespace pkr
