/*
 * Splits the server's one text into the members behind the getters, while picture names, pieces
 * and unclaimed puzzles are lists in the preferences. The list getters hand out references, to a
 * shared constant when no usable list is kept. New picture names also delete the files of those
 * they replace.
 */
#include "game/state/puzzles.h"

#include "base/files.h"

#include <sstream>

void Puzzles::setPuzzleStringCal(const Record& text) {
    if (!text.is_string()) return;
    state = text;
    std::vector<Record> parts;
    // getline would drop an empty last part, and the added comma keeps it. So "3,7," gives three
    // parts and both numbers count, while "3,7" gives two and only puzzle 3 is taken, as the 7 may
    // be cut short.
    std::istringstream stream(state + ",");
    for (std::string part; std::getline(stream, part, ',');) parts.emplace_back(part);
    // The last part counts only when the text is whole.
    if (parts.size() > 1) setUnlockedPuzzle(parts[0]);
    if (parts.size() > 2) setUnlockedPiecesCount(parts[1]);
    if (parts.size() > 3) {
        setPuzzleProgress(parts[2]);
        setNotClaimedReward(parts[3]);
        setPuzzleNotClaimed(idsFrom(Record(Record::array_t(parts.begin() + 4, parts.end()))));
    }
}

const Record& Puzzles::filled(std::string_view key) const {
    static const Record none;
    const Record& list = preferences.get(key);
    return list.is_array() && !list.empty() ? list : none;
}

void Puzzles::setPuzzleImageName(const Record& names) {
    if (!names.is_array() || names.empty()) return;
    const Record& old = getPuzzleImageName();
    // Names are compared place by place: {a, b} followed by {a, c} deletes b. The old list is a
    // reference into the preferences, so the new one is saved last.
    for (size_t i = 0; i < old.size(); ++i) {
        const std::string& name = heldText(old[i]);
        if ((i >= names.size() || old[i] != names[i]) && Files::plainName(name)) removeFile(temporary / name);
    }
    preferences.set("puzzleImgName", names);
}

const Record& Puzzles::getUnLockedPuzzlePieces() const {
    static const Record none = Record::array();
    const Record& pieces = preferences.get("puzzlePieces");
    return pieces.is_array() ? pieces : none;
}

void Puzzles::setPuzzleNotClaimed(const Record& idOrList) {
    if (idOrList.is_array()) return preferences.set("puzzleNotClaimed", idOrList);
    const auto id = wholeFrom(idOrList);
    if (!id) return;
    // An empty list comes as null, in which nothing is found and which push_back turns into a
    // list.
    Record list = getPuzzleNotClaimed();
    if (std::find(list.begin(), list.end(), *id) == list.end()) list.push_back(*id);
    preferences.set("puzzleNotClaimed", list);
}
