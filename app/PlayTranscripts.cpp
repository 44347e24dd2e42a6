#include "app/PlayTranscripts.h"

#include <cmath>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <sstream>

#include "app/CommandOutput.h"
#include "app/Commands.h"
#include "core/seed.h"
#include "core/str.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "headless/Clock.h"
#include "headless/Log.h"
#include "headless/Overlap.h"
#include "headless/PlayerView.h"
#include "headless/Prefabs.h"
#include "headless/Screens.h"
#include "host/Screens.h"
#include "screens/PanelScript.h"

namespace layer {
namespace {

std::string fileOf(const std::string& play) { return str("app/plays/", play, ".txt"); }

// Presses the play's last button once more, which shows what the servers have kept of the first press.
void pressAgain(Commands& game, const headless::ControlPlace& button, std::ostream& out) {
  const UIScene scene = ScriptCallHost::OnlyFindActiveUIScene(button.screen);
  if (!scene || !headless::screenAbove(scene).empty() ||
      !contains(headless::pressablePaths(button.screen), button.path))
    return;
  const std::string press = str("press ", button.screen, '/', button.path);
  out << "\nOnce more:\n\n> " << press << "\n";
  game.run(press);
}

std::string transcriptOf(const std::string& play) {
  if (play == "prefabs") return PlayTranscripts::prefabs();
  std::ostringstream out;
  math::seed(1);
  Commands game(out);
  out.str({});  // every play begins at the login
  game.brief = play != "menu";
  headless::log::clear();
  headless::ControlPlace last;
  game.beforePress = [&](const headless::NamedControl& button) { last = headless::placeOf(button.node); };
  game.play(play);
  game.beforePress = {};
  pressAgain(game, last, out);
  // Errors that were thrown, and those that the host reports. Other lines with a "[" in front are from
  // features: a play may cause them on purpose.
  for (const auto& line : headless::log::lines())
    if (line.level == host::LogLevel::error &&
        (!line.text.starts_with('[') || line.text.starts_with("[headless/")))
      out << "log: " << commandOutput::inOneLine(line.text) << "\n";
  return out.str();
}

// What somebody new reads when they begin to play on a device on which the play has run, or on a new one if
// it is empty. The play sets the time at which they begin; the other one is given it.
std::string nextFinds(const std::string& play, double& time) {
  std::ostringstream out;
  Commands game(out, play.empty());
  if (!play.empty()) {
    game.waitForReader = [] { return true; };  // as the README runs it, whose reader knows no code
    game.play(play);
    game.traces = true;
    game.run("log out");
    game.answerAsAtFirst();
    time = std::ceil(timer::time());
  }
  headless::clock::set(time);
  timer::set_cur_ser_time(time);
  math::seed(1);
  game.run(
      "on U2GS_requestCreateName: GS2U_LoginResult(m_info [(m_playerID 2002, m_name {m_name}, m_level 1, "
      "m_career 1004)])");
  out.str({});
  auto does = [&](const std::string& line) {
    out << "\n> " << line << "\n";
    game.run(line);
  };
  for (auto line :
       {"type ann into Account", "press Enter", "press Dawn Harbour", "type Ann into Name", "press Begin",
        "press Ann"})
    does(line);
  does("server sends GS2U_ActivityOpenList(m_activity_list {activities})");  // everything is open to her
  does("level 300");
  does("wait 15");
  while (headless::pressBack()) game.run("wait 0.1");
  for (const std::string& button : headless::pressablePaths("NewMainMenuPanel")) {
    if (button.find('/') == button.npos) continue;  // folds a group of others
    does("press NewMainMenuPanel/" + button);
    while (headless::pressBack()) game.run("wait 0.1");
  }
  return out.str();
}

struct ComparisonLabels {
  std::string place, expected, actual, advice;
};

// Both are outputs of the same commands. Throws at the first line that differs.
void compare(std::istream& expected, std::istream& actual, const ComparisonLabels& labels) {
  std::string command;
  for (int number = 1;; ++number) {
    std::string before, after;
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

bool eachPlay(const std::vector<std::string>& plays, void (*does)(const std::string& play)) {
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

bool PlayTranscripts::check(const std::vector<std::string>& plays) {
  return eachPlay(plays, [](const std::string& play) {
    std::ifstream kept(fileOf(play));
    std::istringstream now(transcriptOf(play));
    compare(
        kept, now,
        {fileOf(play), "kept", "now",
         "Not as expected? If it is right now, keep all that changed: tools/plays --keep"});
    if (play == "prefabs") return;
    double time = 0;
    std::istringstream after(nextFinds(play, time)), alone(nextFinds("", time));
    compare(
        alone, after,
        {str("Somebody new after ", play), "on a new device", "here",
         "What belongs to a player must go with them: keep it in an AccountState."});
  });
}

std::string PlayTranscripts::prefabs() {
  headless::prefabs::gathers = true;
  std::ostringstream unread;
  for (const auto& file :
       std::set<std::filesystem::path>(std::filesystem::directory_iterator("app/plays"), {}))
    if (file.extension() == ".play") {
      math::seed(1);
      Commands(unread).play(file.string());
    }
  for (auto screen : panelClasses()) {  // of screens that no play opens, at least their controls are listed
    const auto path = screen->modulePath;
    const UIScene scene(headless::make(path.substr(path.rfind('/') + 1)).key());
    makeSceneScript(path, scene)->run(SceneStep::awake, 0);
    scene.destroy();
  }
  headless::closeScreens();
  return headless::prefabs::listing();
}

bool PlayTranscripts::keep(const std::vector<std::string>& plays) {
  return eachPlay(plays, [](const std::string& play) {
    const std::string now = transcriptOf(play);  // before its file is emptied: the play may fail
    std::ofstream(fileOf(play)) << now;
  });
}

}  // namespace layer
