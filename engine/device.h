// What kind of phone the game runs on. Settings and tests can change every fact.
#pragma once
#include <string>

class Preferences;
struct Settings;

class Device {
public:
    Device(const Settings& settings, Preferences& preferences);
    std::string platform;       // "Android" or "ios"
    std::string version = "13"; // of the phone's system
    std::string model = "Pixel 7";
    std::string name = "Phone";
    std::string architecture = "arm64-v8a";
    std::string targetStore = "google";
    std::string appName;
    std::string appVersion = "1.0";
    std::string buildId = "1177";
    std::string locale; // such as en_US, or empty
    std::string id;     // random, made once and kept; never empty
    int largestTexture = 4096;
    bool simulator = false;
    bool notch = false;
    bool ios() const { return platform == "ios"; }
};
