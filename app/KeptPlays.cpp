/*
 * Runs plays and compares what they print with the text kept for each, or writes that text anew.
 * check makes two comparisons for a play: its output against its file, and what a newcomer sees
 * after it against what one sees on a new device. Each run starts from the same random seed,
 * without which the outputs could differ by chance. Failures are thrown as exceptions and gathered
 * over all plays.
 */
#include "app/KeptPlays.h"

#include <fstream>
#include <iostream>
#include <sstream>

#include "app/Commands.h"
#include "core/seed.h"
#include "core/str.h"
#include "host/Clock.h"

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

// What somebody new finds on a device at that time, or on one on which the play has been played.
std::string nextFinds(const std::string& play, double& time) {
  std::ostringstream out;
  math::seed(1);
  Commands game(out);
  if (play.empty()) {
    // Waits at most a day at a time: 200000 seconds pass as 86400, 86400 and 27200.
    constexpr double day = 86400;
    while (Clock::Now() < time) game.run(str("wait ", std::min(time - Clock::Now(), day)));
  } else {
    game.play(play);
    game.run("log out");
    game.answerAsAtFirst();
    time = Clock::Now();
  }
  // Drops what the play or the waiting printed, as only the newcomer's part is compared.
  out.str({});
  game.run(
      "on U2GS_requestCreateName: GS2U_LoginResult(m_info [(m_playerID 2002, m_name {m_name}, m_level 1)])");
  for (auto line :
       {"type ann into Account", "press Enter", "press Dawn Harbour", "type Ann into Name", "press Begin",
        "press Ann", "wait 15"})
    game.run(line);
  return out.str();
}

struct Labels {
  std::string place, expected, actual, advice;
};

// Both tell what came of the same commands.
void compare(std::istream& expected, std::istream& actual, const Labels& labels) {
  std::string command;
  for (int number = 1;; ++number) {
    std::string before, after;
    // Both streams are read in each round, so if one has 3 lines and the other 5, round 4 finds
    // just one of them ended and throws. A kept file that doesn't exist reads as one without
    // lines.
    const bool more = bool(std::getline(expected, before)), alsoNow = bool(std::getline(actual, after));
    if (!more && !alsoNow) return;
    if (after.starts_with("> ")) command = after;
    if (more != alsoNow || before != after)
      throw std::runtime_error(
          str(labels.place, ":", number, ": it tells something else", command.empty() ? "" : ", after\n  ",
              command, "\n", labels.expected, ":\n  ", more ? before : "(nothing more)", "\n", labels.actual,
              ":\n  ", alsoNow ? after : "(nothing more)", "\n", labels.advice));
  }
}

bool each(const std::vector<std::string>& plays, void (*does)(const std::string& play)) {
  bool all = true;
  // The try is within the loop, so a failing play is reported and the next one still runs.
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
    std::ifstream kept(fileOf(play));
    std::istringstream now(told(play));
    compare(
        kept, now,
        {fileOf(play), "kept", "now",
         "Not as expected? If it is right now, keep all that changed: tools/plays --keep"});
    double time = 0;
    // The order matters: the first call sets the time, and the second one waits until then.
    std::istringstream after(nextFinds(play, time)), alone(nextFinds("", time));
    compare(
        alone, after,
        {str("Somebody new after ", play), "on a new device", "here",
         "What belongs to a player must go with them: keep it in an AccountState."});
  });
}

bool KeptPlays::keep(const std::vector<std::string>& plays) {
  return each(plays, [](const std::string& play) { std::ofstream(fileOf(play)) << told(play); });
}
