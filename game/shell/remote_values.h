// The remote configuration, as the offers and their free items read it. The simulator has none, and reads the sample in the
// packs.
#pragma once
#include "base/record.h"

#include <string>
#include <vector>

class RemoteValues {
public:
    RemoteValues();
    std::optional<std::string> text(const std::string& key) const;
    Record record(const std::string& key) const; // null when absent or no JSON

private:
    Record sample;
};

// The keys that an index {max, ignore, misc} stands for: prefix1 to prefixMAX, then those of misc, but none that it ignores.
std::vector<std::string> listedKeys(const Record& index, const std::string& prefix);

// The offers that there are. Their index may also be the plain list of them.
std::vector<std::string> offerIds(const Record& index);

// The entries of a list as texts; an entry that is none is empty. Nothing for what is no list.
std::vector<std::string> textsOf(const Record& list);
