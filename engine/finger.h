// Tells what comes of a touch from what comes by itself.
#pragma once

int fingerLifts(); // so far: what has changed in the same frame is the player's doing
