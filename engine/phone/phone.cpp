#include "engine/phone/local.h"

Phone::Phone()
    : analytics(std::make_unique<LocalAnalytics>()), remoteConfig(std::make_unique<LocalRemoteConfig>()),
      notifications(std::make_unique<LocalNotifications>()), links(std::make_unique<LocalLinks>()) {}

Phone::~Phone() = default;
