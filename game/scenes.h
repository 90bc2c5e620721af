// The game's full scenes. They are made when somebody goes there, by name.
#pragma once

void addScenes();
