#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "headless/Widgets.h"

// What a player sees of the screens and does to them.
//
//   ShopPanel
//     Title "Shop"  [Close]
//     Goods  [Buy]  Num "3"  [x] "Twice"  Bar 30%
//
// [Buy] is a button, (Buy) one that can't be pressed now, [x] a toggle that is on, (!) a red dot, and
// "Claimed *" a mark: something that a screen switched on and that says nothing else. The cell of an item is
// called by what it shows, <Healing potion x8>, and "..." follows a text that is still being typed. What has no
// words is called as its node or its row is (Captions.h).
namespace layer::headless {

std::string show();                        // all screens that show, the topmost last
std::string plain(std::string_view text);  // as the player reads it: without its tags

// A widget is named by its path, by the end of its path, or by what is written on it. Hidden ones count as
// not there. What isn't there throws and says what is.
void press(std::string_view screen, std::string_view name);  // toggles too; of a part, what it stands on
void type(std::string_view screen, std::string_view name, std::string_view text);
void slide(std::string_view screen, std::string_view name, double value);
void choose(std::string_view screen, std::string_view name, std::string_view option);
std::string read(std::string_view screen, std::string_view name);
bool sees(std::string_view screen, std::string_view name);
// What that node reads in each row of a list, "" where it doesn't show.
std::vector<std::string> columnTexts(std::string_view screen, std::string_view list, std::string_view name);
std::vector<std::string> pressablePaths(std::string_view screen);  // paths of all that can be pressed now
struct ControlPlace {
  std::string screen, path;
};
ControlPlace placeOf(Node part);

// The same where somebody looks at all screens at once. What fits exactly comes first, from the topmost screen
// down; else any part of a name does, in any case. What no screen lies over goes before the rest.
struct ControlMissing : std::invalid_argument {
  using invalid_argument::invalid_argument;
};
enum class ControlUse { press, type, slide, choose };
struct NamedControl {
  Node node;
  std::string name = {}, row = {};  // what it is called; what stands beside it, if several are called so
  bool isGuess = false;             // a letter or two hardly say so much
};
struct ControlCovered : std::invalid_argument {  // by another screen, which the back key may close
  ControlCovered(const std::string& why, std::string_view screen, std::vector<NamedControl> spots)
      : invalid_argument(why), screen(screen), spots(std::move(spots)) {}
  std::string screen;  // the one below
  std::vector<NamedControl> spots;
};
// Never none: it throws and says what there is. Without a name it is all that isn't covered.
std::vector<NamedControl> meantControls(std::string_view name, ControlUse use);
void press(Node button);
void tapAgain(Node button);  // by a finger that is quicker than the eye: nobody has read what it means by now
bool type(Node field, std::string_view text);  // false when not all of it fits there
void slide(Node slider, double value);
void choose(Node list, std::string_view option);

// The candidates that are spelt most like a word, for "did you mean"; all when they are few.
std::string closest(std::string_view word, std::vector<std::string> candidates);

}  // namespace layer::headless
