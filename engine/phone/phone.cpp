#include "engine/phone/local.h"

Phone::Phone()
    : analytics(std::make_unique<LocalAnalytics>()), remoteConfig(std::make_unique<LocalRemoteConfig>()),
      notifications(std::make_unique<LocalNotifications>()), links(std::make_unique<LocalLinks>()),
      store(std::make_unique<LocalStore>()), ads(std::make_unique<LocalAds>()), signIn(std::make_unique<LocalSignIn>()),
      sharing(std::make_unique<LocalSharing>()), web(std::make_unique<LocalWeb>()) {}

Phone::~Phone() = default;
