// The phone's own services, each behind a small interface. Without a phone, stand-ins answer: real enough to play with,
// and tests can choose what they say. The game never asks which one it talks to.
#pragma once
#include "engine/phone/ads.h"
#include "engine/phone/analytics.h"
#include "engine/phone/links.h"
#include "engine/phone/notifications.h"
#include "engine/phone/remote_config.h"
#include "engine/phone/sharing.h"
#include "engine/phone/sign_in.h"
#include "engine/phone/store.h"
#include "engine/phone/web.h"

#include <memory>

class Phone {
public:
    Phone();
    ~Phone();
    std::unique_ptr<Analytics> analytics;
    std::unique_ptr<RemoteConfig> remoteConfig;
    std::unique_ptr<Notifications> notifications;
    std::unique_ptr<Links> links;
    std::unique_ptr<Store> store;
    std::unique_ptr<Ads> ads;
    std::unique_ptr<SignIn> signIn;
    std::unique_ptr<Sharing> sharing;
    std::unique_ptr<Web> web;
};
