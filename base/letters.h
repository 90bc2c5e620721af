// Letters of a UTF-8 text.
#pragma once
#include <string_view>

// Takes the first letter off the text. Broken bytes give U+FFFD, one at a time.
inline char32_t takeLetter(std::string_view& text) {
    const auto first = static_cast<unsigned char>(text.front());
    const size_t length = first < 0x80 ? 1 : first < 0xc2 ? 0 : first < 0xe0 ? 2 : first < 0xf0 ? 3 : first < 0xf5 ? 4 : 0;
    char32_t letter = length == 1 ? first : first & (0x7f >> length);
    bool whole = length > 0 && length <= text.size();
    for (size_t i = 1; whole && i < length; ++i) {
        const auto next = static_cast<unsigned char>(text[i]);
        whole = (next & 0xc0) == 0x80;
        letter = letter << 6 | (next & 0x3f);
    }
    text.remove_prefix(whole ? length : 1);
    return whole ? letter : U'\ufffd';
}

inline size_t countLetters(std::string_view text) {
    size_t count = 0;
    for (; !text.empty(); ++count) takeLetter(text);
    return count;
}

// Pieces of a sentence stand apart by a blank, but for those that begin with such a sign, or with a blank of their own.
inline bool closesUp(std::string_view words) {
    return !words.empty() && std::string_view(".,!?:;) ").find(words.front()) != std::string_view::npos;
}
