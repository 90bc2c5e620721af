// The game's own offers, each a picture with an action. Their records come with the remote configuration; their pictures are
// fetched in the player's language and kept on the device. One offer shows at a time, above everything.
#pragma once
#include "base/task.h"
#include "game/shell/config.h"

#include <map>
#include <string>
#include <vector>

struct OfferRecord {
    std::string key; // what the action is about: a product, or a tab of the shop
    std::string design;
    std::string link;   // of the picture
    std::string action; // see InappMessageHandler
};

class CustomAds {
public:
    void load(); // the remote values have come
    std::optional<OfferRecord> getInfo(const std::string& id) const;
    bool suits(const std::string& id) const; // the player has use for it today

    // Told when the offer has gone, or at once when it can't be shown. True: the player has bought it.
    Later<bool> show(const std::string& id, const std::string& placement = "");
    // A plainer screen for a picture that was put on the device by hand, as ID.png.
    void showScreen(const std::string& design);

    bool isLoaded() const { return _loaded; } // the pictures have been asked for once

private:
    using Names = std::vector<std::string>; // of files
    struct Missing {
        std::string name, link;
        Names older; // serve until it has come
    };
    void updateFiles(const Names& stored);
    void removeIdsFiles(const Names& stored) const;
    Task download(std::vector<Missing> pictures, int run);
    Task present(Async<bool> screen, Later<bool> closed);

    std::map<std::string, OfferRecord> idsInfo;
    std::map<std::string, std::string> _files; // by id
    bool _loaded = false, showing = false;
    int _downloadId = 0;
    Scope scope;
};

inline CustomAds& customAds() { return *config.classes.customAd; }
