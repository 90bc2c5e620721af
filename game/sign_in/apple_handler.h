// Signing in with Apple, on iPhones only: by the phone itself from its thirteenth system on, on a web page before.
#pragma once
#include "game/sign_in/provider.h"

class AppleHandler : public SignInProvider {
public:
    Async<SignInRecord> login() override;

private:
    Async<SignInRecord> appleLoginOlderVerIOS();
};
