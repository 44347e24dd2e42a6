// Checks that players pay only prices that they have read. Here no two prices are the same. Ahead of each
// press of every play, and up to six presses on from its end, all buttons are pressed in copies of the game:
// by a player who has plenty of everything, and by one who has only diamonds, which stand in for what is
// missing. It fails on what no player should meet:
//
//   paid     a sum that none of the latest three screens has told, not even as a multiple of a price
//   got      the same for the amount that a shop gives
//   nothing  a request that costs something has brought nothing, though the button promises something,
//            "Congratulations" shows, or nothing else has come of the press
//
//   told [PLAY...]    without names all of them

#include <filesystem>
#include <fstream>
#include <iostream>
#include <regex>
#include <sstream>

#include "app/BattleValueParts.h"
#include "app/Commands.h"
#include "app/PlayFile.h"
#include "app/RecordNotation.h"
#include "config/Table.h"
#include "core/seed.h"
#include "core/textAndNumbers.h"
#include "headless/Captions.h"
#include "headless/GameStates.h"
#include "headless/ObservedChanges.h"
#include "headless/Overlap.h"
#include "headless/PlayerView.h"
#include "host/Networker.h"
#include "shared/player/CurrencyItem.h"
#include "shared/player/Me.h"
#include "tools/walk/Copy.h"
#include "tools/walk/belongings.h"
#include "tools/walk/buttonsAndScreens.h"

using namespace layer;

namespace {

using namespace walk;

// Prices

struct Column {
  std::string table, name;
  auto operator<=>(const Column&) const = default;
};
// The columns with prices: those that rules in app/servers take.
std::set<Column> columnsOfPrices() {
  std::set<Column> all{{"ConsumptionTime", "CostCurrCons"}};
  const Column shownByAnother{"EquipGhostNew", "ActivationItem"};
  for (const auto& entry : std::filesystem::directory_iterator("app/servers")) {
    std::ifstream file(entry.path());
    const std::string text(std::istreambuf_iterator<char>(file), {});
    auto eachRule = [&](std::string_view begin, auto does) {
      for (size_t at = 0; (at = text.find(begin, at)) != text.npos; at += begin.size())
        does(recordNotation::partsOf(recordNotation::firstOf(std::string_view(text).substr(at))));
    };
    auto add = [&](std::string_view table, std::string_view column) {
      all.emplace(std::string(table), std::string(column));
    };
    eachRule("grow(", [&](const auto& parts) {  // grow(GS2U_PetUpdate(...), m_star, PetStar.NeedItem)
      if (parts.size() > 2)
        add(parts[2].substr(0, parts[2].find('.')), parts[2].substr(parts[2].find('.') + 1));
    });
    eachRule("pay(", [&](const auto& parts) {  // pay([{TowerDefPro(m_batch).CallBossConsume}])
      if (parts.empty()) return;
      const std::string_view price = parts[0];
      const size_t begin = price.find('{') + 1, key = price.find('(', begin), dot = price.rfind(").");
      if (begin && key < dot && dot != price.npos)
        add(price.substr(begin, key - begin), price.substr(dot + 2, price.rfind('}') - dot - 2));
    });
  }
  all.erase(shownByAnother);
  return all;
}

struct TableKeys : AnyTable {
  static void each(AnyTable& table, auto does) {
    table.load();
    for (int64_t key : table.*(&TableKeys::numbers_)) does(key);
    for (const std::string& key : table.*(&TableKeys::texts_)) does(key);
  }
};

// Changes all prices in these columns so that no two are the same. Returns the items that are paid with.
std::set<int64_t> changePrices() {
  static const auto columns = columnsOfPrices();
  std::set<int64_t> items;
  int64_t next = 101;
  auto change = [&](int64_t& price) {
    if (price > 0) price = next++;
  };
  std::function<void(const Field&, void*)> changeAll = [&](const Field& field, void* at) {
    if (field.kind < FieldKind::f32) return change(*static_cast<int64_t*>(at));
    if (field.kind != FieldKind::list) return;
    const int64_t count = field.list->size(at);
    auto entry = static_cast<char*>(field.list->resize(at, count));
    if (field.item->kind == FieldKind::list)
      for (int64_t i = 0; i < count; ++i, entry += field.list->stride) changeAll(*field.item, entry);
    else if (field.item->kind < FieldKind::f32 && count > 1) {  // a row ends with an item and its count
      const std::span numbers(reinterpret_cast<int64_t*>(entry), size_t(count));
      items.insert(numbers[numbers.size() - 2]);
      change(numbers.back());
    }
  };
  for (const auto& [name, column] : columns) {
    AnyTable* const table = AnyTable::named(name + "Data");
    const Field* field = table ? table->shape().find(column) : nullptr;
    if (!field) continue;
    TableKeys::each(*table, [&](const auto& key) {
      changeAll(*field, static_cast<char*>(const_cast<void*>(table->row(key))) + field->offset);
    });
  }
  return items;
}

// What is told

std::set<int64_t> numbersIn(std::string_view text) {
  std::set<int64_t> all;
  for (size_t at = 0; at < text.size();) {
    int64_t number = 0;
    const size_t begin = at;
    for (; at < text.size() && headless::isDigit(text[at]); ++at) number = number * 10 + text[at] - '0';
    if (at > begin) all.insert(number);
    else ++at;
  }
  return all;
}

// Whether the sum is one of these numbers, or the product of two of them.
bool tells(const std::set<int64_t>& numbers, int64_t sum) {
  return sum <= 1 || numbers.contains(sum) || std::ranges::any_of(numbers, [&](int64_t number) {
           return number > 1 && sum % number == 0 && numbers.contains(sum / number);
         });
}

class Payments final : public Character::Witness {
 public:
  Payments() { Character::witness = this; }
  ~Payments() { Character::witness = nullptr; }

  std::vector<Cost> paid, got;

 private:
  void pays(const Cost& price) override { paid.push_back(price); }
  void gains(const Cost& goods) override { got.push_back(goods); }
};

// Findings that are right as they are, each with the reason.
constexpr std::string_view knownFindings[] = {
    "got U2GS_ShopBuyNew U2GS_enterDungeonTeamExp",   // the question names a missing pass; it comes in a pack
    "got U2GS_ShopBuyNew 1100031",                    // the same, for a team
    "got U2GS_ShopBuyNew U2GS_activeGuard",           // the same: the question names what is missing
    "paid U2GS_buyArenaFightCount U2GS_OneKeyMopUp",  // the question tells the next fight's price for each
    "paid U2GS_BoneYardCallBoss 1011",            // what bound diamonds, which go first, leave of the price
    "paid U2GS_OneKeyStudySkill",                 // raises what the player can pay for, as the button says
    "paid U2GS_PlayerHeadAddStar",                // from the bag: one portrait, used like any other item
    "paid U2GS_constellation_enhance_star_soul",  // by itself: one place after the other
    "paid U2GS_startEnterTeamMap",            // several runs in one cost what the player has agreed to before
    "nothing U2GS_AcceptGuildTask",           // brings a task
    "nothing U2GS_ChatInfo",                  // a tester's command
    "nothing U2GS_ConsignmentBankGain",       // nothing waits at the market
    "nothing U2GS_MailOneKeyOp",              // nor in any mail
    "nothing U2GS_dungeons_inspire_buy",      // counts in this fight
    "nothing U2GS_dungeons_inspire_buy_all",  // the same
    "nothing U2GS_oneKeyGetStamina",          // brings energy
};
bool isKnown(std::string_view kind, std::string_view what) {
  return contains(knownFindings, std::string_view(str(kind, ' ', what)));
}
constexpr std::string_view assistant = "AiFriday";  // spends what its settings allow

class Player {
 public:
  Player(Commands& game, bool isRich) : game_(game), isRich_(isRich) {}

  // Takes over the play's own answers. They count where the servers have no rule, as for somebody who plays
  // on by hand.
  void takeAnswersOf(const std::string& name) {
    for (const auto& [number, line] : playFile::linesOf(playFile::find(name)))
      if (line.starts_with("play ")) takeAnswersOf(std::string(trimmed(line.substr(5))));
      else if (line.starts_with("on ")) game_.run(line);
  }

  // Runs a play, but for what it expects to see: that isn't so when all prices are others.
  void play(const std::string& name, bool isOwn = true) {
    for (const auto& [number, line] : playFile::linesOf(playFile::find(name))) {
      changePrices();  // a login may have loaded the tables anew
      if (line.starts_with("play ")) {
        play(std::string(trimmed(line.substr(5))), false);
        continue;
      }
      if (isOwn && line.starts_with("press ")) pressOthers(line, number);
      try {
        if (!line.starts_with("expect ") && !line.starts_with("on ")) game_.run(line);
      } catch (const std::exception&) {  // the button or text that it needs isn't there
      }
      if (line.starts_with("server sends ") && PlayerInfo::me().id) restock();
    }
    if (isOwn) tryOut(play_ + ":", many);
  }

 private:
  void pressOthers(const std::string& line, int number) {
    tryOut(str(play_, ", line ", number, ":"), few);
    try {
      const Node node = headless::meantControls(line.substr(6), headless::ControlUse::press)[0].node;
      readScreen(headless::placeOf(node).screen);
    } catch (const std::invalid_argument&) {
    }
  }

  void tryOut(const std::string& from, int steps) {
    if (headless::gameState() == "gamestate/LoginState") return;
    inCopy([&] {
      wayHere = from;
      pressAll({}, steps);
    });
  }

  // Gives the player plenty of everything that is paid with, or only of diamonds. Nothing that they have is
  // taken away.
  void restock() {
    constexpr int64_t plenty = 9000, pieces = 2;
    std::string lacking;
    for (int64_t item : isRich_ ? changePrices() : std::set{CurrencyItem::diamonds})
      if (const int64_t lacks = (Character::isNeverStacked(item) ? pieces : plenty) - Cost(item).held();
          lacks > 0)
        lacking += str(lacking.empty() ? "" : ",", '[', item, ',', lacks, ']');
    if (!lacking.empty()) game_.run(str("server sends gain([", lacking, "])"));
  }

  void readScreen(const std::string& screen) {
    constexpr size_t most = 3;
    if (read_.empty() || read_.back().first != screen) read_.emplace_back(screen, "");
    read_.back().second = headless::screenIn(headless::show(), screen);
    if (read_.size() > most) read_.erase(read_.begin());
  }

  void pressAll(std::set<Button> known, int steps) {
    const auto here = buttons();
    const std::string shown = headless::withoutClocks(headless::show());
    std::set<Button> all = known;
    all.insert(here.begin(), here.end());
    std::map<std::string, int> alike;  // by a row's button: how many rows were tried
    for (const Button& button : here) {
      const bool isTriedAtTheEnd = steps <= few && headless::standsBesideMap(button.screen);
      if (known.contains(button) || isTriedAtTheEnd || ++alike[withoutRowNumbers(button.name())] > enough)
        continue;
      if (!isFirstToAsk(str(play_, steps, button.name(), headless::screenIn(shown, button.screen)))) continue;
      inCopy([&] {
        wayHere += str(wayHere.ends_with(':') ? " " : ", ", button.name());
        press(button);
        if (steps > 1) pressAll(all, steps - 1);
      });
    }
  }

  void press(const Button& button) {
    const bool isAssistant = std::ranges::any_of(shownScreens(), [](const std::string& screen) {
      return screen.starts_with(assistant) && screen != "AiFridayIcon";
    });
    readScreen(button.screen);
    const Belongings before = possessions();
    Payments payments;
    game_.run(str("press ", button.name()));
    std::string asked;
    std::vector<headless::Record> requests;
    for (std::string_view request : game_.happened().sent)
      if (const auto name = request.substr(0, request.find('(')); findRecord(name)->awaited.costs) {
        asked += str(asked.empty() ? "" : " ", name);
        requests.push_back(recordNotation::record(request));
      }
    if (isAssistant) return;
    checkPrices("paid", asked, payments.paid);
    if (asked.find("U2GS_ShopBuyNew") != asked.npos) checkPrices("got", asked, payments.got);
    const std::string place = withoutRowNumbers(button.name());
    if (asked.empty() || !payments.got.empty() || !losses(possessions(), before).empty() ||
        !isToBringSomething(button) || isKnown("nothing", asked) || isKnown("nothing", place))
      return;
    inCopy([&] {
      game_.handOver();  // some requests are answered only for somebody who plays by hand
      for (const auto& [id, bytes] : requests) Networker::Send(id, bytes);
      game_.run("wait 0");
      if (payments.got.empty()) tellFinding("nothing", str(asked, ' ', place));
    });
  }

  Belongings possessions() const {
    Belongings all = belongings();
    all["Growth"] = battleValueOfPlayer(game_.servers(), 0).all;
    return all;
  }

  bool isToBringSomething(const Button& button) const {
    static const std::regex promises("(Take(?!Off)|Claim|Get|Collect|Draw|Open)[^/]*$");
    const headless::ObservedChanges& happened = game_.happened();
    return std::regex_search(button.path, promises) || happened.isEmpty(false) ||
           std::ranges::any_of(happened.shown, [](const std::string& screen) {
             return screen.find("Congratulations") != screen.npos;
           });
  }

  void checkPrices(std::string_view kind, const std::string& asked, const std::vector<Cost>& sums) {
    std::set<int64_t> numbers;
    std::string texts;
    for (const auto& [screen, text] : read_) {
      numbers.merge(numbersIn(text));
      texts += " // " + text;
    }
    if (isKnown(kind, asked)) return;
    for (const Cost& sum : sums)
      if (const std::string what = str(asked, ' ', sum.item);
          !tells(numbers, sum.count) && !isKnown(kind, what))
        tellFinding(kind, what, str(wayHere, ": ", sum.count, texts));
  }

  static constexpr int few = 2, many = 6;  // how many presses on from a place
  static constexpr int enough = 3;         // how many rows of a list are tried

  Commands& game_;
  const bool isRich_;
  const std::string play_ = wayHere.substr(0, wayHere.find(':'));
  // The latest screens on which something was pressed, each with its text.
  std::vector<std::pair<std::string, std::string>> read_;
};

}  // namespace

int main(int count, char** arguments) {
  std::vector<std::string> plays(arguments + 1, arguments + count);
  if (plays.empty()) plays = playFile::all();
  runInCopies(2 * plays.size(), [&](size_t index) {
    const std::string& play = plays[index / 2];
    const bool isRich = index % 2;
    wayHere = str(play, isRich ? "" : " with little", ":");
    std::ostringstream output;
    math::seed(1);
    Commands game(output);
    Player player(game, isRich);
    game.servers().forgetAnswers();
    player.takeAnswersOf(play);
    game.servers().preferOwnAnswers([&] { game.answerAsAtFirst(); });
    player.play(play);
  });
  const int faults = printFound();
  std::cout << faults << " faults\n";
  return faults != 0;
}
