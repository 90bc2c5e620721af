// Two gifts that look alike: what a new player starts with, and the thanks for signing in.
#pragma once
#include "engine/display.h"
#include "engine/task.h"
#include "game/state/gain.h"

Task welcomeBonusPopup(Ref<Group> host, Gain start); // shows what the account has had from its beginning

bool isLoginBonusDue();
Task loginBonusPopup(Ref<Group> host); // if it is due; what the server refuses stays due
void settleLoginBonus();               // after an entry: asks again when the answer was lost. The server pays once
