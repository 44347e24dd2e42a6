#pragma once
#include <initializer_list>
#include <string>
#include <string_view>

#include "core/str.h"

namespace layer::ScriptCallHost {

// Texts by key; {0}, {1} and so on are the places of the arguments. Where the files of data/texts have "\n" the
// line ends.
std::string GetStringByName(std::string_view key);  // "" when there is none
std::string Format(std::string_view text, std::initializer_list<Piece> arguments);
std::string FormatByName(
    std::string_view key,
    std::initializer_list<Piece> arguments);  // the key when there is none
template <class... A>
std::string GetStringWithParams(std::string_view text, const A&... arguments) {
  return Format(text, {Piece(arguments)...});
}
template <class... A>
std::string phrase(std::string_view key, const A&... arguments) {
  return FormatByName(key, {Piece(arguments)...});
}

std::string GetRandomString();  // any of them; the layer doesn't call it

std::string BlockKeywords(std::string_view text);  // with stars for words that nobody may write

std::string GetNumberString(int64_t number);           // as amounts are shown
std::string GetPercent(int64_t value, int64_t whole);  // "12.34%", rounded down
std::string FromatTimeStrForBattleUIScene(int64_t seconds);

}  // namespace layer::ScriptCallHost
