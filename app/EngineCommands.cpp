/*
 * Turns the text of a command into what the engine would otherwise do to the game, such as opening
 * a screen, calling a function, or reporting fighters, downloads and tasks. The methods cut their
 * argument with the helpers of commandArguments and pass the parts on to the headless engine or
 * the script host. A screen, function or kind that isn't known ends in std::invalid_argument.
 */
#include <iomanip>
#include <sstream>

#include "app/CommandArguments.h"
#include "app/Commands.h"
#include "app/Inspiration.h"
#include "config/Chains.h"
#include "core/Module.h"
#include "core/str.h"
#include "headless/Battle.h"
#include "headless/Buffs.h"
#include "headless/Downloads.h"
#include "headless/Platform.h"
#include "headless/Tasks.h"
#include "host/Screens.h"
#include "screens/PanelScript.h"
#include "shared/player/Me.h"

namespace layer {

// Commands that do what the engine would do.

using namespace commandArguments;

// An exact name beats partial ones, whatever the order of the panels. With Bag and BagSell, "Bag"
// opens the first, "Sell" the second, and "Ba" fits both and throws.
void Commands::openScreen(std::string_view screen) {
  std::vector<std::pair<std::string, std::string_view>> all, alike;  // names and paths
  for (auto panel : panelClasses()) {
    if (panel->takesArgument) continue;  // only the game knows what to hand it
    const std::string_view path = panel->modulePath;
    // Without a slash rfind() gives npos, and npos + 1 wraps to 0, so the whole path becomes the
    // name.
    all.emplace_back(path.substr(path.rfind('/') + 1), path);
    if (all.back().first == screen) alike = {all.back()};
    else if (
        all.back().first.find(screen) != std::string::npos && (alike.empty() || alike[0].first != screen))
      alike.push_back(all.back());
  }
  if (alike.size() == 1) {
    ScriptCallHost::TryOpenUIScene(alike[0].first, Chains::aboveMainMenu, alike[0].second);
    return;
  }
  std::vector<std::string> names;
  for (const auto& [name, path] : alike.empty() ? all : alike) names.push_back(name);
  throw std::invalid_argument(
      str(alike.empty() ? "there is no screen " : "there are several screens ", screen, "; there is ",
          headless::closest(screen, names)));
}

void Commands::callAsHost(std::string_view functionAndArguments) {
  std::istringstream words{std::string(functionAndArguments)};
  std::string function, word;
  words >> function;
  std::vector<Value> arguments;
  // Skipping blanks before the test for the end keeps a trailing space from adding one more
  // argument.
  while (!(words >> std::ws).eof()) {
    // Must look before std::quoted removes the quotes: a quoted "5" stays text, while a bare 5
    // goes through argument().
    const bool isText = words.peek() == '"';
    words >> std::quoted(word);
    arguments.push_back(isText ? Value(word) : argument(word));
  }
  if (!findFunction(function)) throw std::invalid_argument(str("there is no function ", function));
  callByPath(function, arguments);
}

void Commands::setPlatform(std::string_view name) { headless::platform().name = name; }

void Commands::putBuffOnPlayer(std::string_view idForSeconds) {
  auto [id, seconds] = cutInTwo(idForSeconds, " for ");
  headless::addBuff(static_cast<int64_t>(number(id)), number(seconds));
}

void Commands::addFighter(std::string_view whoWithLife) {
  using BattleManager::Fighter;
  const auto [who, points] = cutInTwo(whoWithLife, " with ");
  const auto [kind, id] = cutInTwo(who, " ");
  const auto [life, most] = cutInTwo(points, " of ");
  // Must keep the order of Fighter::Kind, since the position found here is cast to it. "player 12
  // with 300 of 500" gives position 1, entity 12, life 300 and mostLife 500.
  constexpr std::string_view kinds[] = {"self", "player", "mirror"};
  const auto found = std::ranges::find(kinds, kind);
  if (found == std::end(kinds)) throw std::invalid_argument(str("nobody is a ", kind));
  headless::setFighter(
      {.entity = {static_cast<int64_t>(number(id))},
       .kind = Fighter::Kind(found - kinds),
       .life = number(life),
       .mostLife = number(most)});
}

void Commands::inspirePlayer(std::string_view column) {
  inspire(PlayerInfo::me().id, static_cast<int64_t>(number(column)));
}

void Commands::fall(std::string_view killer) { headless::killPlayer(killer); }
void Commands::rise(std::string_view) { headless::revivePlayer(); }
void Commands::kill(std::string_view experience) {
  const auto gained = static_cast<int64_t>(number(experience));
  headless::killMonster(gained);
  // Before handOver() only killMonster() hears of the experience, and no gain is sent from here.
  if (byHand_) servers_.send(str("gain([[", Character::experience, ", ", gained, "]])"));
}

void Commands::setDownloaded(std::string_view sizeOfTotal) {
  constexpr double megabyte = 1024 * 1024;
  const auto [size, total] = cutInTwo(sizeOfTotal, " of ");
  auto& downloads = headless::downloads();
  downloads.size = static_cast<int64_t>(number(size) * megabyte);
  downloads.total = static_cast<int64_t>(number(total) * megabyte);
  // "5 of 20" leaves this true, "20 of 20" makes it false.
  downloads.remains = downloads.size < downloads.total;
}

// A new task replaces the one of its kind. One of the guild also raises guildSchedule, from which
// PlayerProgress::countMissed() works out how many guild tasks are left.
void Commands::giveOrEndTask(std::string_view kindAndId) {
  auto [kind, id] = cutInTwo(kindAndId, " ");
  const HostTaskManager::Task task{.id = static_cast<int64_t>(number(id))};
  auto& tasks = headless::tasks();
  if (kind == "done") return headless::completeTask(task.id);
  if (kind == "story") tasks.main = task;
  else if (kind == "bounty") tasks.bounty = task;
  else if (kind == "guild") tasks.guild = task, ++tasks.guildSchedule;
  else throw std::invalid_argument(str("a task is of the story, bounty or guild, not ", kind));
  // Reached only with a new task: "done" has returned by now, and an unknown kind has thrown.
  headless::tellTasksChanged();
}

}  // namespace layer
