// From the end of every play, presses each button that can be pressed, in a copy of the game, and goes on
// from what that opens. It fails on what no player should meet:
//
//   crash     the game ends
//   endless   the game never stops working
//   error     a line of that level in the log
//   text      a text that isn't there and shows its key
//   stuck     a screen that the player can't leave, neither by the back key nor by any of its buttons
//   keyless   a screen on which the device's back key has no use
//   twice     a request that goes out once more when its button is pressed again ahead of the answer, here or
//             anywhere in a play
//   quick     a second tap on the same place, 0.2 s later, spends something that nobody has read yet
//   both      two buttons of a screen, tapped 0.2 s apart, spend more than if they are pressed in turn
//   leaves    two back keys, 0.2 s apart, close a window and end or leave more than the screen below it
//   lost      a red dot of the main menu that leads to a screen without one
//   hidden    a screen with a red dot behind a button of the main menu without one
//   under     a screen that opens beneath one that was there before
//   mute      an item that can't be tapped, and stands on nothing that can
//   end       a screen that leads out of a fight's map is gone, or looks otherwise, after a lost connection
//   dead      a button that does nothing in any play: nothing is sent, shown or said
//   unseen    a screen that the game has and no walk reaches
//
// It also tries the situations of tools/walk/situations.h, which have findings of their own.
//
//   walk [PLAY...]    without names all of them
//
// app/plays/known.tsv lists findings that are right as they are, with the reason, and those that are still to
// be mended.

#include <fstream>
#include <iostream>
#include <map>
#include <set>
#include <sstream>

#include "app/Commands.h"
#include "app/PlayFile.h"
#include "core/seed.h"
#include "core/str.h"
#include "core/textAndNumbers.h"
#include "headless/Frame.h"
#include "headless/Log.h"
#include "headless/Networker.h"
#include "headless/Overlap.h"
#include "headless/PlayerView.h"
#include "headless/Screens.h"
#include "host/GameSceneManager.h"
#include "screens/PanelScript.h"
#include "tools/walk/Copy.h"
#include "tools/walk/buttonsAndScreens.h"
#include "tools/walk/fightEnds.h"
#include "tools/walk/questions.h"
#include "tools/walk/quickTaps.h"
#include "tools/walk/situations.h"

using namespace layer;

namespace {

using headless::ObservedChanges;
using namespace walk;

bool hasDot(const headless::Widget& widget) {
  return widget.visible() && (widget.redPoint || std::ranges::any_of(widget.children, [](const auto* child) {
                                return hasDot(*child);
                              }));
}
void findMuteControls(const headless::Widget& widget, const std::string& path) {
  if (!widget.active || widget.press || widget.toggle || !widget.pressable) return;
  const Node picture = widget.name == "UIItem" ? headless::find(widget.node, "Image1") : Node();
  if (picture && !headless::widget(picture).press && headless::widget(picture).pressable)
    tellFinding("mute", path);
  for (const auto* child : widget.children) findMuteControls(*child, str(path, '/', child->name));
}

// Whether a text without translation is a key. Names of players and whole sentences aren't.
bool isKey(std::string_view text) {
  auto inKeys = [](char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_'; };
  return std::ranges::all_of(text, inKeys) && text.find_first_of("_0123456789") != text.npos;
}

// Presses a button twice, before anybody could answer.
void pressTwice(const Function<void()>& press) {
  headless::net::goOffline();
  headless::net::sentRecords().clear();
  press();
  headless::runFrame(0.125);
  const auto first = std::exchange(headless::net::sentRecords(), {});
  try {
    press();
  } catch (const std::exception&) {  // the button can't be pressed any more
  }
  for (const auto& again : headless::net::sentRecords())
    for (const auto& earlier : first)
      if (earlier.id == again.id) tellFinding("twice", std::string(findRecord(earlier.id)->name()));
}

class Walk {
 public:
  explicit Walk(Commands& game) : game_(game) {}

  // Presses all buttons that weren't there before, and goes on from each.
  void goOn(const std::set<Button>& known, const std::set<std::string>& before) {
    findPlace();
    std::string top;
    for (const auto& screen : headless::openScreens()) {
      if (screen.shown) findMuteControls(headless::widget(screen.scene), screen.name);
      if (!screen.shown || before.contains(screen.name) || headless::standsBesideMap(screen.name)) continue;
      top = screen.name;
    }
    if (const auto& all = headless::screensSeen(); std::exchange(seen_, all.size()) != all.size())
      for (const auto& module : all) tellFinding("seen", module);
    if (!top.empty() && !isFound("left", top)) leave(top);
    if (!top.empty() && !isFound("keyed", top)) goBack(top);
    if (const std::string here = str(top, ' ', GameSceneManager::mapId());
        !top.empty() && !isFound("uncovered", here)) {
      tellFinding("uncovered", here);
      inCopy([&] { goBackTwice(game_, top); });
    }
    const auto here = buttons();
    std::set<Button> all = known;  // buttons that are pressed from here, or were from an earlier place
    all.insert(here.begin(), here.end());
    for (const Button& button : here) {
      if (known.contains(button) || isFound("alive", button.name())) continue;
      const std::string to = str(wayHere, wayHere.ends_with(':') ? " " : ", ", "press ", button.name());
      const bool lives = inCopy([&] {
        wayHere = to;
        press(button, all);
      });
      if (!lives) tellFinding("crash", button.name(), to);
      if (!isFound("asks", button.name())) continue;
      inCopy([&] {
        wayHere = to;
        pressTwice([&] { headless::press(button.screen, button.path); });
      });
      inCopy([&] {
        wayHere = to;
        tapTwice(game_, button);
      });
    }
    for (const Button& one : here)
      for (const Button& other : here) tapBothOnce(one, other);
  }

 private:
  void tapBothOnce(const Button& one, const Button& other) {
    if (one == other || one.screen != other.screen || !isFound("spends", one.name()) ||
        !isFound("asks", other.name()))
      return;
    const std::string both = str(withoutRowNumbers(one.name()), ' ', withoutRowNumbers(other.path));
    if (isFound("tried", both)) return;
    tellFinding("tried", both);
    const std::string to = str(wayHere, wayHere.ends_with(':') ? " " : ", ", "press ", one.name());
    inCopy([&] {
      wayHere = str(to, ", press ", other.name());
      tapBoth(game_, one, other);
    });
  }
  void press(const Button& button, const std::set<Button>& known) {
    const auto before = shownScreens();
    const bool wasMarked = isMarked(button);
    const std::string caption = menuCaption(button);
    if (!caption.empty()) entry_ = caption;
    const bool isOffered = !entry_.empty() && caption.empty() && isOnMenu(entry_);
    game_.run(str("press ", button.name()));
    const ObservedChanges& now = game_.happened();
    for (const auto& line : now.logged)
      if (line.level == host::LogLevel::error) tellFinding("error", line.text);
    for (const auto& key : now.textless)
      if (isKey(key)) tellFinding("text", key);
    if (!now.sent.empty()) tellFinding("asks", button.name());
    for (const std::string& request : now.sent)
      if (findRecord(std::string_view(request).substr(0, request.find('(')))->awaited.costs)
        tellFinding("spends", button.name());
    if (now.isEmpty()) return wasMarked ? void() : tellFinding("dead", button.name());
    tellFinding("alive", button.name());
    if (!caption.empty()) inCopy([&] { compareDots(caption, before); });
    findCovered(before);
    if (isOffered && !now.sent.empty() && !isOnMenu(entry_))
      tellFinding("offered", str(entry_, ' ', withoutRowNumbers(button.name()), ' '));
    if (!now.sent.empty())
      tellFinding("asked", str(withoutRowNumbers(button.name()), ' ', wayHere.substr(0, wayHere.find(':'))));
    goOn(known, before);
  }

  // Compares the red dot of a menu entry with those of the screens behind it. The player has gone back first,
  // as some screens ask only when they open whether something waits there.
  void compareDots(const std::string& caption, const std::set<std::string>& before) {
    bool opened = false, isInside = false;
    for (const auto& screen : headless::openScreens()) {
      if (!screen.shown || before.contains(screen.name) || headless::standsBesideMap(screen.name)) continue;
      opened = true;
      isInside = isInside || hasDot(headless::widget(screen.scene));
    }
    if (!opened) return;
    try {
      for (int steps = 0; steps < 4 && shownScreens() != before; ++steps) game_.run("back");
    } catch (const std::exception&) {  // there is no way back
      return;
    }
    game_.run("wait 1");
    for (const Button& now : buttons())
      if (menuCaption(now) == caption) {
        const UIScene scene = ScriptCallHost::OnlyFindActiveUIScene(now.screen);
        const bool isOutside = headless::widget(headless::find(scene, now.path)).redPoint;
        if (isOutside != isInside) tellFinding(isOutside ? "lost" : "hidden", caption);
      }
  }

  static void findCovered(const std::set<std::string>& before) {
    for (const auto& screen : headless::openScreens()) {
      if (!screen.shown || before.contains(screen.name) || headless::standsBesideMap(screen.name)) continue;
      const std::string above = headless::screenAbove(screen.scene);
      if (before.contains(above)) tellFinding("under", str(screen.name, " under ", above));
    }
  }

  // Notes the map, and each screen with its text, but for the numbers: situations are tried there later.
  static void findPlace() {
    tellFinding("map", str(GameSceneManager::mapId(), ' '));
    const std::string all = headless::show();
    for (auto screen : headless::screensIn(all)) {
      const std::string name(headless::nameOf(screen));
      if (headless::standsBesideMap(name) || !headless::screenAbove(headless::findScreen(name)).empty())
        continue;
      std::string text(screen);
      std::erase_if(text, [](char c) { return c >= '0' && c <= '9'; });
      tellFinding("place", str(name, ' ', int64_t(std::hash<std::string>()(text))));
    }
  }

  // Looks for a way out of that screen with one press or two, also after some seconds: some screens ask
  // first, or make the player wait.
  void leave(const std::string& screen) {
    if (leadsOut(screen, 1) || leadsOut(screen, 2)) return;
    inCopy([&] {
      game_.run("wait 10");
      if (!shownScreens().contains(screen)) tellFinding("left", screen);
      else leadsOut(screen, 1);
    });
    if (!isFound("left", screen)) tellFinding("stuck", screen);
  }
  // Tries whether the back key has a use there, also after some seconds.
  void goBack(const std::string& screen) {
    inCopy([&] {
      for (auto patience : {"wait 0", "wait 10"}) {
        game_.run(patience);
        try {
          game_.run("back");
          return tellFinding("keyed", screen);
        } catch (const std::exception&) {  // nothing has a use for that key
        }
      }
      if (!headless::pressablePaths(screen).empty()) tellFinding("keyless", screen);
    });
  }
  bool leadsOut(const std::string& screen, int steps) {
    std::vector<std::string> commands{"back"};
    for (const Button& button : buttons()) commands.push_back(str("press ", button.name()));
    return std::ranges::any_of(commands, [&](const std::string& command) {
      inCopy([&] {
        try {
          game_.run(command);
        } catch (const std::exception&) {  // nothing has a use for that key
          return;
        }
        if (!shownScreens().contains(screen)) tellFinding("left", screen);
        else if (steps > 1) leadsOut(screen, steps - 1);
      });
      return isFound("left", screen);
    });
  }

  Commands& game_;
  size_t seen_ = 0;    // how many screens have been reported as seen
  std::string entry_;  // the text of the entry of the main menu that led here
};

void walkFrom(const std::string& play) {
  wayHere = play + ":";
  std::ostringstream output;
  math::seed(1);
  Commands game(output);
  Prices prices;
  std::vector<EarlierPress> presses;
  game.beforePress = [&](const headless::NamedControl& control) {
    const auto [screen, path] = headless::placeOf(control.node);
    const Button button{screen, path};
    wayHere = str(play, ": press ", button.name());
    inCopy([&] { pressTwice([&] { headless::press(control.node); }); });
    agreeTwice(game, presses, button);
    agreeToOldPrice(game, prices, presses, button);
    presses.emplace_back(button);
    wayHere = play + ":";
  };
  game.play(play);
  game.beforePress = {};
  Walk(game).goOn({}, {});
}

// Whether a button that did nothing does something after another one beside it was pressed.
void tryAgain(const std::string& name, std::string_view howToIt) {
  const size_t colon = howToIt.find(": ");
  auto steps = split(howToIt.substr(colon + 2), ", ");
  std::ostringstream output;
  math::seed(1);
  Commands game(output);
  game.play(howToIt.substr(0, colon));
  const auto last = steps.back();
  steps.pop_back();
  for (auto step : steps) game.run(step);
  for (const Button& other : buttons()) {
    if (!name.starts_with(other.screen + "/") || name == other.name()) continue;
    inCopy([&] {
      try {
        game.run(str("press ", other.name()));
        game.run(last);
        if (!game.happened().isEmpty()) tellFinding("alive", name);
      } catch (const std::exception&) {  // the button has gone
      }
    });
    if (isFound("alive", name)) return;
  }
}

void walkAll(const std::vector<std::string>& plays) {
  runInCopies(plays.size(), [&](size_t index) {
    wayHere = plays[index] + ":";
    walkFrom(plays[index]);
  });
  std::vector<std::pair<std::string, std::string>> dead;
  for (const auto& [what, how] : found)
    if (what.kind == "dead" && !isFound("alive", what.name)) dead.emplace_back(what.name, how);
  runInCopies(dead.size(), [&](size_t index) { tryAgain(dead[index].first, dead[index].second); });
}

constexpr std::string_view alwaysFound[] = {"crash", "endless", "error", "text",   "stuck",
                                            "twice", "under",   "lost",  "hidden", "end"};
// These depend on the way there, so a walk from other plays may find them elsewhere.
constexpr std::string_view sometimesFound[] = {
    "refused", "jump",       "detour",   "covered", "midnight", "news", "late", "offer", "question",
    "price",   "connection", "spending", "hours",   "quick",    "both", "held", "order", "leaves"};

// The findings that count as faults.
Findings faults() {
  Findings all;
  std::set<std::string> alive;
  for (const auto& [what, how] : found)
    if (what.kind == "alive") alive.insert(withoutRowNumbers(what.name));
  for (const auto& [what, how] : found) {
    if (what.kind == "dead" && !alive.contains(withoutRowNumbers(what.name)))
      all.try_emplace({"dead", withoutRowNumbers(what.name)}, how);
    if (what.kind == "mute") all.try_emplace({"mute", withoutRowNumbers(what.name)}, how);
    if (what.kind == "keyless" && !isFound("keyed", what.name)) all.insert({what, how});
    if (contains(alwaysFound, what.kind) || contains(sometimesFound, what.kind)) all.insert({what, how});
  }
  for (auto panel : panelClasses())
    if (std::string module(panel->modulePath); !isFound("seen", module)) all.insert({{"unseen", module}, ""});
  return all;
}

// A line of known.tsv: kind, name and reason. A "*" in the name stands for any text.
struct KnownFinding {
  std::string kind, name;
  bool isFault = false;
  bool isFound = false;

  bool fits(const Finding& finding) const { return kind == finding.kind && fits(name, finding.name); }

 private:
  static bool fits(std::string_view pattern, std::string_view text) {
    const size_t star = pattern.find('*');
    if (star == pattern.npos) return pattern == text;
    if (!text.starts_with(pattern.substr(0, star))) return false;
    for (size_t at = star; at <= text.size(); ++at)
      if (fits(pattern.substr(star + 1), text.substr(at))) return true;
    return false;
  }
};

std::vector<KnownFinding> knownFindings() {
  std::vector<KnownFinding> all;
  std::ifstream file("app/plays/known.tsv");
  for (std::string line; std::getline(file, line);)
    if (const auto parts = split(line, "\t"); parts.size() == 3)
      all.push_back(
          {std::string(parts[0]), std::string(parts[1]), parts[2].starts_with("still to be mended")});
  return all;
}

}  // namespace

int main(int count, char** arguments) {
  std::vector<std::string> plays(arguments + 1, arguments + count);
  const bool everywhere = plays.empty();
  if (plays.empty()) plays = playFile::all();
  walkAll(plays);
  trySituations(plays);
  loseConnectionAtFightEnds(plays);

  auto known = knownFindings();
  int failures = 0;
  for (const auto& [finding, how] : faults()) {
    if (!everywhere && finding.kind == "unseen") continue;
    auto match = std::ranges::find_if(known, [&](const KnownFinding& entry) { return entry.fits(finding); });
    if (match != known.end()) {
      match->isFound = true;
      continue;
    }
    ++failures;
    std::cout << finding.kind << " " << finding.name << "\n    " << how << "\n";
  }
  // Whether it was found from some play, though the button works from another one.
  auto isDead = [](const KnownFinding& entry) {
    return std::ranges::any_of(found, [&](const auto& finding) {
      return entry.fits({finding.first.kind, withoutRowNumbers(finding.first.name)});
    });
  };
  for (const KnownFinding& entry : known)
    if (everywhere && !entry.isFound && !isDead(entry) && !contains(sometimesFound, entry.kind)) {
      ++failures;
      std::cout << "no longer so, take it out of app/plays/known.tsv: " << entry.kind << " " << entry.name
                << "\n";
    }
  const auto alive =
      std::ranges::count_if(found, [](const auto& finding) { return finding.first.kind == "alive"; });
  std::cout << alive << " buttons live, " << failures << " findings, "
            << std::ranges::count(known, true, &KnownFinding::isFault) << " known ones still to be mended\n";
  return failures != 0;
}
