#include <filesystem>
#include <iostream>

#include "app/Commands.h"
#include "headless/ChatFiles.h"
#include "headless/PlayerPrefs.h"

namespace {

void playByHand(Commands& game) {
  std::cout << "\nThe game is yours now. \"help\" tells what you can do.\n";
  for (std::string line;
       !game.quits && (std::cout << "\n> " << std::flush) && std::getline(std::cin, line);) {
    try {
      game.run(line);
    } catch (const std::exception& failure) {
      std::cout << failure.what() << "\n";
    }
  }
  std::cout << "\n";
}

}  // namespace

// game PLAY...  runs the play files, each in a game of its own; 1 when one of them didn't go as it says.
// game          runs the first play and hands the game over to you.
int main(int count, char** arguments) {
  std::vector<std::string> plays(arguments + 1, arguments + count);
  if (!std::filesystem::is_directory("app/plays")) {
    std::cerr << "Texts, tables and plays are found only from the project's folder: start it there.\n";
    return 1;
  }
  const bool byHand = plays.empty();
  if (byHand) plays = {"first"};
  int failed = 0;
  for (const std::string& play : plays) {
    try {
      Commands game(std::cout);
      game.play(play);
      if (byHand) {
        headless::keepPrefsIn("build/preferences");
        headless::keepChatsIn("build/chats");
        playByHand(game);
      }
    } catch (const std::exception& failure) {
      std::cout << std::flush;
      std::cerr << "\n" << failure.what() << "\n";
      failed = 1;
    }
  }
  return failed;
}
