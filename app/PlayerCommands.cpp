#include <algorithm>
#include <iostream>

#include "app/CommandArguments.h"
#include "app/CommandOutput.h"
#include "app/Commands.h"
#include "core/lookUp.h"
#include "core/str.h"
#include "headless/Captions.h"
#include "headless/GameStates.h"
#include "headless/NameMatch.h"
#include "headless/Overlap.h"
#include "headless/PlayerView.h"
#include "headless/Screens.h"
#include "headless/ScreensForPlayers.h"
#include "headless/Widgets.h"
#include "host/Texts.h"
#include "schema/GuideManager.h"
#include "schema/TaskManager.h"
#include "schema/UIJumpManager.h"
#include "screens/tabs.h"
#include "shared/items/PushItemManager/PushItemManager.h"

namespace layer {

// The commands that press, type, slide and choose, and how they find the control that is named.

using namespace commandOutput;
using namespace commandArguments;

namespace {

bool hasDigit(std::string_view text) {
  return std::ranges::any_of(text, [](unsigned char c) { return std::isdigit(c); });
}

int64_t countControlsNamed(const headless::Widget& part, std::string_view caption) {
  int64_t all = headless::isControl(part) && headless::caption(part) == caption;
  for (const headless::Widget* child : part.children)
    if (headless::isVisible(*child)) all += countControlsNamed(*child, caption);
  return all;
}

bool saysChosen(const headless::Widget* picture) {
  return headless::isVisible(*picture) && (picture->name == "Chosen" || picture->name == "Selected");
}

// Choosing a row again does nothing. So whoever names the chosen row means the box in it that has the same
// name.
Node boxOfChosen(const headless::NamedControl& control) {
  const headless::Widget& row = headless::widget(control.node);
  if (row.toggle || std::ranges::none_of(row.children, saysChosen)) return {};
  const auto box = std::ranges::find_if(row.children, [&](const headless::Widget* part) {
    return part->toggle && !part->toggle->group && headless::isVisible(*part) &&
           headless::caption(*part) == control.name;
  });
  return box == row.children.end() ? Node() : (*box)->node;
}

// Whether the words point to something beside the button, as in "Look at them".
bool pointsElsewhere(std::string_view words) {
  constexpr std::string_view pointers[] = {"there", "them", "it"};
  return std::ranges::find(pointers, words.substr(words.rfind(' ') + 1)) != std::end(pointers);
}

// If this button leads to a task: the name of the place where that is done, which may be empty. Nothing for
// other buttons.
std::optional<std::string> placeOfTask(const headless::Widget& pressed) {
  if (!pressed.parent || headless::caption(pressed) != ScriptCallHost::phrase("TaskPanel_Go")) return {};
  const std::string name = headless::firstWords(*pressed.parent);
  const auto task =
      lookUp(TaskData.rows(), name, [](const TaskRow& row) { return ScriptCallHost::phrase(row.task_name); });
  if (!task) return {};
  return OpenactionData.Get(JumpData.Get(task->JumpId).orEmpty().OpenAction).orEmpty().Name;
}

// What to call the screen that this button opens, if it has no title. For an entry of a list it is the thing
// beside it. Empty for a button such as "Go there", which may stand beside each thing.
std::string nameOfNextScreen(const headless::Widget& pressed, bool isEntry) {
  const headless::Widget* row = isEntry ? pressed.parent : nullptr;
  if (pointsElsewhere(headless::caption(pressed))) return {};
  if (const auto place = placeOfTask(pressed)) return *place;
  if (!isEntry && countControlsNamed(headless::screenOf(pressed), headless::caption(pressed)) > 1) return {};
  std::string words = row && row->parent ? headless::firstWords(*row) : "";
  if (words.empty() || hasDigit(words)) words = headless::firstWords(pressed);
  if (words.empty()) words = headless::caption(pressed);
  if (isEntry && headless::writtenText(pressed, false).empty())
    words = headless::ownWords(pressed);  // as in the chat
  if (headless::isNumber(words) && pressed.parent)
    words = headless::firstWords(*pressed.parent);  // it opens a pad for that number
  words.resize(std::min(words.find(": takes "), words.size()));
  size_t end = 0;  // "Healing potion x8" leads to the potion
  for (size_t next; end < words.size(); end = next) {
    next = std::min(words.find(' ', end + 1), words.size());
    if (hasDigit(words.substr(end, next - end))) break;
  }
  words.resize(end);
  if (words.ends_with(':')) words.resize(std::min(words.rfind(','), end - 1));  // "Lost, points: 5"
  return words;
}

// Whether these are the same entry in two menus, as for what is on now: both lead to the same.
bool areOneEntry(std::span<const headless::NamedControl> controls) {
  std::set<std::string_view> menus;
  for (const headless::NamedControl& control : controls) {
    const std::string& screen = headless::screenOf(headless::widget(control.node)).name;
    if (!isMenu(screen) || control.name != controls[0].name || !menus.insert(screen).second) return false;
  }
  return true;
}

}  // namespace

// A number that is no control's name is typed on the keys of a pad.
std::string_view Commands::pressAllButLast(std::string_view digits) {
  const auto isKey = [](std::string_view number) {
    try {
      return std::ranges::all_of(
          headless::meantControls(number, headless::ControlUse::press),
          [&](const auto& control) { return control.name == number; });
    } catch (const std::invalid_argument&) {
      return false;
    }
  };
  if (isKey(digits) || !std::ranges::all_of(digits, [&](char digit) { return isKey({&digit, 1}); }))
    return digits;
  for (; digits.size() > 1; digits.remove_prefix(1)) {
    headless::press(headless::meantControls(digits.substr(0, 1), headless::ControlUse::press)[0].node);
    settle();
  }
  return digits;
}

// The item that a notice below offers for use. Throws, and names it, if the player looks at another one: they
// may mean that.
static std::string offeredThing(const headless::ControlCovered& offer) {
  const std::string thing = headless::firstWords(*headless::widget(offer.controls[0].node).parent);
  const std::string shown = headless::show();
  const auto top = headless::topmost(shown);
  const std::string chosen = headless::nameOf(top).ends_with("Tips") ? headless::heading(top) : thing;
  if (chosen != thing)
    throw std::invalid_argument(
        str("\"", offer.controls[0].name, "\" is for ", thing, ", not for ", chosen, ": go back first"));
  return thing;
}

// By hand, screens that cover the control are closed first, unless one asks something. An item that is
// offered for use can be used without that: the player reads its name wherever they are.
std::vector<headless::NamedControl> Commands::uncoverControls(
    std::string_view name, headless::ControlUse use) {
  constexpr int most = 5;
  const std::string place = headless::placeName();
  const int64_t map = headless::scene().mapId;
  for (int closed = 0;; ++closed) try {
      auto controls = headless::meantControls(name, use);
      if (closed && controls.size() > 1) tellChanges();  // before they are asked which one
      return controls;
    } catch (const std::invalid_argument& why) {
      const auto covered = dynamic_cast<const headless::ControlCovered*>(&why);
      const bool isFree = isByHand() && !isAsking();
      if (isFree && covered && covered->screen == PushItemManager::PushItemPanel.name) {
        const std::string thing = offeredThing(*covered);
        out_ << "(" << thing << ")\n";
        return covered->controls;
      }
      if (isFree && covered && closed < most && headless::pressBack()) {
        settle();
        continue;
      }
      const std::string_view message = why.what();
      if (isByHand() && dynamic_cast<const headless::ControlMissing*>(&why) && hidesMenu())
        throw headless::ControlMissing(
            str(name, " isn't here", message.substr(std::min(message.find(';'), message.size())),
                "; back leads to the menu"));
      if (closed) tellChanges();
      if (map != headless::scene().mapId)  // the last "back" has led out of the map
        throw std::invalid_argument(str("You have left ", place, "."));
      if (closed && isAsking()) throw std::invalid_argument("(First answer that.)");
      throw;
    }
}

// A press may have opened a screen below others, where nobody would see it: those are closed.
void Commands::uncoverNews() {
  constexpr int most = 5;
  std::set<std::string_view> before;
  const std::string screens(watch_.screens());
  for (const auto screen : headless::screensIn(screens)) before.insert(headless::nameOf(screen));
  const auto isNews = [&](const headless::OpenScreen& screen) {
    return screen.shown && !before.contains(screen.name) && !headless::standsBesideMap(screen.name) &&
           headless::takesPresses(screen.scene);
  };
  const auto open = headless::openScreens();
  const auto news = std::find_if(open.rbegin(), open.rend(), isNews);  // the topmost one is meant
  if (news == open.rend()) return;
  for (int closed = 0; closed < most && before.contains(headless::screenAbove(news->scene)); ++closed) {
    if (isAsking() || !headless::pressBack()) return;
    settle();
  }
}

// Whether a box was ticked by a part of its name: the player is told which one, as they might not see it.
// "yes" is all of "Yes (0)".
static bool isTickedByPart(const headless::NamedControl& control, std::string_view name) {
  const headless::Widget& box = headless::widget(control.node);
  if (!box.toggle || box.toggle->group || name.ends_with(box.name)) return false;
  const std::string called = headless::lower(control.name), word = headless::lower(name);
  return !called.starts_with(word) || std::ranges::any_of(called.substr(word.size()), headless::isLetter);
}

headless::NamedControl Commands::find(std::string_view name, headless::ControlUse use) {
  if (chosen_) return *std::exchange(chosen_, {});
  const auto controls = uncoverControls(name, use);
  const auto readsAsFirst = [&](const headless::NamedControl& control) {
    return control.name == controls[0].name && control.row == controls[0].row;
  };
  if (controls.size() == 1 || (isByHand() && (std::ranges::all_of(controls, readsAsFirst) ||
                                              areOneEntry(controls)))) {  // nobody could choose
    if (controls[0].isGuess || (isByHand() && isTickedByPart(controls[0], name)))
      out_ << "(" << controls[0].name << ")\n";
    return controls[0];
  }
  constexpr size_t most = 20, longest = 60;
  const bool canBe =
      use != headless::ControlUse::press || std::ranges::any_of(controls, [](const auto& control) {
        return headless::widget(control.node).pressable;
      });
  std::string all = canBe ? "Which one? Type its number." : "None of these can be pressed now:";
  int number = 0;
  for (const auto& control : std::span(controls).first(std::min(controls.size(), most))) {
    if (canBe) choices_.push_back(control);
    all += str("\n  ", canBe ? str(++number) : "-", "  ", control.name);
    if (!control.row.empty())
      all +=
          str(" (",
              control.row.size() > longest ? control.row.substr(0, control.row.rfind(' ', longest)) + " ..."
                                           : control.row,
              ')');
  }
  if (controls.size() > most) all += str("\nand ", controls.size() - most, " more");
  throw std::invalid_argument(all);
}

void Commands::press(std::string_view name) {
  headless::NamedControl button = find(name, headless::ControlUse::press);
  if (isByHand())
    if (const Node box = boxOfChosen(button)) button.node = box;
  if (!tellsCode() && !playing_.empty() && !isHushed()) out_ << "\n> press " << button.name << "\n";
  const headless::Widget& pressed = headless::widget(button.node);
  const headless::Widget* screen = &pressed;
  for (typesInto_ = false; screen->parent; screen = screen->parent) typesInto_ |= bool(screen->beside);
  isOn_ = pressed.toggle ? pressed.toggle->on : std::ranges::any_of(pressed.children, saysChosen);
  const bool isEntry = pressed.toggle || isMenu(screen->name);
  const bool isItem = screen->name == "PushItemPanel";  // which may be used anywhere
  const bool answers = isAsking();
  nameForNextScreen_ = isItem || answers ? "" : nameOfNextScreen(pressed, isEntry);  // "OK" names no place
  // A press may open another page in the same window.
  const bool isPage = bool(tabs::hostOf(UIScene(screen->node.key())));
  const bool leadsOn = isEntry || isPage || !placeOfTask(pressed).value_or("").empty();
  pressedScreen_ = leadsOn ? "" : screen->name;
  const bool isWindow = !isMenu(screen->name) && !answers;
  pressedScreenTitle_ = isWindow ? headless::heading(headless::screenIn(watch_.screens(), screen->name)) : "";
  screensAtPress_.clear();
  for (const auto& open : headless::openScreens())
    if (open.shown) screensAtPress_.push_back(open.name);
  if (beforePress && playing_.size() == 1) beforePress(button);
  headless::press(button.node);
  if (isByHand() && isMenu(screen->name)) unfold(button.node, screen->name);
}

// If the press has folded up a part of the menu, the player wants to see that part: the button is pressed
// again.
void Commands::unfold(Node button, std::string_view menu) {
  const std::string shown = headless::show(), before(headless::screenIn(watch_.screens(), menu));
  const std::string_view now = headless::screenIn(shown, menu);
  const std::string gone = headless::newLines(before, now);
  if (now.empty() || isEmpty(gone) || !isEmpty(headless::newLines(now, before))) return;
  headless::press(button);
  heading_.clear();
  unfolded_ = asTold(gone, before) + "\n";
}

// A number goes key by key into the pad that shows, in place of what stands there.
static bool typeOnPad(std::string_view number) {
  const auto press = [](std::string_view key) {
    const auto keys = headless::meantControls(key, headless::ControlUse::press);
    if (keys.size() != 1 || keys[0].name != key) return false;
    headless::press(keys[0].node);
    return true;
  };
  return headless::isNumber(number) && press("C") &&
         std::ranges::all_of(number, [&](const char& digit) { return press({&digit, 1}); });
}

// Where there is only one field, the player needn't say its name, or spell it right.
void Commands::type(std::string_view textIntoField) {
  bool fits = true;
  try {
    const auto [text, field] = cutInTwo(textIntoField, " into ");
    fits = headless::type(find(field, headless::ControlUse::type).node, text);
  } catch (const std::invalid_argument&) {
    if (!isByHand() || !choices_.empty()) throw;
    if (typeOnPad(textIntoField)) return;
    const auto fields = headless::meantControls("", headless::ControlUse::type);
    if (fields.size() != 1) throw;
    fits = headless::type(
        fields[0].node,
        textIntoField.substr(0, std::min(textIntoField.rfind(" into "), textIntoField.size())));
  }
  if (!fits && isByHand()) out_ << "Not all of it fits there.\n";
}

void Commands::slide(std::string_view sliderToNumber) {
  auto [slider, value] = cutInTwo(sliderToNumber, " to ");
  const bool isPercent = value.ends_with('%');
  const double to = number(isPercent ? value.substr(0, value.size() - 1) : value);
  headless::slide(find(slider, headless::ControlUse::slide).node, isPercent ? to / 100 : to);
}

void Commands::choose(std::string_view optionFromList) {
  auto [option, list] = cutInTwo(optionFromList, " from ");
  headless::choose(find(list, headless::ControlUse::choose).node, option);
}

}  // namespace layer
