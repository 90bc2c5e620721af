// A line that falls silent between the choice of cards and the end of their round.
#pragma once

constexpr int longestRoomSilence = 15; // seconds without a word of the room: then the line is lost
