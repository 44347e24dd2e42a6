#include <filesystem>
#include <iostream>

#include "app/Commands.h"
#include "app/PlayFile.h"
#include "app/PlayTranscripts.h"
#include "app/PlayerCases.h"
#include "app/Terminal.h"
#include "core/str.h"

using namespace layer;

namespace {

// Lets somebody play by hand. Returns the play with which they want to begin a new game; empty: they have
// left.
std::string playByHand(Commands& game) {
  if (game.quits) return {};
  game.handOver();
  std::cout
      << "\nThe game is yours now. Type what stands in [brackets] to press it: \"tasks\" shows what to begin "
         "with, and \"help\" what else you can do.\n";
  while (!game.quits) {
    std::cout << "\n";
    const auto line = terminal::ask(str(game.whereabouts(), " > "));
    if (!line) break;
    try {
      constexpr std::string_view begins = "play ";
      const auto play = trimmed(*line);
      if (play.starts_with(begins) && playFile::exists(trimmed(play.substr(begins.size()))))
        return std::string(trimmed(play.substr(begins.size())));
      game.run(*line);  // "play louder" is a button, or it says what plays there are
    } catch (const std::exception& failure) {
      std::cout << failure.what() << "\n";
    }
  }
  std::cout << "\n";
  return {};
}

// Waits until the reader of a story wants to go on. False: they skip the rest, or leave. Any other command
// has to wait for the story's end.
bool askToReadOn(Commands& game) {
  static bool knowsHow = false;
  for (;; knowsHow = false) {
    const auto line = terminal::ask(
        std::exchange(knowsHow, true) ? "    (Enter) " : "    (Enter goes on, \"skip\" goes to the end) ");
    game.quits = !line || trimmed(*line) == "quit";
    if (game.quits || trimmed(*line) == "skip") return false;
    if (trimmed(*line).empty()) return true;
  }
}

bool tryPlay(Commands& game, const std::string& play) {
  try {
    game.play(play);
    return true;
  } catch (const std::exception& failure) {
    std::cout << std::flush;
    std::cerr << "\n" << failure.what() << "\n";
    return false;
  }
}

}  // namespace

static int run(const std::vector<std::string>& names) {
  if (!std::filesystem::is_directory("app/plays")) {
    std::cerr << "Texts, tables and plays are found only from the project's folder: start it there.\n";
    return 1;
  }
  if (!names.empty() && (names[0] == "--check" || names[0] == "--keep")) {  // tools/plays
    const std::vector<std::string> plays(names.begin() + 1, names.end());
    return names[0] == "--keep" ? !PlayTranscripts::keep(plays) : !PlayTranscripts::check(plays);
  }
  if (names.size() > 1 && names[0] == "--cases")
    return !playerCases::check(names[1], names.size() > 2 ? names[2] : "");
  if (!names.empty() && names[0] == "--prefabs") {
    std::cout << PlayTranscripts::prefabs();
    return 0;
  }
  bool all = true;
  if (!names.empty() && names[0] == "--run") {
    for (const std::string& name : std::span(names).subspan(1)) {
      Commands game(std::cout);
      all &= tryPlay(game, name);
    }
    return !all;
  }
  for (std::string name = names.empty() ? "first" : names[0]; !name.empty();) {
    Commands game(std::cout, false);
    if (terminal::isThere() && (!names.empty() || name != "first"))
      game.waitForReader = [&game] { return askToReadOn(game); };
    game.tellsFailures = !terminal::isThere();
    all &= tryPlay(game, name);
    game.tellsFailures = true;
    name = playByHand(game);
  }
  return !all;
}

// game [PLAY]          runs a play, the first one when none is named, and hands the game over to you.
// game --run PLAY...   only runs them, each in a game of its own; 1 when one of them didn't go as it says.
int main(int count, char** arguments) {
  try {
    return run({arguments + 1, arguments + count});
  } catch (const std::exception& failure) {  // a line of app/servers is faulty, so no game can begin
    std::cout << std::flush;
    std::cerr << failure.what() << "\n";
    return 1;
  }
}
