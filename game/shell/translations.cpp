#include "game/shell/translations.h"

#include "base/files.h"
#include "base/preferences.h"
#include "engine/device.h"
#include "engine/engine.h"
#include "game/shell/config.h"

#include <algorithm>

namespace {
std::string lower(std::string_view text) {
    std::string result(text);
    for (char& c : result)
        if (c >= 'A' && c <= 'Z') c = static_cast<char>(c - 'A' + 'a');
    return result;
}

std::vector<std::string> cells(std::string_view line) {
    std::vector<std::string> result{""};
    for (size_t i = 0; i < line.size(); ++i) {
        if (line[i] == '\t') result.emplace_back();
        else if (line[i] == '\\' && i + 1 < line.size() && line[i + 1] == 'n') result.back() += '\n', ++i;
        else result.back() += line[i];
    }
    return result;
}

size_t indexOf(std::string_view code) {
    const auto& all = Translations::languages;
    return static_cast<size_t>(std::find_if(all.begin(), all.end(), [&](auto& language) { return language.code == code; }) -
                               all.begin());
}

// "x3", "2X" and "$0.99" have none.
bool hasWords(std::string_view text) {
    return std::ranges::adjacent_find(
               text, [](unsigned char a, unsigned char b) { return std::isalpha(a) && std::isalpha(b); }) != text.end();
}
} // namespace

Translations::Translations(const std::filesystem::path& textsFolder) {
    for (const auto& name : listFolder(textsFolder))
        if (name.ends_with(".tsv")) read(textsFolder / name);
    for (const auto& [key, row] : table) lowerCase.emplace(lower(key), row);
    current = getSystemLang(engine().device->locale);
}

void Translations::read(const std::filesystem::path& file) {
    const auto content = readFile(file);
    if (!content) return log("Texts not readable: {}", file.string());
    std::vector<size_t> columns; // of each cell, its language; the first cell is the key
    std::string_view rest = *content;
    while (!rest.empty()) {
        const auto end = std::min(rest.find('\n'), rest.size());
        const auto row = cells(rest.substr(0, end));
        rest.remove_prefix(std::min(end + 1, rest.size()));
        if (columns.empty()) {
            for (const auto& code : row) columns.push_back(indexOf(code));
            continue;
        }
        if (row[0].empty()) continue;
        auto& texts = table[row[0]];
        for (size_t i = 1; i < std::min(row.size(), columns.size()); ++i)
            if (columns[i] < languages.size()) texts[columns[i]] = withGameName(row[i]);
    }
}

const std::string* Translations::text(const Row& row) const {
    const auto language = indexOf(current);
    return language < languages.size() && !row[language].empty() ? &row[language] : nullptr;
}

std::string Translations::find(std::string_view key) const {
    if (auto entry = table.find(key); entry != table.end())
        if (auto found = text(entry->second)) return *found;
    if (auto entry = lowerCase.find(lower(key)); entry != lowerCase.end())
        if (auto found = text(entry->second)) return *found;
    if (hasWords(key) && !isTranslation(key)) reportMissing("text", key);
    return withGameName(key);
}

bool Translations::isTranslation(std::string_view words) const {
    return std::ranges::any_of(table, [&](const auto& entry) {
        const auto* own = text(entry.second);
        return own && *own == words;
    });
}

std::string Translations::findConfirm(std::string_view key) const {
    if (auto entry = table.find(key); entry != table.end())
        if (auto found = text(entry->second)) return *found;
    return withGameName(key);
}

std::string Translations::getLanguageNames(std::string_view code) const {
    return validateLang(code) ? std::string(languages[indexOf(code)].name) : "";
}

bool Translations::validateLang(std::string_view code) { return indexOf(code) < languages.size(); }

void Translations::setCurrentLang(std::string_view code) {
    if (!validateLang(code)) return;
    engine().preferences->set("curLang", std::string(code));
    current = code;
}

std::string Translations::getCurrentLang() const {
    const auto saved = asText(engine().preferences->get("curLang"));
    return saved.empty() ? getSystemLang(engine().device->locale) : saved;
}

std::string Translations::getSystemUILang(std::string_view locale) {
    static const std::map<std::string, std::string, std::less<>> special{
        {"es_ES", "es"}, {"es_419", "es_latin"}, {"es", "es_latin"}, {"pt_BR", "pt"}, {"pt_PT", "en"}, {"pt", "en"}};
    if (locale.empty()) return "en";
    if (auto entry = special.find(locale); entry != special.end()) return entry->second;
    const auto underscore = locale.find('_');
    const auto language = locale.substr(0, underscore == std::string_view::npos ? 2 : underscore);
    if (auto entry = special.find(language); entry != special.end()) return entry->second;
    return std::string(language);
}

std::string Translations::getSystemLang(std::string_view locale) {
    const auto code = getSystemUILang(locale);
    return validateLang(code) ? code : "en";
}

float Translations::sizeFactor() const {
    const auto language = indexOf(current);
    return language < languages.size() ? languages[language].sizeFactor : 1;
}

std::string capitals(std::string text) {
    for (char& c : text)
        if (c >= 'a' && c <= 'z') c = static_cast<char>(c - 'a' + 'A');
    return text;
}

std::string withGameName(std::string_view text) {
    if (text.find('{') == std::string_view::npos) return std::string(text);
    std::string result(text);
    const std::string name = engine().settings.name, inCapitals = capitals(name);
    for (const auto& [mark, words] : {std::pair<std::string_view, std::string_view>{"{game}", name}, {"{GAME}", inCapitals}})
        for (size_t at = 0; (at = result.find(mark, at)) != std::string::npos; at += words.size())
            result.replace(at, mark.size(), words);
    return result;
}

std::string translated(std::string_view english) { return config.classes.translations->find(english); }
