#include "tools/walk/fightEnds.h"

#include <sstream>

#include "app/Commands.h"
#include "app/PlayFile.h"
#include "core/seed.h"
#include "core/textAndNumbers.h"
#include "headless/ObservedChanges.h"
#include "headless/PlayerView.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "tools/walk/Copy.h"
#include "tools/walk/buttonsAndScreens.h"

namespace layer::walk {
namespace {

// Screens that are left out: the host's own one of a fight, and questions, which can be asked again.
constexpr std::string_view others[] = {"BattleBasePanel", "NewConfirm"};

bool tryToLeave(Commands& game, const std::string& command) {
  game.run(command);
  return std::ranges::any_of(game.happened().sent, [](std::string_view request) {
    return request.starts_with("U2GS_RequestEnterMap(");
  });
}

// Whether a button of the screen asks the server to leave the map, or opens a screen where the back key does.
bool leadsOut(Commands& game, const std::string& screen) {
  return std::ranges::any_of(buttons(), [&](const Button& button) {
    if (button.screen != screen) return false;
    const auto leaves = askCopy([&]() -> std::string {
      const auto before = screens();
      if (tryToLeave(game, str("press ", button.name()))) return "yes";
      const bool hasOpened = !std::ranges::includes(before, screens());
      return hasOpened && tryToLeave(game, "back") ? "yes" : "";
    });
    return !leaves.value_or("").empty();
  });
}

// The text of a screen, without times and countdowns.
std::string lookOf(const std::string& screen) {
  std::string all;
  const std::string shown = headless::show();
  for (auto widget : split(headless::screenIn(shown, screen), "  "))
    if (const auto text = trimmed(widget); !text.starts_with("Time ") && !text.starts_with("Countdown "))
      all += headless::withoutClocks(std::string(text)) + "  ";
  return all;
}

void loseConnectionOn(Commands& game, const std::string& screen) {
  const auto before = askCopy([&] {
    game.run("wait 1");
    return lookOf(screen);
  });
  const auto after = askCopy([&]() -> std::string {
    const std::string map = str("(m_mapDataID ", DungeonManager::map().id, ")");
    game.run("lose connection");
    game.run(str("server sends GS2U_RequestEnterMapResult", map, " GS2U_EnterMapResult", map));
    game.run("wait 1");
    const bool isThere = shownScreens().contains(screen);
    auto leads = [&](const std::string& name) { return leadsOut(game, name); };
    if (isThere ? !leads(screen) : std::ranges::none_of(screens(), leads)) return "nothing leads out";
    // The screen only told something, and another one leads out now.
    return isThere ? lookOf(screen) : *before;
  });
  if (after != before)
    tellFinding("end", screen, str(wayHere, ": ", before.value_or("crash"), "-> ", after.value_or("crash")));
}

void followPlay(const std::string& play) {
  std::ostringstream output;
  math::seed(1);
  Commands game(output);
  std::set<std::string> known;  // screens that were tried already, or that a press can open again
  for (const auto& [number, line] : playFile::linesOf(playFile::find(play))) {
    const auto before = shownScreens();
    game.run(line);
    wayHere = str(play, ": ", line);
    const bool isOpened = line.starts_with("play ") || line.starts_with("press ");
    const auto shown = shownScreens();
    std::erase_if(known, [&](const auto& screen) { return !shown.contains(screen); });
    for (const auto& screen : shown) {
      if (isOpened && !before.contains(screen)) known.insert(screen);
      const auto all = buttons();  // a screen below another one is tried once that has closed
      const bool hasButton =
          std::ranges::any_of(all, [&](const Button& button) { return button.screen == screen; });
      if (DungeonManager::isMainCity() || !hasButton || !known.insert(screen).second) continue;
      if (!contains(others, std::string_view(screen)) && leadsOut(game, screen))
        loseConnectionOn(game, screen);
    }
  }
}

}  // namespace

void loseConnectionAtFightEnds(const std::vector<std::string>& plays) {
  runInCopies(plays.size(), [&](size_t index) {
    wayHere = plays[index] + ":";
    followPlay(plays[index]);
  });
}

}  // namespace layer::walk
