#pragma once
#include <iostream>
#include <sstream>
#include <string>
#include <vector>

#include "app/Commands.h"
#include "app/PlayFile.h"
#include "core/seed.h"
#include "headless/GameStates.h"
#include "tools/walk/Copy.h"

namespace layer::walk {

// Runs something from the end of each of these plays, or of all if none is named; plays that end at the login
// are left out. Returns the exit code of the program: whether anything was found.
inline int afterPlays(std::vector<std::string> plays, const Function<void(Commands&)>& run) {
  if (plays.empty()) plays = playFile::all();
  runInCopies(plays.size(), [&](size_t index) {
    wayHere = plays[index] + ":";
    std::ostringstream output;
    math::seed(1);
    Commands game(output);
    game.play(plays[index]);
    if (headless::gameState() != "gamestate/LoginState") run(game);
  });
  const int faults = printFound();
  std::cout << faults << " faults\n";
  return faults != 0;
}

}  // namespace layer::walk
