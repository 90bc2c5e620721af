/*
 * Gathers what support needs to know about the device and the player as plain text, and passes
 * finished mails to the phone's sharing service. Opening a mail adds nothing to its body, so a
 * caller that wants the report puts it in.
 */
#include "game/kit/support_mail.h"

#include "engine/device.h"
#include "engine/engine.h"
#include "engine/phone.h"
#include "game/state/player.h"

#include <ctime>

static std::string utcNow() {
    const auto seconds = static_cast<std::time_t>(engine().clock.utc());
    std::tm parts{};
    gmtime_r(&seconds, &parts);
    char text[64];
    // The length comes from strftime, which answers 0 when the text doesn't fit: the result is
    // then empty.
    return {text, std::strftime(text, sizeof text, "%c", &parts)};
}

std::string supportReport() {
    const auto& device = *engine().device;
    const auto& uid = player().getLocalID();
    // A player without an ID yet is reported as 0.
    return "Platform Name : " + device.platform + "\nPlatform Version : " + device.version + "\nUTC Time : " + utcNow() +
           "\nPlayer ID : " + (uid.empty() ? "0" : uid) + "\nArchitecture : " + device.architecture +
           "\nApp Store : " + device.targetStore + "\nmaxTextureSize : " + std::to_string(device.largestTexture) +
           "\nName : " + device.appName + "\nVersion : " + device.appVersion + "\nDevice model : " + device.model +
           "\nModel Name : " + device.name + "\nLanguage : EN\nBuild : " + device.buildId + "\n";
}

void openSupportMail(const std::string& subject, const std::string& body) {
    engine().phone->sharing->mail(engine().settings.support, subject, body);
}
