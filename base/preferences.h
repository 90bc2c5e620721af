// What the game keeps on the device: values by key. They come back as they were saved; an absent key differs from 0, "" and
// false. A write is seen by the next read and after a crash. The file belongs to its owner alone.
#pragma once
#include "base/record.h"

#include <filesystem>
#include <memory>
#include <unordered_map>

class Preferences {
public:
    explicit Preferences(const std::filesystem::path& file); // a file full of noise is put aside and begun anew
    ~Preferences();

    const Record& get(std::string_view key) const; // null when absent; from memory
    bool has(std::string_view key) const { return !get(key).is_null(); }
    void set(std::string_view key, Record value); // null removes the key
    void save(const Record& values);              // all keys of a record, in one go
    std::vector<std::string> keys() const;
    bool areKept() const; // no: the disk is full or closed, and the end of the game will forget them

    // The second store, of values that belong together under a group's name.
    const Record& get(std::string_view group, std::string_view key) const;
    void save(std::string_view group, const Record& values);
    const Record& group(std::string_view group) const; // all of them; null when there are none

    // What an account hangs on lies a second time in a file of its own: that one is written when it changes, and brings it back
    // when the other was damaged or couldn't be written. Whoever keeps such a value says so at each start.
    void keepTwice(std::string_view key);
    void keepGroupTwice(std::string_view group);

private:
    struct Hash : std::hash<std::string_view> {
        using is_transparent = void; // found without making a string
    };
    using Values = std::unordered_map<std::string, Record, Hash, std::equal_to<>>; // screens read all the time

    void change(std::string_view key, Record value);
    struct Database;
    std::unique_ptr<Database> database;
    Values values;
};
