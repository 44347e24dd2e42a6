// Presses buttons at random from the end of every play, sometimes without waiting for the answer, while the
// server now and then refuses or loses the player. Then it goes back to where it began. It fails on what no
// player should meet:
//
//   crash    the game ends
//   error    a line of that level in the log
//   stays    a new screen that neither the back key nor any of its buttons nor time closes
//   menu     the main menu is gone, though the player is where they were
//
//   roam [SEED [PLAY...]]    without a seed the first one; without names all plays

#include <random>
#include <set>

#include "app/Commands.h"
#include "core/str.h"
#include "headless/GameStates.h"
#include "headless/Log.h"
#include "headless/Networker.h"
#include "headless/Overlap.h"
#include "headless/PlayerView.h"
#include "headless/Screens.h"
#include "host/GameSceneManager.h"
#include "screens/PanelScript.h"
#include "tools/walk/Copy.h"
#include "tools/walk/afterPlays.h"
#include "tools/walk/buttonsAndScreens.h"
#include "tools/walk/spending.h"

using namespace layer;

namespace {

using namespace walk;

std::set<std::string> coveringScreens() {  // screens that cover the game
  std::set<std::string> all;
  for (const auto& screen : headless::openScreens())
    if (screen.shown && !headless::standsBesideMap(screen.name) && headless::takesPresses(screen.scene))
      all.insert(screen.name);
  return all;
}
bool hasMenu() {
  constexpr std::string_view menu[] = {"NewMainMenuPanel", "MainMenutaskPanel", "Chat_MiniPanel"};
  const auto shown = shownScreens();
  return std::ranges::all_of(menu, [&](auto name) { return shown.contains(std::string(name)); });
}

class Wanderer {
 public:
  Wanderer(Commands& game, uint32_t seed) : game_(game), source_(seed) {}

  void wander(int steps) {
    const auto map = GameSceneManager::mapId();
    const auto state = headless::gameState();
    auto isHere = [=] { return GameSceneManager::mapId() == map && headless::gameState() == state; };
    goBack();
    const auto open = coveringScreens();
    const bool hadMenu = hasMenu();
    for (; steps && isHere(); --steps) takeStep();
    goBack();
    if (!isHere()) return;
    for (const auto& screen : coveringScreens())
      if (!open.contains(screen)) tellFinding("stays", screen);
    if (coveringScreens().empty() && hadMenu && !hasMenu()) tellFinding("menu", joined(shownScreens()));
  }

 private:
  static std::vector<Button> inFront() {
    std::vector<Button> all;
    for (const Button& button : buttons())
      if (!headless::standsBesideMap(button.screen)) all.push_back(button);
    return all;
  }
  size_t randomBelow(size_t count) { return std::uniform_int_distribution<size_t>(0, count - 1)(source_); }

  void run(const std::string& command) {
    wayHere += str(", ", command);
    try {
      game_.run(command);
    } catch (const std::exception&) {  // the button has gone meanwhile
    }
    for (const auto& line : game_.happened().logged)
      if (line.level == host::LogLevel::error) tellFinding("error", line.text);
  }
  void takeStep() {
    std::vector<Button> here = inFront();
    if (here.empty() || !randomBelow(8)) {
      const auto all = buttons();
      here.assign(all.begin(), all.end());
    }
    switch (randomBelow(16)) {
      case 0: return run("back");
      case 1: return run("wait 1");
      case 2: return run("wait 20");
      case 3: {  // tapped, without waiting for the answer
        if (here.empty()) return;
        const Button& button = here[randomBelow(here.size())];
        wayHere += str(", tap ", button.name());
        try {
          headless::press(button.screen, button.path);
        } catch (const std::exception&) {
        }
        return;
      }
      case 4: wayHere += ", refused"; return refuseSomething();
      case 5: {
        if (randomBelow(4)) return;
        const auto map = GameSceneManager::mapId();
        run("lose connection");
        return run(
            str("server sends GS2U_RequestEnterMapResult(m_mapDataID ", map,
                ") GS2U_EnterMapResult(m_mapDataID ", map, ")"));
      }
      default:
        if (here.empty()) return run("wait 1");
        run(str("press ", here[randomBelow(here.size())].name()));
    }
  }
  // Closes all screens. Some ask first, make the player wait, or close when they are tapped.
  void goBack() {
    for (int tries = 0; tries < 30 && !coveringScreens().empty(); ++tries) {
      const auto here = inFront();
      const Button yes{"NewConfirm", "Buttons/1"};
      const bool isLong = tries > 12;
      if ((randomBelow(2) || isLong) && std::ranges::count(here, yes)) run(str("press ", yes.name()));
      else if (isLong && !here.empty() && randomBelow(2))
        run(str("press ", here[randomBelow(here.size())].name()));
      else if (headless::pressBack()) run("wait 1");
      else run("wait 11");
    }
  }

  Commands& game_;
  std::mt19937 source_;
};

}  // namespace

int main(int count, char** arguments) {
  const auto first = count > 1 ? static_cast<uint32_t>(std::atoi(arguments[1])) : 1;
  return afterPlays({arguments + std::min(count, 2), arguments + count}, [first](Commands& game) {
    constexpr uint32_t ways = 60;
    for (uint32_t seed = first; seed < first + ways; ++seed)
      for (int steps : {6, 25}) inCopy([&] { Wanderer(game, seed).wander(steps); });
  });
}
