// Two gifts that look alike: what a new player starts with, and the thanks for signing in.
#pragma once
#include "base/record.h"
#include "base/task.h"
#include "engine/display.h"
#include "game/state/gain.h"

Task welcomeBonusPopup(Ref<Group> host, Gain start); // shows what the account has had from its beginning

bool isLoginBonusDue();
Task loginBonusPopup(Ref<Group> host); // if it is due; what the server refuses stays due
// After an entry, which says whether the bonus is due: the name may have been given on another device. Asks again when the answer
// was lost; the server pays once.
void settleLoginBonus(const Record& due);
