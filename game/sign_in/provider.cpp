/*
 * Adds the push token to a sign-in record under the caller's field name.
 */
#include "game/sign_in/provider.h"

#include "game/shell/config.h"

void addPushToken(Record& signInRecord, std::string_view field) {
    if (!config.token.empty()) signInRecord[std::string(field)] = config.token;
}
