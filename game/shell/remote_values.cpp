#include "game/shell/remote_values.h"

#include "base/files.h"
#include "engine/engine.h"
#include "game/shell/config.h"
#include "game/shell/firebase.h"

#include <algorithm>

RemoteValues::RemoteValues() {
    if (!config.isSimulator()) return;
    const auto file = readFile(engine().files->packs / "data" / "remote_config.json");
    sample = readRecord(file.value_or("")).value_or(Record::object());
    sample["linkt"] = engine().settings.storage + "/popup--translation/";
}

std::optional<std::string> RemoteValues::text(const std::string& key) const {
    if (sample.is_null()) return config.classes.firebase->getFetchedData(key);
    const Record& value = field(sample, key);
    if (value.is_null()) return {};
    return value.is_string() ? asText(value) : writeRecord(value);
}

Record RemoteValues::record(const std::string& key) const { return readRecord(text(key).value_or("")).value_or(Record()); }

std::vector<std::string> listedKeys(const Record& index, const std::string& prefix) {
    constexpr int most = 1000; // a slip of the editor's finger must not stop the game
    if (field(index, "max").is_null()) return {};
    const auto ignore = textsOf(field(index, "ignore"));
    const auto wanted = [&](const std::string& name) { return std::ranges::find(ignore, name) == ignore.end(); };
    std::vector<std::string> keys;
    for (int number = 1; number <= std::min(whole(index, "max"), most); ++number)
        if (wanted(std::to_string(number))) keys.push_back(prefix + std::to_string(number));
    for (const auto& name : textsOf(field(index, "misc")))
        if (wanted(name)) keys.push_back(name);
    return keys;
}

std::vector<std::string> offerIds(const Record& index) { return index.is_array() ? textsOf(index) : listedKeys(index, "ids"); }

std::vector<std::string> textsOf(const Record& list) {
    std::vector<std::string> texts;
    if (list.is_array())
        for (const Record& entry : list) texts.push_back(asText(entry));
    return texts;
}
