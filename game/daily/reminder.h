// When the game goes to the background, the phone is asked to remind the player of the daily reward.
#pragma once

void remindOfDailyBonus();
