/*
 * Follows plays line by line and tries what a lost connection does to screens that lead out of a
 * map other than the main city. After each line, endsInFront() names the candidates, leadsOut()
 * presses their buttons, and lose() compares the screen's look with and without the loss. The
 * trials run in askCopy(), which takes their changes back, so the play goes on undisturbed.
 * follow() has to set `way` before it calls lose(), which puts it into the finding.
 */
#include "tools/walk/ends.h"

#include <sstream>

#include "app/Commands.h"
#include "app/PlayFile.h"
#include "core/helper.h"
#include "core/seed.h"
#include "headless/Happened.h"
#include "headless/Overlap.h"
#include "headless/Show.h"
#include "shared/dungeons/FBManager/FBManager.h"
#include "tools/walk/Copy.h"
#include "tools/walk/seen.h"

namespace walk {
namespace {

// In front of a fight. Whoever was asked something can ask for that again.
std::set<std::string> endsInFront() {
  if (FBManager::IsMainCity()) return {};
  const auto questions = headless::openQuestions();
  auto all = screens();
  std::erase_if(all, [&](const auto& screen) { return questions.contains(screen); });
  return all;
}

bool leadsOut(Commands& game, const std::string& screen) {
  return std::ranges::any_of(buttons(), [&](const Button& button) {
    const auto leaves = askCopy([&]() -> std::string {
      if (button.screen != screen) return "";
      game.run(str("press ", button.name()));
      const auto& sent = game.happened().sent;
      const bool asks = std::ranges::any_of(
          sent, [](std::string_view request) { return request.starts_with("U2GS_RequestEnterMap("); });
      return asks ? "yes" : "";
    });
    // A press that throws gives no answer and counts as not leading out, so the next button is
    // tried.
    return !leaves.value_or("").empty();
  });
}

std::string look(const std::string& screen) {
  std::string all;
  const std::string shown = headless::show();
  for (auto line : split(headless::screenIn(shown, screen), "\n"))
    all += headless::withoutClocks(std::string(line)) + '\n';
  return all;
}

void lose(Commands& game, const std::string& screen) {
  // Waits as long as the other copy does, so that what a second changes by itself shows in both
  // looks.
  const auto before = askCopy([&] {
    game.run("wait 1");
    return look(screen);
  });
  const auto after = askCopy([&]() -> std::string {
    const std::string map = str("(m_mapDataID ", FBManager::map().id, ")");
    game.run("lose connection");
    game.run(str("server sends GS2U_RequestEnterMapResult", map, " GS2U_EnterMapResult", map));
    game.run("wait 1");
    if (!shownScreens().contains(screen)) return "is gone";
    return leadsOut(game, screen) ? look(screen) : "leads nowhere";
  });
  // Two copies that both threw are equal, and nothing is told. "is gone" and "leads nowhere" lack
  // the line break that ends each line of a look, so they always differ from one.
  if (after != before)
    tell("end", screen, str(way, ":\n", before.value_or("crash"), "->\n", after.value_or("crash")));
}

void follow(const std::string& play) {
  std::ostringstream told;
  math::seed(1);
  Commands game(told);
  std::set<std::string> before;
  for (const auto& [number, line] : playFile::linesOf(playFile::find(play))) {
    game.run(line);
    const auto now = endsInFront();
    way = str(play, ": ", line);
    // A screen is tried at the line that brings it, and again if it went away and came back, as
    // `before` holds only the screens after the previous line. Those that a "play " line brings
    // are noted but not tried. leadsOut() stands last because it may need a copy for each button.
    for (const auto& screen : now)
      if (!before.contains(screen) && !line.starts_with("play ") && leadsOut(game, screen))
        lose(game, screen);
    before = now;
  }
}

}  // namespace

void loseEnds(const std::vector<std::string>& plays) {
  share(plays.size(), [&](size_t index) {
    way = plays[index] + ":";
    follow(plays[index]);
  });
}

}  // namespace walk
