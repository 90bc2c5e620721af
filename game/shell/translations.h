// Every text is written in the code in English and shown in the player's language.
//
// The table is data/texts/*.tsv: a row a text, a column a language; "\n" stands for a line break. A text without an entry
// is shown as the code wrote it, and reported as missing if it has words.
#pragma once
#include <array>
#include <filesystem>
#include <map>
#include <string>
#include <string_view>

class Translations {
public:
    struct Language {
        std::string_view code, name; // the name as the language picker shows it
        float sizeFactor;            // of every text in this language
    };
    static constexpr std::array<Language, 11> languages{{
        {"en", "English", 1},
        {"de", "Deutsch", 0.8f},
        {"ja", "日本語", 0.8f},
        {"fr", "Français", 0.75f},
        {"it", "Italiano", 0.8f},
        {"es_latin", "Español (Latinoamérica)", 0.7f},
        {"pt", "Português do Brasil", 0.8f},
        {"ru", "Русский", 0.9f},
        {"es", "Español (España)", 0.7f},
        {"th", "ไทย", 1},
        {"ko", "한국어", 0.9f},
    }};

    explicit Translations(const std::filesystem::path& textsFolder);

    std::string find(std::string_view text) const;        // also a text that the table knows in another case
    std::string findConfirm(std::string_view text) const; // the exact text only
    std::string getLanguageNames(std::string_view code) const;
    static bool validateLang(std::string_view code);
    void setCurrentLang(std::string_view code); // the player's choice, kept on the device
    std::string getCurrentLang() const;         // the choice, else the device's language
    static std::string getSystemUILang(std::string_view locale);
    static std::string getSystemLang(std::string_view locale);

    const std::string& newLang() const { return current; } // the language that new texts get
    void setNewLang(std::string_view code) { current = code; }
    float sizeFactor() const;

private:
    using Row = std::array<std::string, languages.size()>; // by language; empty: not translated
    void read(const std::filesystem::path& file);
    const std::string* text(const Row& row) const;
    bool isTranslation(std::string_view words) const;
    std::map<std::string, Row, std::less<>> table, lowerCase;
    std::string current = "en";
};

// For a text that is written into one that shows already, or put together from several: new texts are translated by themselves.
std::string translated(std::string_view english);
// "{game}" stands for the game's name, "{GAME}" for the same in capitals. Translated texts have it filled in already.
std::string withGameName(std::string_view text);

std::string capitals(std::string text); // of a to z; other letters stay
