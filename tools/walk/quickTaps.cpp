/*
 * Sends a second tap or back key 0.2 s after the first and tells a finding if it sends something
 * that the player can't have meant. What is known before the first tap, or what a slow player
 * would send, serves as the measure. tapTwice and goBackTwice press in the very game they are
 * given, so it has moved on when they return, whereas tapBoth does all its pressing in copies.
 */
#include "tools/walk/quickTaps.h"

#include "core/textAndNumbers.h"
#include "headless/Frame.h"
#include "headless/Networker.h"
#include "headless/ObservedChanges.h"
#include "headless/Overlap.h"
#include "headless/PlayerView.h"
#include "headless/Screens.h"
#include "host/Screens.h"
#include "shared/screens/SharedScreens.h"
#include "tools/walk/Copy.h"
#include "tools/walk/spending.h"

namespace layer::walk {
namespace {

namespace net = headless::net;

constexpr double secondsApart = 0.2;

void passAnswered(Commands& game, double seconds) {
  constexpr double aFrame = 0.05;
  // Exchanges before each frame, so that answers can arrive while the time passes; 0.2 s takes
  // about four frames.
  for (const double end = headless::elapsed() + seconds; headless::elapsed() < end;
       headless::runFrame(aFrame))
    game.exchange();
}

void tapAgain(const Button& button) {
  // Finds the control anew by its path, as the first tap may have changed the screen.
  headless::tapAgain(headless::find(ScriptCallHost::OnlyFindActiveUIScene(button.screen), button.path));
}

// What a second tap on the same place hits: the same button or, if it has gone, those that have appeared
// beside it, and what it stood on.
std::vector<Button> buttonsUnder(const Button& pressed, const std::set<Button>& before) {
  const auto now = buttons();
  if (now.contains(pressed)) return {pressed};
  std::vector<Button> all;
  // For "Row/Buy" this is "Row/": a new "Row/Sell" counts, "Row/Sell/Icon" doesn't, and "Row"
  // itself counts even if it was there before. Without a slash, npos + 1 gives 0, and the prefix
  // is empty.
  const std::string beside = pressed.path.substr(0, pressed.path.rfind('/') + 1);
  for (const Button& other : now) {
    const bool stoodOn = pressed.path.starts_with(other.path + "/");
    const bool isBeside =
        other.path.starts_with(beside) && other.path.find('/', beside.size()) == other.path.npos;
    if (other.screen == pressed.screen && (stoodOn || (isBeside && !before.contains(other))))
      all.push_back(other);
  }
  return all;
}

// The lines that only one of two texts has.
std::string difference(std::string_view one, std::string_view other) {
  const std::string gone = headless::newLines(one, other), come = headless::newLines(other, one);
  return str(gone, " -> ", come);
}

}  // namespace

void tapTwice(Commands& game, const Button& button) {
  const std::string before = textOf(button.screen);
  // Has to be taken before the press, or buttonsUnder couldn't tell which buttons are new.
  const auto known = buttons();
  headless::press(button.screen, button.path);
  passAnswered(game, secondsApart);
  const std::string now = textOf(button.screen);
  // Without a change in the text, the second tap agrees to nothing that the player hasn't read.
  if (now != before)
    for (const Button& next : buttonsUnder(button, known))
      inCopy([&] {
        // Drops what the first tap has spent, so that only the second one counts.
        takeSpending();
        tapAgain(next);
        if (const auto names = takeSpending(); !names.empty())
          tellFinding(
              "quick", withoutRowNumbers(next.name()),
              str(wayHere, ": sends ", joined(names), " for ", difference(before, now)));
      });
  game.run("wait 0");
}

void tapBoth(Commands& game, const Button& one, const Button& other) {
  // Presses both buttons in a copy and returns the names of what was spent. The quick copy is
  // offline, so no answer can come between the taps; the slow one gets 4 s with answers.
  const auto goesOut = [&](bool isQuick) {
    const std::string names = askCopy([&] {
                                if (isQuick) net::goOffline();
                                takeSpending();
                                headless::press(one.screen, one.path);
                                if (isQuick) pass(secondsApart);
                                else passAnswered(game, 4);  // no button rests longer after a press
                                std::string all = joined(takeSpending());
                                // The first press may have removed the other button; then only its
                                // own requests count.
                                if (buttons().contains(other)) {
                                  tapAgain(other);
                                  all += " " + joined(takeSpending());
                                }
                                if (!isQuick) game.run("wait 0");
                                return all;
                              }).value_or("");
    std::multiset<std::string> all;
    // If the first press spends nothing, the text starts with a space, and splitting it gives an
    // empty name.
    for (auto name : split(std::string_view(names), " "))
      if (!name.empty()) all.emplace(name);
    return all;
  };
  auto more = goesOut(true);
  if (more.empty()) return;
  // Takes away one entry for each request of the slow copy: two of a kind in the quick one against
  // one here leave one. Erasing by name would remove both.
  for (const auto& name : goesOut(false))
    if (const auto same = more.find(name); same != more.end()) more.erase(same);
  if (!more.empty())
    tellFinding(
        "both", str(withoutRowNumbers(one.name()), " and ", withoutRowNumbers(other.path)),
        str(wayHere, ": also sends ", joined({more.begin(), more.end()})));
}

void goBackTwice(Commands& game, const std::string& screen) {
  CommonNotice::showHelpText("?");
  game.run("wait 1");
  // The test needs a window over the screen, so that the first back key has something to close.
  if (headless::screenAbove(headless::findScreen(screen)).empty()) return;
  headless::pressBack();
  passAnswered(game, secondsApart);
  // From here on only the second back key counts.
  net::sentRecords().clear();
  headless::pressBackAgain();
  pass(aFrame);
  std::set<std::string> names;
  for (const auto& request : std::exchange(net::sentRecords(), {}))
    if (const auto name = findRecord(request.id)->name(); !isQuestion(name)) names.emplace(name);
  if (!names.empty()) tellFinding("leaves", str(screen, ' ', joined(names)));
  game.run("wait 0");
}

}  // namespace layer::walk
