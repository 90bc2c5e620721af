/*
 * Keeps a record for each offer of the remote configuration and a picture for it on the device,
 * and shows the two together on request. load reads the records, takes the pictures that are
 * stored, and starts a download of those missing in the player's language. Until a first download
 * has run to its end, _loaded is false and no screen opens. A downloaded picture's file name joins
 * id, language and picture by underscores, which is how a later load knows what it has. present
 * holds the showing flag while a screen is up.
 */
#include "game/offers/custom_ads.h"

#include "base/files.h"
#include "base/http.h"
#include "engine/engine.h"
#include "game/offers/offer_screen.h"
#include "game/shell/remote_values.h"
#include "game/shell/translations.h"
#include "game/store/in_app_shopping_manager.h"
#include "game/store/worthwhile.h"

#include <algorithm>

namespace {
const std::filesystem::path& folder() { return engine().files->documents; }
// The underscore keeps ids1 apart from ids12, whose files also start with ids1.
bool belongsTo(const std::string& file, const std::string& id) { return file.starts_with(id + "_"); }
// Without a slash rfind gives npos, and npos + 1 is 0, so the whole text is taken as the name.
std::string fileOf(const std::string& link) { return link.substr(link.rfind('/') + 1); }

// Storages, and networks that want a sign-in, answer with a page and call it a success.
bool isPicture(const std::filesystem::path& file) {
    const auto content = readFile(file).value_or("");
    // The first bytes of a PNG and of a JPEG. A file that can't be read counts as empty, and so as
    // no picture.
    return content.starts_with("\x89PNG") || content.starts_with("\xFF\xD8");
}
} // namespace

void CustomAds::load() {
    const RemoteValues remote;
    const Record index = remote.record("ids");
    // Without a list the former records and pictures stay in use.
    if (!index.is_structured()) return;
    const auto& language = config.classes.translations->newLang();
    const auto base = remote.text("linkt").value_or("") + language + "/";
    idsInfo.clear();
    for (const auto& id : offerIds(index)) {
        auto parts = textsOf(remote.record(id));
        // A record with fewer than four texts gets empty ones, so that the indexes below hold.
        parts.resize(4);
        // Both end up in the name of a file on the device. If either isn't plain, the offer is
        // left out altogether.
        if (Files::plainName(id) && Files::plainName(fileOf(parts[2])))
            idsInfo[id] = {.key = parts[0], .design = parts[1], .link = base + parts[2], .action = parts[3]};
    }

    const Names stored = listFolder(folder());
    updateFiles(stored);
    removeIdsFiles(stored);
    std::vector<Missing> missing;
    for (const auto& entry : idsInfo) {
        const auto& id = entry.first;
        Missing picture{.name = fmt::format("{}_{}_{}", id, language, fileOf(entry.second.link)), .link = entry.second.link};
        if (std::ranges::find(stored, picture.name) != stored.end()) continue;
        std::ranges::copy_if(stored, std::back_inserter(picture.older), [&](auto& file) { return belongsTo(file, id); });
        missing.push_back(std::move(picture));
    }
    // Started even with nothing missing, since download is what sets _loaded. The new number makes
    // a run still under way stop after its present file.
    scope.start(download(std::move(missing), ++_downloadId));
}

std::optional<OfferRecord> CustomAds::getInfo(const std::string& id) const {
    const auto found = idsInfo.find(id);
    return found == idsInfo.end() ? std::nullopt : std::optional(found->second);
}

// An id without a record isn't refused here; show does that.
bool CustomAds::suits(const std::string& id) const {
    const auto offer = getInfo(id);
    return !offer || isWanted(offer->key);
}

// ---- the pictures

// One in another language is better than none.
void CustomAds::updateFiles(const Names& stored) {
    for (const auto& entry : idsInfo) {
        const auto file = std::ranges::find_if(
            stored, [&](const std::string& name) { return belongsTo(name, entry.first) && name.find("png", 1) != name.npos; });
        if (file != stored.end()) _files[entry.first] = *file;
    }
}

// Of offers that are no more.
void CustomAds::removeIdsFiles(const Names& stored) const {
    for (const auto& file : stored)
        if (file.starts_with("ids") && std::ranges::none_of(idsInfo, [&](auto& entry) { return belongsTo(file, entry.first); }))
            removeFile(folder() / file);
}

// One at a time; what fails is tried again at the next load, which also takes over from this run.
Task CustomAds::download(std::vector<Missing> pictures, int run) {
    for (const auto& picture : pictures) {
        if (co_await engine().http->download(picture.link, folder(), picture.name, {.silence = 15s, .bytes = 8 << 20})) {
            // A good picture makes the older ones needless. A false one goes itself, and the older
            // ones stay.
            const Names needless = isPicture(folder() / picture.name) ? picture.older : Names{picture.name};
            for (const auto& file : needless) removeFile(folder() / file);
        }
        // Asked after the file has been dealt with, so that a run which gives way leaves no
        // unchecked download behind.
        if (run != _downloadId) co_return;
    }
    // Also when some have failed: show looks for the offer's own picture in any case.
    _loaded = true;
    updateFiles(listFolder(folder()));
}

// ---- the screen

Later<bool> CustomAds::show(const std::string& id, const std::string& placement) {
    const auto offer = getInfo(id);
    if (!_loaded || showing || !offer || !_files.contains(id) || !shopping().sells(offer->key)) return atOnce(false);
    const auto file = _files[id];
    const Picture picture = loadPicture(folder() / file);
    if (!picture) {
        removeFile(folder() / file); // broken: the next load fetches it anew
        return atOnce(false);
    }
    Later<bool> closed;
    scope.start(present(OfferScreen::show(picture, {.id = id, .record = *offer, .file = file, .placement = placement}), closed));
    return closed;
}

void CustomAds::showScreen(const std::string& design) {
    // If several offers share a design, the first by id counts.
    const auto found = std::ranges::find_if(idsInfo, [&](auto& entry) { return entry.second.design == design; });
    if (config.isSimulator() || !_loaded || showing || found == idsInfo.end()) return;
    if (const Picture picture = loadPicture(folder() / (found->first + ".png")))
        scope.start(present(OfferScreen::showPlain(picture, found->second), {}));
}

Task CustomAds::present(Async<bool> screen, Later<bool> closed) {
    showing = true;
    const bool bought = co_await std::move(screen);
    // Freed before closed is told, so that whoever waits for it can show the next offer at once.
    showing = false;
    closed.set(bought);
}
