#pragma once
#include <cctype>
#include <string>
#include <string_view>

#include "headless/Widgets.h"

// What a player calls the things on a screen.
namespace layer::headless {

inline bool isControl(const Widget& widget) { return widget.press || widget.toggle; }
inline bool isVisible(const Widget& widget) { return widget.active && widget.alpha > 0; }

inline bool isLetter(char c) { return c < 0 || std::isalpha(static_cast<unsigned char>(c)); }
inline bool isDigit(char c) { return c >= '0' && c <= '9'; }
inline bool isSentence(std::string_view text) {
  return text.ends_with('.') || text.ends_with('?') || text.ends_with('!');
}
std::string lower(std::string_view text);

// A text without the tags that only colour it; one in line shows items by their names.
std::string plain(std::string_view text, bool inLine);
std::string plainEntries(std::string_view text, bool inLine);  // lines that are no sentences, with commas
std::string itemName(int64_t itemId);                          // "<Herbs>"
std::string itemIn(const Widget& cell);  // "Healing potion x8"; nothing: it shows no item
bool hasControl(const Widget& cell);     // which stands for the item

// What is written on a widget, or on the texts below it; without tags also the items there.
std::string writtenText(const Widget& widget, bool tags);

bool isNumber(std::string_view name);  // of a row

// A node's name as words: "Btn_AddTime" is "Add time". Nothing: it says only what kind of widget that is.
std::string inWords(std::string_view name);

// A screen's title, or else its name as words: "GuildBasePanel" is "Guild".
std::string screenWords(const Widget& screen);
std::string screenWords(std::string_view name);                  // of one without a title
void nameScreen(std::string_view name, std::string_view words);  // if it has none: as what led there

std::string firstWords(const Widget& widget);  // the first text or item that says more than a number
// What a button is called that has no text, but for one that tells more of what it stands on.
std::string ownWords(const Widget& control);

// What is written on a button, or else what it does or stands on.
std::string caption(const Widget& control);
// What the thing is called on which a button without words stands: "Coins" for the picture beside their count.
struct RowName {
  std::string text = {};
  const Widget* of = nullptr;  // nothing: the button has words of its own
};
RowName rowName(const Widget& control);

// What a picture tells by being there, "Claimed *"; nothing when it is mere scenery.
std::string markText(const Widget& picture);
std::string outcome(const Widget& background);  // of the fight that a screen tells about
constexpr std::string_view star = "\u2605";     // several stand in a row

}  // namespace layer::headless
