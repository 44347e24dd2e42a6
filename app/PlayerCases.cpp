/*
 * Reads test cases from text files, plays each in a game of its own, and reports those that end
 * otherwise than written. The case files are cut into named cases, while the shorthand commands
 * that "let" defines are gathered from all files first. A case then runs line by line: commands go
 * to the game, whose answers pile up in one text stream, and "expect" lines compare belongings and
 * that text with a snapshot taken earlier. Whatever goes wrong is thrown as an exception, which
 * ends that case only; the next one still runs.
 */
#include "app/PlayerCases.h"

#include <filesystem>
#include <iostream>
#include <map>
#include <sstream>
#include <vector>

#include "app/CommandArguments.h"
#include "app/CommandOutput.h"
#include "app/Commands.h"
#include "app/PlayFile.h"
#include "app/ToldText.h"
#include "core/lookUp.h"
#include "core/seed.h"
#include "core/str.h"
#include "core/textAndNumbers.h"
#include "headless/Captions.h"
#include "headless/Overlap.h"
#include "host/Items.h"
#include "schema/Host.h"
#include "shared/cells/ItemDisplay/ItemKinds.h"
#include "shared/player/Me.h"

namespace layer {
namespace {

namespace fs = std::filesystem;

// Relative, so the program has to be started in the directory that holds app/.
const fs::path folder = "app/servers";
constexpr std::string_view ending = ".cases";

struct Case {
  std::string name;
  std::vector<playFile::Line> lines;
};

// What stands behind the first words of a line; nothing if it begins otherwise.
std::optional<std::string_view> behind(std::string_view words, std::string_view line) {
  // The blank added to both sides makes only whole words match: "let" fits "let all join" and a
  // bare "let", but not "letter".
  if (!str(line, ' ').starts_with(str(words, ' '))) return {};
  return trimmed(line.substr(words.size()));
}

// "let friends: friends and mail; take all": the name, and what is typed for it. "let all join" is a command.
std::optional<std::pair<std::string_view, std::string_view>> wayIn(std::string_view line) {
  const auto way = behind("let", line);
  // Whichever of the two signs comes first decides. In "let friends: friends and mail; take all"
  // it is the colon, so this is a definition; with a semicolon first, or neither sign, the line
  // stays a command.
  const size_t colon = way ? way->find_first_of(":;") : line.npos;
  if (colon == line.npos || (*way)[colon] == ';') return {};
  return std::pair(way->substr(0, colon), trimmed(way->substr(colon + 1)));
}

std::vector<Case> casesOf(const fs::path& file) {
  std::vector<Case> cases;
  // Definitions are skipped wherever they stand, even inside a case, since allWays() collects
  // them. Any other line before the first "case" is an error.
  for (playFile::Line& line : playFile::linesOf(file))
    if (const auto name = behind("case", line.text)) cases.push_back({std::string(*name), {}});
    else if (wayIn(line.text)) continue;
    else if (!cases.empty()) cases.back().lines.push_back(std::move(line));
    else throw std::invalid_argument(str(file.string(), ":", line.number, ": first comes \"case NAME\""));
  return cases;
}

// What is typed for {NAME}, from all files.
using Ways = std::map<std::string, std::string, std::less<>>;
Ways allWays() {
  Ways ways;
  for (const auto& file : fs::directory_iterator(folder))
    if (file.path().extension() == ending)
      for (const playFile::Line& line : playFile::linesOf(file))
        if (const auto way = wayIn(line.text); way && !ways.insert(*way).second)
          throw std::invalid_argument(
              str(file.path().string(), ":", line.number, ": another way has that name"));
  return ways;
}

// How many the player has of everything, by its name.
using Belongings = std::map<std::string, int64_t, std::less<>>;
Belongings belongings() {
  Belongings all{{"Battle value", PlayerInfo::me().battleValue}, {"Level", PlayerInfo::me().level}};
  // Different items may bear the same name, so their counts are added up under it.
  for (const auto& [item, count] : commandOutput::allItems()) all[ScriptCallHost::GetItemName(item)] += count;
  return all;
}

// Of several items with that name it is the one for the player's career.
int64_t itemCalled(std::string_view name) {
  constexpr int64_t first = 1000;  // below, numbers stand for currencies
  int64_t found = 0;
  for (const auto& item : ItemData.rows())
    if (item.ID >= first && item.Name == name && (!found || ItemDisplay::isForOwnCareer(item.ID)))
      found = item.ID;
  if (!found) throw std::invalid_argument(str("there is no item ", name));
  return found;
}

// Whoever needs another player begins with a play.
constexpr std::string_view usualBeginning =
    "level 60; press GuidePanel/Btn_Next; gain 50000 Coins, 50000 Diamonds, 50000 Bound diamonds, 90 Sweep "
    "ticket, 9 Entry pass, 20 Hunter's ticket";

// Plays a case, and throws what went otherwise than it says.
class CasePlayer {
 public:
  explicit CasePlayer(const Ways& ways) : ways_(ways) {}

  void play(const Case& one) {
    const auto play = one.lines.empty() ? std::nullopt : behind("play", one.lines[0].text);
    // Seeded before the game begins, so that chance doesn't depend on which cases were played
    // earlier.
    math::seed(1);
    game_.play(play.value_or("first"));
    game_.handOver();
    if (!play) type(usualBeginning);
    out_.str({});  // only what the case itself does is told
    // Has to follow the clearing of the output, because it notes the length of the text as the
    // place to read from.
    lookAnew();
    for (const auto& [number, line] : std::span(one.lines).subspan(play ? 1 : 0)) try {
        run(line);
      } catch (const std::exception& failure) {
        throw std::runtime_error(str(number, ": ", failure.what()));
      }
    // A case may not end on a command that still waits for a choice.
    if (!unclear_.empty()) throw std::runtime_error(str("nothing tells which one is meant: ", unclear_));
  }
  std::string_view told() const { return out_.view(); }

 private:
  void run(std::string_view line) {
    if (const auto expected = behind("expect", line)) {
      expect(*expected);
      isCompared_ = true;
    } else if (const auto given = behind("given", line)) {
      type(*given);
      lookAnew();
    } else {
      // Several "expect" lines in a row are measured against the same snapshot. Only the first
      // command after them takes a new one, before it runs.
      if (isCompared_) lookAnew();
      type(line);
    }
  }

  void type(std::string_view commands) {
    for (const auto part : split(commands, ";")) {
      const auto command = trimmed(part);
      // A name in braces is replaced by its commands, which go through here again and so may hold
      // further names, "gain" or "can't". For "{friends}" the substring drops both braces.
      if (command.starts_with('{')) type(wayCalled(command.substr(1, command.size() - 2)));
      else if (command == "home") closeWindows();
      else if (const auto goods = behind("gain", command)) gain(*goods);
      else if (const auto refused = behind("can't", command)) tryInVain(*refused);
      else runInGame(command);
    }
  }
  std::string_view wayCalled(std::string_view name) const {
    const auto way = ways_.find(name);
    if (way == ways_.end()) throw std::invalid_argument(str("no \"let\" says what {", name, "} is"));
    return way->second;
  }
  void runInGame(std::string_view command) {
    out_ << "\n" << game_.whereabouts() << " > " << command << "\n";
    // Measured after the heading is written, so that what is compared below is the game's answer
    // alone.
    const size_t from = told().size();
    // Takes the open question, if there is one, and clears it: this command has to settle it. A
    // first unclear command is only noted, but a second in a row fails the case. After the answer,
    // the game's latest command must be the unclear one again.
    const std::string unclear = std::exchange(unclear_, {});
    try {
      game_.run(command);
    } catch (const std::exception& failure) {
      if (!game_.asksWhichOne() || !unclear.empty())
        throw std::runtime_error(str(command, ": ", failure.what()));
      out_ << failure.what() << "\n";
      unclear_ = game_.latestCommand();  // the next command chooses one
      return;
    }
    if (!unclear.empty() && game_.latestCommand() != unclear)
      throw std::runtime_error(str(command, ": this doesn't tell which one ", unclear, " means"));
    const std::string_view came = told().substr(from);
    // A command without effect counts as a failure, so a case can't pass over a press that did
    // nothing.
    if (came == "Nothing happens.\n" || came == "That is chosen already.\n")
      throw std::runtime_error(str(command, ": ", came));
  }
  void tryInVain(std::string_view command) {
    // Here the exception is the success, and that includes a command that had no effect. A command
    // that merely asks which one is meant doesn't throw, so it counts as done.
    try {
      runInGame(command);
    } catch (const std::exception& failure) {
      out_ << failure.what() << "\n";
      return;
    }
    throw std::runtime_error(str("this can be done: ", command));
  }
  void gain(std::string_view goods) {  // "3 Berries, 1 Silver ring"
    std::string rows;
    for (const auto part : split(goods, ",")) {
      const auto good = trimmed(part);
      const size_t blank = good.find(' ');
      // Only the first blank separates count and name, so names may have blanks: "3 Berries, 1
      // Silver ring" becomes "[ID, 3], [ID, 1]", with the IDs that itemCalled() finds.
      rows +=
          str(rows.empty() ? "" : ", ", "[", itemCalled(good.substr(blank + 1)), ", ", good.substr(0, blank),
              "]");
    }
    runInGame(str("server sends gain([", rows, "])"));
  }
  void closeWindows() {
    constexpr int most = 9;
    // Ends as soon as there is nothing to go back from; the limit keeps a screen that always
    // accepts "back" from holding the case forever.
    for (int i = 0; i < most && headless::pressBack(); ++i) game_.run("wait 1");
  }

  // What is expected from here on has to come from here on.
  void lookAnew() {
    before_ = belongings();
    readFrom_ = told().size();
    isCompared_ = false;
  }
  void expect(std::string_view expected) const {
    const std::string_view now = told().substr(readFrom_);
    if (const auto text = behind("no text", expected)) {
      if (tells(now, *text)) throw std::runtime_error(str("the game has told: ", *text));
    } else if (const auto text = behind("text", expected)) {
      if (!tells(now, *text)) throw std::runtime_error(str("the game hasn't told: ", *text));
    } else {
      for (const auto change : split(expected, ","))
        if (!hasChanged(trimmed(change)))
          throw std::runtime_error(str("expected ", trimmed(change), "; came ", changesText()));
    }
  }

  std::string changesText() const {
    std::string text;
    for (const auto& [name, change] : changes())
      text += str(text.empty() ? "" : ", ", change > 0 ? "+" : "", change, ' ', name);
    return text.empty() ? "nothing" : text;
  }
  Belongings changes() const {
    Belongings changes = belongings();
    // Subtracting also creates entries for what is gone entirely: 3 Berries before and none now
    // gives -3. Entries that come to zero are dropped.
    for (const auto& [name, count] : before_) changes[name] -= count;
    std::erase_if(changes, [](const auto& change) { return !change.second; });
    return changes;
  }
  // "more Coins", "less Coins", "same Coins", or "2 more Berries"
  bool hasChanged(std::string_view expected) const {
    std::optional<int64_t> exactly;
    size_t blank = expected.find(' ');
    // "2 more Berries" gives exactly = 2 and leaves "more Berries"; with "less" the change must
    // then be -2. Without a number any gain or loss will do.
    if (headless::isNumber(expected.substr(0, blank))) {
      exactly = toWhole(expected.substr(0, blank));
      expected.remove_prefix(blank + 1);
      blank = expected.find(' ');
    }
    const auto way = expected.substr(0, blank);
    const auto name = expected.substr(blank + 1);
    const int64_t change = valueAt(changes(), name);
    if (way == "more") return exactly ? change == *exactly : change > 0;
    if (way == "less") return exactly ? change == -*exactly : change < 0;
    // A misspelt name would look unchanged, so a name the player had nothing of must at least be
    // that of an item.
    if (way == "same") return !change && (before_.contains(name) || itemCalled(name));  // or it throws
    throw std::invalid_argument(str("it goes: expect more Coins, less Coins or same Coins, not ", expected));
  }

  const Ways& ways_;
  std::ostringstream out_;
  // Declared after out_, which it is given at construction and which has to outlive it.
  Commands game_{out_, false};
  std::string unclear_;  // the latest command, if it fits several things
  Belongings before_;
  size_t readFrom_ = 0;
  bool isCompared_ = false;  // the latest line told what is expected
};

}  // namespace

bool playerCases::check(std::string_view name, std::string_view words) {
  const fs::path file = folder / str(name, ending);
  const Ways ways = allWays();
  int played = 0, failed = 0;
  for (const Case& one : casesOf(file)) {
    if (one.name.find(words) == one.name.npos) continue;
    ++played;
    std::cout << one.name << std::endl;  // tells which one it was if the game crashes or hangs
    // A new player for each case, so nothing carries over from the game before.
    CasePlayer player(ways);
    std::string failure;
    try {
      player.play(one);
    } catch (const std::exception& error) {
      failure = error.what();
    }
    // The whole text is printed for a failure, or whenever cases were picked by words.
    if (!words.empty() || !failure.empty()) std::cout << player.told() << "\n";
    if (!failure.empty())
      ++failed, std::cout << one.name << "\n" << file.string() << ":" << failure << "\n\n";
  }
  std::cout << failed << " of " << played << " cases fail\n";
  // If no case has the words in its name, that is no success either.
  return played && !failed;
}

}  // namespace layer
