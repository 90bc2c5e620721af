// What the server has added to the account by itself. These windows only tell of it, once, if there is any.
#pragma once
#include "base/task.h"
#include "engine/display.h"

Task createRefundTab(Ref<Group> host); // the tokens of rounds that broke off
bool tellOfFreeGame();                 // whose round of eight cards went with the line plays the next one for free

enum class Referral { inviter, invitee };
Task createReferReward(Ref<Group> host, Referral who);
