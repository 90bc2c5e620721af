// How long players wait for the game: real seconds from the start of its process, measured with a process of its own.
#pragma once

struct StartTime {
    double picture = 0; // until the loading picture was drawn
    double lobby = 0;   // until the lobby was drawn
    double bar = 0;     // of that, the time in which the bar fills after everything has been answered
};
StartTime measureStart();

int runMeasuredStart(); // what that process does
