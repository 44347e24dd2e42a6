#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "headless/Widgets.h"

// The screens as text, as a player sees them, and what a player can do to them.
//
//   ShopPanel
//     Title "Shop"  [Close]
//     Goods  [Buy]  Num "3"  [x] "Twice"  Bar 30%
//
// [Buy] is a button, (Buy) one that can't be pressed now, [x] a toggle that is on, (!) a red dot, or a box
// that glows because it waits to be opened. "Claimed *" is a picture that a screen has switched on, and that
// says no more than this. <Healing potion x8> is the cell of an item, and "..." follows a text that is still
// being typed. Things without words are called after their node or their row (Captions.h).
namespace layer::headless {

std::string show();                        // all screens that show, the foremost last
std::string plain(std::string_view text);  // as the player reads it, without tags

// These find a widget by its path, by the end of its path, or by what is written on it. Hidden ones count as
// missing. If there is none, they throw and tell what there is. press() also takes toggles. A picture or text
// without a handler passes the press on to what it stands on.
void press(std::string_view screen, std::string_view name);
void type(std::string_view screen, std::string_view name, std::string_view text);
void slide(std::string_view screen, std::string_view name, double value);
void choose(std::string_view screen, std::string_view name, std::string_view option);
std::string read(std::string_view screen, std::string_view name);
bool sees(std::string_view screen, std::string_view name);
// The text of that node in each row of a list; "" in rows where it doesn't show.
std::vector<std::string> columnTexts(std::string_view screen, std::string_view list, std::string_view name);
std::vector<std::string> pressablePaths(std::string_view screen);  // paths of all that can be pressed now
struct ControlPlace {
  std::string screen, path;
};
ControlPlace placeOf(Node part);

// These look for a widget on all screens at once. Exact names go first, from the foremost screen down, then
// parts of names, whatever their capitals. If only something on a covered screen fits, they throw
// ControlCovered.
struct ControlMissing : std::invalid_argument {
  using invalid_argument::invalid_argument;
};
enum class ControlUse { press, type, slide, choose };
struct NamedControl {
  Node node;
  std::string name = {}, row = {};  // `row` is the text beside it, if several have that name
  bool isGuess = false;             // the typed words fit so little that another thing may be meant
};
struct ControlCovered : std::invalid_argument {  // another screen lies over it; the back key may close that
  ControlCovered(const std::string& why, std::string_view screen, std::vector<NamedControl> controls)
      : invalid_argument(why), screen(screen), controls(std::move(controls)) {}
  std::string screen;  // the covered one
  std::vector<NamedControl> controls;
};
// The controls that the name may mean, at least one. If there is none, it throws and tells what there is. An
// empty name means all that aren't covered.
std::vector<NamedControl> meantControls(std::string_view name, ControlUse use);
void press(Node button);
void tapAgain(Node button);                    // at once, before anybody could read what it means now
bool type(Node field, std::string_view text);  // false: not all of the text fits there
void slide(Node slider, double value);
void choose(Node list, std::string_view option);

// For "did you mean": the candidates that are spelt most like the word, or all if they are few.
std::string closest(std::string_view word, std::vector<std::string> candidates);

}  // namespace layer::headless
