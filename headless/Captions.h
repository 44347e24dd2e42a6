#pragma once
#include <cctype>
#include <string>
#include <string_view>

#include "headless/Widgets.h"

// Names for the things on a screen, as a player would call them.
namespace layer::headless {

inline bool isControl(const Widget& widget) { return widget.press || widget.toggle; }
inline bool isVisible(const Widget& widget) { return widget.active && widget.alpha > 0; }

inline bool isLetter(char c) { return c < 0 || std::isalpha(static_cast<unsigned char>(c)); }
inline bool isDigit(char c) { return c >= '0' && c <= '9'; }
inline bool isSentence(std::string_view text) {
  return text.ends_with('.') || text.ends_with('?') || text.ends_with('!');
}
std::string lower(std::string_view text);

// A text without its tags. If it is `inLine`, the tags of items become their names.
std::string plain(std::string_view text, bool inLine);
// The same, with commas between lines that are entries of a list, not sentences.
std::string plainEntries(std::string_view text, bool inLine);
std::string itemName(int64_t itemId);    // "<Herbs>"
std::string itemIn(const Widget& cell);  // the item that a cell shows, "Healing potion x8"; "": none
bool hasControl(const Widget& cell);     // a button stands in the cell: that has the item's name then

// The text of a widget, or else what is written on its parts, with the items there. Buttons, input fields and
// rows of lists are left out. With `tags` only texts, as they are set, also those of rows.
std::string writtenText(const Widget& widget, bool tags);

bool isNumber(std::string_view name);  // only digits, as the names of rows

// A node's name as words: "Btn_AddTime" is "Add time". "" if it only says what kind of widget it is.
std::string inWords(std::string_view name);

// A screen's title; without one, the words that its name has for players.
std::string screenWords(const Widget& screen);
std::string screenWords(std::string_view name);  // the latter; "" if there are none
// Gives a screen without a title the name of the button that led there.
void nameScreen(std::string_view name, std::string_view words);

std::string firstWords(const Widget& widget);  // the first text or item that is more than a number
// The name of a button without a text, from its own name in the code.
std::string ownWords(const Widget& control);

// The text beside a picture that opens a choice: it tells what is chosen. Null for all other buttons.
const Widget* labelBeside(const Widget& control);
// What a player calls a button: what is written on it, otherwise what it does, otherwise what it stands on.
std::string caption(const Widget& control);
// The name of the thing on which a button without words stands: "Coins" for the picture beside their count.
struct RowName {
  std::string text = {};
  const Widget* of = nullptr;  // that thing; nullptr: the button has words of its own, or none at all
};
RowName rowName(const Widget& control);

// What a picture says by showing at all, "Claimed *"; "" if it is only decoration.
std::string markText(const Widget& picture);
bool waitsToBeOpened(const Widget& box);  // an engine lets it glow
// "Victory *" or "Defeat *", if the background of a result shows that.
std::string outcome(const Widget& background);
constexpr std::string_view star = "\u2605";  // for a picture of a star; several stand in a row

}  // namespace layer::headless
