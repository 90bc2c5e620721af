// The two files on the storage that steer every start without a new build: the key file, with switches and tuning values,
// and the file of building costs. What neither says keeps its built-in value.
#pragma once
#include "base/record.h"
#include "base/task.h"

// Nothing when it can't be fetched. That isn't an empty file: a network that first wants a sign-in of its own, say, answers with
// its own page.
Later<std::optional<Record>> fetchKeyFile();
Later<std::optional<Record>> fetchCityBuildingFile();

enum class StartGate { open, maintenance, mandatoryUpdate, optionalUpdate };

StartGate takeKeyFile(const Record& keyFile); // under maintenance its tuning values don't count
void takeCityBuildingFile(const Record& file);

// The event that runs, when the key file names it in full.
struct RunningEvent {
    std::string id, name;
};
std::optional<RunningEvent> eventOf(const Record& keyFile);
void takeEvent(const Record& keyFile); // while the game runs, another one may have begun, or the last one ended
