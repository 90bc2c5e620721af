// The phone is asked to remind the player of the daily reward.
#pragma once

void remindOfDailyBonus();       // when the game goes to the background
void remindAtThisTimeTomorrow(); // after the day's last free spin
