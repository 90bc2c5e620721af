// settings.json in the project's folder, or the file that PELLORY_SETTINGS names. Missing keys have these defaults.
#pragma once
#include "base/record.h"

#include <filesystem>
#include <stdexcept>

struct Settings {
    std::string name = "Pellory";   // of the game, wherever a player reads it
    std::string host = "127.0.0.1"; // the game server
    int port = 7700;
    bool secure = false;                           // a secure connection with the server's certificate checked
    std::string storage = "http://127.0.0.1:7780"; // base address of the remote files
    std::string probeHost = "127.0.0.1";           // answers when there is a network; default: the game server's host
    int probePort = 7780;                          // default with a secure connection: the game server's port
    std::string platform = "Android";              // or "ios"
    std::filesystem::path home;                    // values kept on the device; default: ~/.local/share/pellory
    std::filesystem::path packs;                   // pictures, sounds and fonts; default: packs/ beside the program
    bool window = true;                            // false: draws off screen
    bool fullScreen = false;                       // how the window opens
    std::string language;                          // a locale such as pt_BR; empty: the machine's
    std::string support = "support@pellory.example";
    double pace = 1;              // how many times faster the local server counts down and calls balls
    std::optional<bool> testMode; // the server takes the sign-ins and receipts of the stand-ins; unset: as it is started
    bool debug = false;
    Record other = Record::object(); // what a feature reads for itself, such as "device" or "inviter"
    std::filesystem::path file;      // from which these were read; empty: there was none

    static Settings load(); // throws BrokenSettings
    static Settings parse(std::string_view json);
};

struct BrokenSettings : std::runtime_error {
    using runtime_error::runtime_error;
};
