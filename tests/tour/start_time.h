// How long players wait for the game: real seconds from the start of its process, measured with a process of its own.
#pragma once

struct StartTime {
    double picture = 0, lobby = 0; // until the loading picture and the lobby were drawn
};
StartTime measureStart();

int runMeasuredStart(); // what that process does
