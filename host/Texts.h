#pragma once
#include <initializer_list>
#include <string>
#include <string_view>

#include "core/str.h"

namespace layer::ScriptCallHost {

// Texts by key. {0}, {1} and so on are places for the arguments. A "\n" in the files of data/texts becomes a
// new line.
std::string GetStringByName(std::string_view key);  // "" if there is no such key
std::string Format(std::string_view text, std::initializer_list<Piece> arguments);
// If there is no such key, the key itself is the text.
std::string FormatByName(std::string_view key, std::initializer_list<Piece> arguments);
template <class... A>
std::string GetStringWithParams(std::string_view text, const A&... arguments) {
  return Format(text, {Piece(arguments)...});
}
template <class... A>
std::string phrase(std::string_view key, const A&... arguments) {
  return FormatByName(key, {Piece(arguments)...});
}

std::string GetRandomString();  // any text; the layer doesn't call it

std::string BlockKeywords(std::string_view text);  // with stars in place of forbidden words

std::string GetNumberString(int64_t number);           // as players read amounts
std::string GetPercent(int64_t value, int64_t whole);  // "12.34%", rounded down
std::string FromatTimeStrForBattleUIScene(int64_t seconds);

}  // namespace layer::ScriptCallHost
