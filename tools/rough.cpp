// Runs all plays on an engine with the flaws of real ones: maps take up to ten seconds, screens load late,
// animations end late, or never if they are hidden, lists reuse rows, prefabs lack a node, effects or models
// can't be loaded, and now and then a call fails. A command that isn't possible then is skipped. It fails on
// what no player should meet:
//
//   crash    the game ends
//   repeats  an error that the log holds for most frames
//   stuck    a screen that neither the back key nor any of its buttons leads out of
//
//   rough [PLAY...]    without names all of them
#include <map>
#include <set>
#include <sstream>

#include "app/Commands.h"
#include "app/PlayFile.h"
#include "core/seed.h"
#include "core/str.h"
#include "headless/EngineFlaws.h"
#include "headless/Frame.h"
#include "headless/Log.h"
#include "headless/Overlap.h"
#include "headless/PlayerView.h"
#include "headless/Screens.h"
#include "tools/walk/Copy.h"
#include "tools/walk/buttonsAndScreens.h"

using namespace layer;

namespace {

using walk::inCopy, walk::isFound, walk::tellFinding, walk::wayHere;

constexpr double untilLoaded = 1.5;

class Player {
 public:
  void play(const std::string& name) {
    for (const auto& [number, line] : playFile::linesOf(playFile::find(name))) {
      wayHere = str(name, ":", number);
      if (line.starts_with("play ")) play(std::string(trimmed(line.substr(5))));
      else tryCommand(line);
      watchErrors();
      for (const std::string& screen : walk::shownScreens())
        if (!headless::standsBesideMap(screen) && seen_.insert(screen).second) leave(screen);
    }
  }

 private:
  bool tryCommand(const std::string& command) {
    try {
      game_.run(command);
      return true;
    } catch (const std::exception&) {  // the button or text that it needs isn't there
      return false;
    }
  }

  // Waits until all has loaded. Reports an error that the log holds for at least half of the frames.
  void watchErrors() {
    constexpr double aFrame = 1.0 / 16;
    std::map<std::string, int> frames;  // by error: in how many frames it was logged
    for (double time = 0; time < untilLoaded; time += aFrame) {
      const int64_t before = headless::log::linesWritten();
      headless::runFrame(aFrame);
      const auto& lines = headless::log::lines();
      const int64_t count = std::min(headless::log::linesWritten() - before, std::ssize(lines));
      std::set<std::string> errors;
      for (auto line = lines.end() - count; line != lines.end(); ++line)
        if (line->level == host::LogLevel::error) errors.insert(line->text);
      for (const auto& error : errors) ++frames[error];
    }
    for (const auto& [error, count] : frames)
      if (count > untilLoaded / aFrame / 2) tellFinding("repeats", error);
  }

  static bool coversOthers(const std::string& screen) {
    return std::ranges::any_of(headless::openScreens(), [&](const auto& other) {
      return other.shown && headless::screenAbove(other.scene) == screen;
    });
  }
  static UIScene topmost(const std::string& screen) {  // there may be several popups of one name
    UIScene last;
    for (const auto& open : headless::openScreens())
      if (open.shown && open.name == screen) last = open.scene;
    return last;
  }
  // Looks for a way out of a screen that covers others, with one press or two: some ask first, make the
  // player wait, or close by themselves.
  void leave(const std::string& screen) {
    constexpr std::string_view right[] = {
        "LoginPanel", "StartGamePanel",       // the way out is into the game
        "LoadByTudiPanel", "MarrySkipPanel",  // they close once something has loaded or was played
        "DatingPanel"};                       // the server leads out
    if (std::ranges::count(right, screen) || !coversOthers(screen)) return;
    const UIScene scene = topmost(screen);
    for (int steps : {1, 2})
      if (isFound("left", screen) || leadsOut(screen, scene, steps)) return;
    tellFinding("stuck", screen);
  }
  bool leadsOut(const std::string& screen, UIScene scene, int steps) {
    std::vector<std::string> commands{"back", "wait 10"};
    for (const auto& button : walk::buttons()) commands.push_back(str("press ", button.name()));
    return std::ranges::any_of(commands, [&](const std::string& command) {
      inCopy([&] {
        if (!tryCommand(command)) return;
        headless::passSeconds(untilLoaded);
        if (topmost(screen) != scene) tellFinding("left", screen);
        else if (steps > 1) leadsOut(screen, scene, steps - 1);
      });
      return isFound("left", screen);
    });
  }

  std::ostringstream output_;
  Commands game_{output_};
  std::set<std::string> seen_;
};

}  // namespace

int main(int count, char** arguments) {
  std::vector<std::string> plays(arguments + 1, arguments + count);
  if (plays.empty()) plays = playFile::all();
  walk::runInCopies(plays.size(), [&](size_t index) {
    wayHere = plays[index];
    math::seed(1);
    constexpr double maps[] = {3, 10, 0};
    headless::engineFlaws = {
        .mapSeconds = maps[index % std::size(maps)],
        .screenSeconds = 0.75,
        .extraAnimationSeconds = 0.75,
        .reusesRows = true,
        .lacksOneIn = 60,
        .failsOneIn = 5000};
    Player().play(plays[index]);
  });
  return walk::printFound("left") != 0;
}
