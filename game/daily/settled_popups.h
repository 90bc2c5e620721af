// What the server has added to the account by itself. These windows only tell of it, once, if there is any.
#pragma once
#include "engine/display.h"
#include "engine/task.h"

Task createRefundTab(Ref<Group> host); // the tokens of rounds that broke off

enum class Referral { inviter, invitee };
Task createReferReward(Ref<Group> host, Referral who);
