#include "app/Commands.h"

#include <chrono>
#include <filesystem>
#include <iostream>
#include <mutex>
#include <thread>

#include "app/AnswerNames.h"
#include "app/CommandArguments.h"
#include "app/CommandOutput.h"
#include "app/PlayFile.h"
#include "app/Terminal.h"
#include "core/str.h"
#include "core/timeText.h"
#include "features/assistant/AssistantJob.h"
#include "features/couples/wedding/LoveTaskManager.h"
#include "features/login/AntiAddictionManager.h"
#include "headless/Captions.h"
#include "headless/Clock.h"
#include "headless/Frame.h"
#include "headless/GameStates.h"
#include "headless/NameMatch.h"
#include "headless/Overlap.h"
#include "headless/PlayerPrefs.h"
#include "headless/PlayerView.h"
#include "headless/SceneObjects.h"
#include "headless/Screens.h"
#include "headless/ScreensForPlayers.h"
#include "headless/Widgets.h"
#include "host/GameSceneManager.h"
#include "host/Screens.h"
#include "host/Texts.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/hub/DungeonHubManager/DungeonHubManager.h"
#include "shared/gains/GotItems.h"
#include "shared/notices/AssistantActivity.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerInfo/BattleValueRisePanel.h"

namespace layer {

namespace net = headless::net;
namespace fs = std::filesystem;
using namespace commandOutput;
using namespace commandArguments;

struct Commands::Command {
  std::string_view name;  // headings in the help have nothing but a name
  std::string_view takes = {}, does = {}, example = {};
  void (Commands::*run)(std::string_view rest) = nullptr;
  bool acts = false;  // it may change something in the game
};

static constexpr std::string_view forTheImpatient = "For the impatient",
                                  forDevelopers = "What the servers do";  // as are all groups after this one

// clang-format off
const Commands::Command Commands::commands[] = {
    {"What a player does"},
    {"press", "BUTTON", "press a button, a cell or a toggle; any part of its name will do, also alone", "press Enter", &Commands::press, true},
    {"type", "TEXT into FIELD", "write into a field", "type mira into Account", &Commands::type, true},
    {"slide", "SLIDER to NUMBER", "move a slider, or a list: 0% is its start, 100% its end", "slide Grid to 100%", &Commands::slide, true},
    {"choose", "OPTION from LIST", "choose from a list that drops down", "choose Archer from Careers", &Commands::choose, true},
    {"back", "", "press the device's back key", "back", &Commands::back, true},
    {"walk", "", "take a few steps, which ends idling", "walk", &Commands::walk, true},
    {"wait", "SECONDS", "let time pass, up to a day, also \"2 h\" or \"until 20:00\"; else it hardly does", "wait 5", &Commands::wait, true},
    {"log out", "", "go back to the login", "log out", &Commands::logOut, true},
    {"The game"},
    {"look", "", "show the window before you again, with all of long lists; \"look all\" shows the menu, too", "look", &Commands::look},
    {"play", "PLAY", "begin a new game with a play, and go on from its end", "play pets", &Commands::play},
    {"trace", "", "from now on tell also what the game sends to its servers, and its errors; the next one ends that", "trace", &Commands::toggleTrace},
    {"help", "", "show this; \"help all\" also what developers do", "help", &Commands::help},
    {"quit", "", "leave the game", "quit", &Commands::quit},
    {forTheImpatient},
    {"level", "NUMBER", "have the player reach it, and what opens by then", "level 10", &Commands::reachLevel, true},
    {"win", "", "end the fight: the player has won", "win", &Commands::winFight, true},
    {"lose", "", "the player has lost it", "lose", &Commands::loseFight, true},
    {forDevelopers},
    {"server sends", "RECORDS", "have them send something", "server sends GS2U_SendTipMsg(m_msg \"Hello\")", &Commands::sendFromServer, true},
    {"on", "REQUEST: RECORDS", "have them answer a request so from now on", "on U2GS_BuyDungeonCount: GS2U_BuyDungeonCountResult(m_maxFightCount {m_count})", &Commands::setAnswer},
    {"let", "NAME: TEXT", "write it in place of {NAME} in such answers", "let pet: GS2U_PetUpdate(m_pets [(m_pet_id {m_pet_id})])", &Commands::setNamedText},
    {"lose connection", "", "have it break; it is back at once", "lose connection", &Commands::loseConnection, true},
    {"What the engine does"},
    {"open", "SCREEN", "open any screen; a word of its name is enough if no other has it", "open GuildBasePanel", &Commands::openScreen, true},
    {"host calls", "FUNCTION ARGUMENTS", "call the layer as the engine does", "host calls UITriggerManager.showInMainMenu 25", &Commands::callAsHost, true},
    {"platform", "NAME", "have the game run elsewhere", "platform WindowsEditor", &Commands::setPlatform, true},
    {"buff", "ID for SECONDS", "have the fight put a buff on the player", "buff 90001 for 30", &Commands::putBuffOnPlayer, true},
    {"inspired", "COLUMN", "have the fight make the player stronger, as they bought it at the left (1) or right (2)", "inspired 1", &Commands::inspirePlayer, true},
    {"fighter", "KIND ID with LIFE of MOST", "have the player (self), another one or a mirror fight with these hit points", "fighter player 7 with 800 of 1000", &Commands::addFighter, true},
    {"fall to", "NAME", "have somebody strike the player down", "fall to Tom", &Commands::fall, true},
    {"rise", "", "have the player stand up again", "rise", &Commands::rise, true},
    {"kill", "EXPERIENCE", "have a monster fall, which gives this experience", "kill 500", &Commands::kill, true},
    {"log", "", "show the latest log lines", "log", &Commands::showLog},
    {"loaded", "SIZE of TOTAL", "have the download in the background come so far, in MB", "loaded 120 of 800", &Commands::setDownloaded, true},
    {"task", "KIND ID", "have the story, the bounties or the guild give a task; \"done\" ends it", "task story 1001", &Commands::giveOrEndTask, true},
    {"What plays say besides"},
    {"say", "TEXT", "tell it to whoever watches", "say She opens her bag.", &Commands::say},
    {"expect text", "TEXT", "the player sees it", "expect text Coins \"600\"", &Commands::expectText},
    {"expect no text", "TEXT", "the player doesn't", "expect no text ShopPanel", &Commands::expectNoText},
    {"expect sent", "RECORD", "a server got it, with these fields", "expect sent U2GS_BuyDungeonCount(m_count 2)", &Commands::expectSent},
};
// clang-format on

namespace {

constexpr std::string_view pressCommand = "press";
constexpr double secondsToResult = 2.5;     // until the result of a fight shows
constexpr double secondsToReadGains = 2.5;  // what the player got appears piece by piece

// Whether the scene was asked to move the player.
bool isWalk(std::string_view asked) {
  return std::ranges::any_of(std::array{"MoveTo", "FlyTo", "SetLocalMoveTarget"}, [&](std::string_view way) {
    return asked.starts_with(way);
  });
}

bool leadsToSpot(std::string_view asked) { return asked.find("MoveToTrigger") != asked.npos; }

}  // namespace

Commands::Commands(std::ostream& out, bool traces) : traces(traces), out_(out) {
  answerAsAtFirst();  // comes first, as it may throw: then the destructor doesn't run, which undoes the rest
  headless::forgetPrefs();
  headless::clock::setZone("UTC0");
  headless::clock::set(1772445600);  // every play begins on Monday, 2 March 2026, at 10:00
  net::loginPort = servers_.loginPort();
  headless::start();
  settle();
  tellChanges();
}

Commands::~Commands() {
  net::loginPort = 0;
  headless::clock::reset();
}

const Commands::Command* Commands::findCommand(std::string_view line) {
  const Command* longest = nullptr;  // "lose connection" goes before "lose"
  for (const Command& command : commands)
    if (command.run && str(line, ' ').starts_with(str(command.name, ' ')) &&
        (!longest || longest->name.size() < command.name.size()))
      longest = &command;
  return longest;
}

// Whether the line is probably a misspelt command, such as "pres Bag".
bool Commands::beginsCommand(std::string_view line) const {
  constexpr size_t enough = 3;
  const auto word = line.substr(0, line.find(' '));
  return word.size() >= enough && word.size() < line.size() &&
         std::ranges::any_of(
             offeredCommands(),
             [&](const Command& command) { return command.run && command.name.starts_with(word); });
}

// The commands that help and errors name. Players don't read those for developers.
std::span<const Commands::Command> Commands::offeredCommands() const {
  if (traces || !byHand_) return commands;
  return {commands, std::ranges::find(commands, forDevelopers, &Command::name)};
}

const Commands::Command& Commands::find(std::string_view line) const {
  if (const Command* command = findCommand(line)) return *command;
  std::vector<std::string> names;
  for (const Command& command : offeredCommands())
    if (command.run) names.emplace_back(command.name);
  throw std::invalid_argument(str(
      "there is no command ", line.substr(0, line.find(' ')), "; there is ", headless::closest(line, names)));
}

// The control that the player has chosen from a list: by its number there, or by words that stand beside only
// one of them.
static std::optional<headless::NamedControl> chosenBy(
    std::string_view line, std::span<const headless::NamedControl> choices) {
  if (headless::isNumber(line)) {
    const double chosen = number(line);
    if (chosen < 1 || chosen > static_cast<double>(choices.size()))
      throw std::invalid_argument(str("it is a number from 1 to ", choices.size()));
    return choices[static_cast<size_t>(chosen) - 1];
  }
  const auto isMeant = [words = headless::TypedWords(line)](const headless::NamedControl& control) {
    return words.match(control.row) <= headless::NameMatch::beginnings;
  };
  if (std::ranges::count_if(choices, isMeant) != 1) return {};
  return *std::ranges::find_if(choices, isMeant);
}

void Commands::run(std::string_view line) {
  line = trimmed(line);
  if (line.empty() || line[0] == '#') return;
  const auto choices = std::exchange(choices_, {});
  const bool leaves = line == "back";  // always the device's key, also if a button is called so
  if (choices.empty() || leaves || !(chosen_ = chosenBy(line, choices)))
    return byHand_ ? runOrPress(line) : run(find(line), line);
  const std::string unclear = latestCommand_;
  run(find(unclear), unclear);
}

// Whether the player can press something of that name, also below other screens, which are closed first.
// `asWhole`: its name has to be exactly that.
static bool isToPress(std::string_view name, bool asWhole = false) {
  const auto isMeant = [&](const headless::NamedControl& control) {
    return !control.isGuess &&
           (!asWhole || headless::TypedWords(name).match(control.name) == headless::NameMatch::exact);
  };
  try {
    return std::ranges::all_of(headless::meantControls(name, headless::ControlUse::press), isMeant);
  } catch (const headless::ControlCovered& covered) {
    return std::ranges::all_of(covered.controls, isMeant);
  } catch (const std::exception&) {
    return false;
  }
}

static bool isThere(std::string_view name) {  // also below other screens
  try {
    return !headless::meantControls(name, headless::ControlUse::press)[0].isGuess;
  } catch (const headless::ControlCovered&) {
    return true;
  } catch (const std::invalid_argument&) {
    return false;
  }
}

// The button that the player means by "yes", "no" or the number of an answer, while somebody asks them or
// talks to them.
static std::optional<headless::NamedControl> answerMeant(std::string_view line) {
  const bool isNumber = headless::isNumber(line);
  if (isNumber ? !hidesMenu() || isToPress(line) : line != "yes" && line != "no") return {};
  auto answers = headless::meantControls("", headless::ControlUse::press);
  std::erase_if(
      answers, [](const headless::NamedControl& control) { return headless::widget(control.node).toggle; });
  if (isNumber) {
    constexpr size_t few = 4;  // more are the keys of a pad
    for (size_t i = 0; i < answers.size() && answers.size() <= few; ++i)
      if (line == str(i + 1)) return answers[i];
    return {};
  }
  const std::string no = ScriptCallHost::phrase("CANCEL");
  if (answers.size() != 2 || (answers[0].name == no) == (answers[1].name == no)) return {};
  return answers[(answers[0].name == no) == (line == "yes")];
}

// By hand, the name of a button is enough to press it. That goes before half a command ("look at them"),
// before a command that fails or is exactly what a button is called ("level 21"), and before those for
// developers.
void Commands::runOrPress(std::string_view line) {
  if ((chosen_ = answerMeant(line))) return run(find(pressCommand), str(pressCommand, ' ', chosen_->name));
  const Command* command = findCommand(line);
  const bool isOffered = command && command < offeredCommands().data() + offeredCommands().size();
  const bool isWhole = command && command->takes.empty() == (line == command->name);
  const bool isButton = command && !command->takes.empty() && isToPress(line, true);
  if (command && command->run == &Commands::openScreen && !isOffered &&
      !isButton)  // players who type "open X" want to press X
    if (const auto rest = trimmed(line.substr(command->name.size())); !rest.empty() && isThere(rest))
      return run(find(pressCommand), str(pressCommand, ' ', rest));
  if (!isButton && ((isWhole && isOffered) || ((isWhole || isOffered) && !isToPress(line)))) try {
      return run(*command, line);
    } catch (const std::exception&) {
      if (isOffered && (!choices_.empty() || !isToPress(line, command->takes.empty()))) throw;
    }
  try {
    if (headless::isNumber(line)) line = pressAllButLast(line);
    run(find(pressCommand), str(pressCommand, ' ', line));
  } catch (const headless::ControlMissing& missing) {
    if (!command && beginsCommand(line)) find(line);
    if (DungeonHubManager::DungeonHubPanel.isOpen() &&
        !DungeonManager::isMainCity())  // the list after a fight
      throw std::invalid_argument(str(missing.what(), "; back leads out of ", headless::placeName()));
    throw std::invalid_argument(str(missing.what(), "; help lists what else you can do"));
  }
}

void Commands::run(const Command& command, std::string_view line) {
  const auto rest = trimmed(line.substr(command.name.size()));
  if (rest.empty() && !command.takes.empty())
    throw std::invalid_argument(str("it goes: ", command.name, " ", command.takes));
  latestCommand_ = line;
  if (command.acts) shortTexts_.clear();
  if (command.acts && isByHand() && ScriptCallHost::UIIsOpenByName(PlayerInfo::BattleValueRisePanel.name)) {
    questions_ = headless::openQuestions();
    passTime(secondsToReadGains);  // it closes first: otherwise the next gain would be added to it
    if (isAskedAnew()) {
      tellChanges();  // nobody has read that yet
      throw std::invalid_argument("(First answer that.)");
    }
  }
  try {
    (this->*command.run)(rest);
  } catch (const commandArguments::WordMissing& missing) {
    throw std::invalid_argument(str(missing.what(), "; it goes: ", command.name, " ", command.takes));
  }
  if (!command.acts) return;
  settle();
  if (isByHand()) {
    if (command.run == &Commands::press) uncoverNews();
    goOn();
  }
  const bool hasPrinted = tellChanges();
  if (!isHushed() && !isStory()) tellOutcome(command, hasPrinted);
}

void Commands::tellOutcome(const Command& command, bool hasPrinted) {
  const bool fights = std::exchange(fightToldAt_, servers_.fightSince()) != servers_.fightSince() &&
                      servers_.isPlayerFighting();
  if (fights && isByHand()) {
    constexpr double aMinute = 60;
    const double end = servers_.fightEndTime();
    const bool isLong = end - servers_.fightSince() > aMinute;
    const std::string until = isLong ? timer::timeToMinute(std::ceil(end / aMinute) * aMinute) : "";
    if (isLong)
      out_ << "(You fight. It goes on until " << until << ": \"wait until " << until
           << "\" lets it pass, \"win\" or \"lose\" ends it now.)\n";
    else
      out_
          << (std::exchange(knowsFights_, true) ? "(You fight.)\n"
                                                : "(You fight. It takes a minute: \"wait 60\" lets it pass, "
                                                  "\"win\" or \"lose\" ends it now.)\n");
  }
  if (byHand_ && command.run == &Commands::back && isAsking())
    out_ << "(Press your answer: back again would only close the question.)\n";
  if (command.run == &Commands::wait && std::exchange(isAsked_, false))
    out_ << "(You wait no longer: this wants an answer.)\n";
  if (command.run != &Commands::press) return;
  if (isByHand() && std::ranges::any_of(happened_.sceneRequests, leadsToSpot)) {
    out_ << "You go there. \"what is here\" shows what to do.\n";
    return;
  }
  if (hasPrinted) return;
  if (const auto pad = headless::topmost(watch_.screens()); typesInto_ && !traces)
    out_ << asTold(pad, pad) << "\n";
  else if (std::ranges::any_of(happened_.sceneRequests, isWalk)) out_ << "You go there.\n";
  else if (const auto hint = headless::screenIn(watch_.screens(), "GuidePanel"); !hint.empty() && isByHand())
    out_ << asTold(hint, hint) << "\n";                          // a guide waits to be read
  else if (!happened_.sceneRequests.empty()) out_ << "Done.\n";  // only the scene would show it
  else if (isOn_) out_ << "That is chosen already.\n";
  else if (happened_.sent.empty() || playing_.empty()) out_ << "Nothing happens.\n";
}

void Commands::answerAsAtFirst() {
  static std::once_flag areRight;
  std::call_once(areRight, checkAnswerNames, "app/servers");
  servers_.forgetAnswers();
  for (const fs::path& file : std::set<fs::path>(fs::directory_iterator("app/servers"), {}))
    if (file.extension() == ".play") play(file.string());
}

void Commands::handOver() {
  byHand_ = true;
  shortTexts_.clear();
  keepTime();  // in plays the game's clock gets ahead of the servers'
  servers_.forgetLaterAnswers();
  servers_.preferOwnAnswers([this] { answerAsAtFirst(); });
  if (PlayerInfo::me().id) {  // a story opens only the functions that it tells of
    servers_.send("{open city}");
    servers_.openReachedFunctions();
  }
  goOn();
  tellChanges();
}

bool Commands::isAskedAnew() const {
  return !AssistantManager::assistantIsPlaying() &&  // the assistant answers by itself
         !std::ranges::includes(questions_, headless::openQuestions());
}

// Gives answers that are due while the player still waits: a question that comes with them may soon be gone.
bool Commands::bringDueAnswers() {
  if (!servers_.bringDueAnswers()) return false;
  settle();
  return isAsked_ = isAskedAnew();
}

bool Commands::letServersGoOn() {
  const bool fought = servers_.isPlayerFighting();
  if (!servers_.goOn()) return false;
  settle();
  passTime(secondsToResult);
  return fought && !servers_.isPlayerFighting();
}

void Commands::goOn() {
  for (; playerProgress_.isHunting(); playerProgress_.beatMonster()) wait("10");
  letServersGoOn();
  if (ScriptCallHost::UIIsOpenByName(CommonNotice::GotItemsPanel.name)) passTime(secondsToReadGains);
  constexpr double wheelTurns = 4;  // then it shows the prize
  if (servers_.takeIfSent("U2GS_rouletteDraw()")) passTime(wheelTurns);
  constexpr int rounds = 20;  // each round may lead to something new
  for (int round = 0; round < rounds && playerProgress_.goOn(); ++round) settle();
  exchange();  // what was asked a moment ago may still be answered
  if (servers_.refuse()) settle();
  constexpr double aMoment = 1;  // some notices come a little later, but belong to what the player did
  passTime(aMoment);
  constexpr double loveTaskCelebrated = 13;  // then the player is led to the next one
  if (ScriptCallHost::UIIsOpenByName(LoveTaskManager::LoveTaskCelebrationPanel.name))
    passTime(loveTaskCelebrated);
  // Waits until nobody speaks any more.
  for (int left = 10; headless::isSpeaking() && left > 0; --left) passTime(aMoment);
  const bool waits = net::isWaiting();
  if (exchange() && waits) settle();  // the answer, such as a map, is there before they go on
}

bool Commands::isHushed() const {
  return (brief && playing_.size() > 1) || story_ == Story::ahead || story_ == Story::skipped;
}

void Commands::play(std::string_view name) {
  const fs::path file = playFile::find(name);
  if (std::ranges::find(playing_, file) != playing_.end())
    throw std::runtime_error(str(name, " plays itself"));
  if (playing_.empty() && waitForReader && playFile::tellsStory(file)) {
    story_ = Story::ahead;
    screensAtStoryStart_ = watch_.screens();
  }
  playing_.push_back(file);
  auto end = [this] {
    playing_.pop_back();
    if (playing_.empty() && std::exchange(story_, Story::none) == Story::skipped && !quits) look("all");
  };
  for (const auto& [number, line] : playFile::linesOf(file)) {
    try {
      const Command& command = find(line);
      if (command.acts && !isHushed() && (tellsCode() || showsToPlayers(command)))
        out_ << "\n> " << line << "\n";
      run(command, line);
    } catch (const std::exception& failure) {
      end();
      throw std::runtime_error(str(file.string(), ":", number, ": ", failure.what()));
    }
  }
  end();
}

// Whether players read that line of a play: it says what a player does, not how servers or time go on.
// press() prints a line of its own.
bool Commands::showsToPlayers(const Command& command) {
  return &command < std::ranges::find(commands, forTheImpatient, &Command::name) &&
         command.run != &Commands::press && command.run != &Commands::wait;
}

void Commands::passTime(double seconds) {
  headless::passSeconds(seconds);
  if (byHand_) keepTime();
}

void Commands::keepTime() { headless::clock::set(std::max(Clock::Now(), timer::time())); }

void Commands::settle() {
  constexpr int rounds = 20;  // a game may ask its servers again and again
  exchange();
  for (int round = 0; round < rounds; ++round) {
    bool mapLoads;  // records that come meanwhile are handled only then
    do {
      mapLoads = GameSceneManager::IsLoading();
      if (mapLoads && !byHand_) headless::clock::set(Clock::Now() + 0.25);
      passTime(0.25);
    } while (mapLoads);
    if (!exchange() && !GameSceneManager::IsLoading()) return;
  }
}

// Game and servers run in this process, so their counters say when everything has arrived. What was lost with
// a connection is waited for once. Only looks are counted, not time, as a busy machine may be slow. Two that
// never stop talking are cut short.
bool Commands::exchange() {
  bool any = false;
  std::pair<int64_t, int64_t> missing;
  constexpr int patience = 3000;  // looks; within one machine nothing takes so long
  for (int looks = 0; looks < patience; ++looks) {
    bool moved = servers_.update();
    moved |= net::update();
    any |= moved;
    auto game = net::traffic(), servers = servers_.traffic();
    missing = {game.sent - servers.received, servers.sent - game.received};
    if (!moved && (missing == recordsLost_ || missing == std::pair<int64_t, int64_t>())) break;
    if (!moved) std::this_thread::sleep_for(std::chrono::microseconds(50));
  }
  recordsLost_ = missing;
  return any;
}

std::string Commands::whereabouts() const {
  constexpr std::string_view days[] = {"Mon", "Tue", "Wed", "Thu", "Fri", "Sat", "Sun"};
  const std::string name = headless::placeName();
  return str(days[timer::dayOfWeek() - 1], ' ', timer::timeToMinute(), name.empty() ? "" : ", ", name);
}

void Commands::loseConnection(std::string_view) {
  headless::loseConnection();
  if (!byHand_ || !PlayerInfo::me().id) return;  // plays say themselves what the servers send then
  settle();
  servers_.welcomeBack();
}

void Commands::back(std::string_view) {
  if (!headless::pressBack()) throw std::runtime_error("there is nothing to go back from");
}

void Commands::wait(std::string_view time) {
  constexpr double aDay = 86400, aMinute = 60;
  const double seconds = std::clamp(duration(time), 0.0, aDay);
  if (!byHand_) headless::clock::set(Clock::Now() + seconds);
  questions_ = headless::openQuestions();
  isAsked_ = false;
  constexpr double takesAMoment = 3600;
  if (seconds >= takesAMoment && isByHand() && terminal::isThere()) out_ << "(Time passes ...)" << std::endl;
  if (seconds > aMinute) return passQuickly(seconds);
  constexpr double step = 0.25;
  for (double left = seconds; left > 0; left -= step) {
    passTime(std::min(left, step));
    exchange();
    if (!isByHand()) continue;
    if (bringDueAnswers()) return;
    if (net::isWaiting() && playerProgress_.goOn()) settle();
  }
  if (isByHand()) letServersGoOn();
}

// Lets a long time pass in frames of a second or more.
void Commands::passQuickly(double seconds) {
  constexpr int aMonster = 10, aMinute = 60;
  constexpr int aTry = 5;               // in longer frames the assistant gives up what it has just begun
  constexpr double mostForFight = 600;  // whoever waits longer doesn't wait for the fight to end
  const bool isForFight = servers_.isPlayerFighting() && seconds <= mostForFight;
  const double until = Clock::Now() + seconds;
  exchange();                           // brings what was asked before
  for (int second = 0; seconds > 0;) {  // the last minutes pass in smaller steps
    const int quickest = JobRunner::job() ? aTry : aMonster;
    const int longest = !isByHand() ? 1 : seconds > mostForFight ? quickest : 2;
    const int most = longest - second % longest;  // so that each tenth second ends a frame
    second += most;
    const auto before = net::traffic();
    const double step = std::min<double>(seconds, most);
    headless::runFrame(step);
    if (byHand_) keepTime();
    if (net::traffic().sent != before.sent) exchange();
    seconds = byHand_ ? until - Clock::Now() : seconds - 1;  // answers take their time, too
    const bool hunts = playerProgress_.isHunting();
    if (isByHand() && (servers_.isPlayerFighting() || second % aMonster == 0) && bringDueAnswers()) return;
    if (!isByHand() || (second % (hunts ? aMonster : aMinute) && !net::isWaiting())) continue;
    if (hunts && second % aMonster == 0) playerProgress_.beatMonster();
    const bool hasEnded = letServersGoOn();
    if (playerProgress_.goOn()) settle();
    if (!hasEnded || seconds <= 0) continue;
    if (isForFight) {  // they want to read how it ended, and go on from there
      out_ << "(You wait no longer: the fight is over.)\n";
      return;
    }
    tellChanges();  // the end may have closed before they look
  }
  if (isByHand()) letServersGoOn();
}

void Commands::walk(std::string_view) {
  headless::noteRequest("walk");
  headless::leavePlace();
}
void Commands::logOut(std::string_view) { AntiAddictionManager::returnToLogin(); }

// Whether it is a window in front of the player: neither the menu or what else stands beside the map, nor
// covered by another.
static bool isWindow(std::string_view screen) {
  const std::string_view name = headless::nameOf(screen);
  const UIScene scene = headless::findScreen(name);
  return scene && !headless::standsBesideMap(name) && headless::takesPresses(scene) &&
         headless::screenAbove(scene).empty();
}

void Commands::look(std::string_view at) {
  // "look at somebody" is no command: it is looked for among the buttons.
  if (at.starts_with("at ")) return press(str("look ", at));
  heading_.clear();
  const size_t most = std::exchange(mostRows_, watch_.screens().size());  // all of them
  const auto screens = headless::screensIn(watch_.screens());
  const bool isAll = traces || at == "all", hasWindow = std::ranges::any_of(screens, isWindow);
  for (auto screen : screens)
    if (!isEmpty(screen) &&
        (isAll ? traces || !headless::isPicture(screen) : isTold(screen) && (!hasWindow || isWindow(screen))))
      out_ << asTold(screen, screen) << "\n";
  mostRows_ = most;
}

void Commands::sendFromServer(std::string_view records) { servers_.send(records); }

void Commands::winFight(std::string_view) { endFight(true); }
void Commands::loseFight(std::string_view) { endFight(false); }
void Commands::endFight(bool won) {
  servers_.endFight(won);
  settle();
  passTime(secondsToResult);
}

void Commands::reachLevel(std::string_view level) {
  const auto reached = static_cast<int64_t>(number(level));
  const int64_t now = PlayerInfo::myLevel();
  if (byHand_ && reached <= now) throw std::invalid_argument(str("level ", now, " is reached already"));
  servers_.raiseLevelTo(reached);
}

void Commands::setAnswer(std::string_view requestAndRecords) {
  size_t colon = std::min(requestAndRecords.find(':'), requestAndRecords.size());
  servers_.addAnswer(
      trimmed(requestAndRecords.substr(0, colon)),
      requestAndRecords.substr(std::min(colon + 1, requestAndRecords.size())));
}

void Commands::setNamedText(std::string_view nameAndText) {
  const size_t colon = nameAndText.find(':');
  if (colon == nameAndText.npos) throw WordMissing("\":\" is missing");
  servers_.nameText(trimmed(nameAndText.substr(0, colon)), trimmed(nameAndText.substr(colon + 1)));
}

void Commands::say(std::string_view text) {
  if (std::exchange(story_, story_ == Story::ahead ? Story::told : story_) == Story::ahead)
    for (auto screen : headless::screensIn(watch_.screens()))  // the story begins there
      if (!isMenu(screen) && !isEmpty(screen) &&
          screensAtStoryStart_.find(screen) == screensAtStoryStart_.npos)
        out_ << asTold(screen, screen) << "\n";
  if (isHushed()) return;
  out_ << "\n" << text << "\n";
  if (isStory() && !waitForReader()) story_ = Story::skipped;
}

void Commands::expectText(std::string_view text) {
  if (shortTexts_.find(text) == text.npos && watch_.screens().find(text) == text.npos)
    throw std::runtime_error(
        str("expected text: ", text, "\nactual:\n", shortTexts_, harmless(std::string(watch_.screens()))));
}

void Commands::expectNoText(std::string_view text) {
  if (shortTexts_.find(text) != text.npos || watch_.screens().find(text) != text.npos)
    throw std::runtime_error(
        str("expected no text: ", text, "\nactual:\n", shortTexts_, harmless(std::string(watch_.screens()))));
}

void Commands::expectSent(std::string_view record) { servers_.expect(record); }

void Commands::showLog(std::string_view) {
  const auto& lines = headless::log::lines();
  for (auto line = lines.end() - std::min<ptrdiff_t>(std::ssize(lines), 20); line != lines.end(); ++line)
    out_ << harmless(inOneLine(line->text)) << "\n";
}

void Commands::toggleTrace(std::string_view) {
  traces = !traces;
  out_
      << (traces ? "From now on you read what developers do. Another trace ends that.\n"
                 : "Players don't read that.\n");
}

void Commands::help(std::string_view all) {
  for (const Command& command : commands) {
    if (command.name == forDevelopers && all != "all" && !traces) break;
    if (!command.run) {
      out_ << "\n" << command.name << "\n";
      continue;
    }
    std::string use = str("  ", command.name, " ", command.takes);
    use.resize(std::max<size_t>(use.size() + 1, 32), ' ');
    out_ << use << command.does << "\n";
    if (!command.takes.empty()) out_ << std::string(32, ' ') << command.example << "\n";
  }
  if (byHand_ && isToPress("help", true))
    out_ << "\nThe screen before you has a help of its own: type \"press help\".\n";
}

void Commands::quit(std::string_view rest) {
  if (!rest.empty()) throw std::invalid_argument("\"quit\" alone leaves the game");
  quits = !byHand_ || !PlayerInfo::me().id || std::exchange(knowsEnd_, true);
  if (!quits) out_ << "Your characters are there only while the game runs. Type quit again to leave them.\n";
}

}  // namespace layer
