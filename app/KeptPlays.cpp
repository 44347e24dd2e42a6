#include "app/KeptPlays.h"

#include <fstream>
#include <iostream>
#include <sstream>

#include "app/Commands.h"
#include "core/seed.h"
#include "core/str.h"

namespace {

std::string fileOf(const std::string& play) { return str("app/plays/", play, ".txt"); }

std::string told(const std::string& play) {
  std::ostringstream out;
  math::seed(1);
  Commands game(out);
  out.str({});  // every play begins at the login
  game.brief = play != "menu";
  game.play(play);
  return out.str();
}

bool each(const std::vector<std::string>& plays, void (*does)(const std::string& play)) {
  bool all = true;
  for (const std::string& play : plays) try {
      does(play);
    } catch (const std::exception& failure) {
      std::cerr << failure.what() << "\n";
      all = false;
    }
  return all;
}

}  // namespace

bool KeptPlays::check(const std::vector<std::string>& plays) {
  return each(plays, [](const std::string& play) {
    std::istringstream now(told(play));
    std::ifstream kept(fileOf(play));
    std::string command;
    for (int number = 1;; ++number) {
      std::string before, after;
      const bool more = bool(std::getline(kept, before)), alsoNow = bool(std::getline(now, after));
      if (!more && !alsoNow) return;
      if (after.starts_with("> ")) command = after;
      if (more != alsoNow || before != after)
        throw std::runtime_error(
            str(fileOf(play), ":", number, ": it tells something else now, after\n  ", command, "\nkept:\n  ",
                more ? before : "(nothing more)", "\nnow:\n  ", alsoNow ? after : "(nothing more)",
                "\nNot as expected? If it is right now, keep all that changed: tools/plays --keep"));
    }
  });
}

bool KeptPlays::keep(const std::vector<std::string>& plays) {
  return each(plays, [](const std::string& play) { std::ofstream(fileOf(play)) << told(play); });
}
