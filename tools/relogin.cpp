// At the end of every play the player logs out and in again, while the servers send the login's records in
// another order. The main menu, its red dots and the screens behind it have to look the same, and the game
// has to ask the same. Records from one schema keep their order among themselves. It fails on what no player
// should meet:
//
//   order    something differs once one record has overtaken another one
//   twice    something differs once a record has come twice
//   between  something differs once somebody else has played on that device in between
//   clock    something differs while the device's clock is wrong, until the server tells the time behind the
//            login's records
//   open     a screen differs once all records have come again while it shows
//   night    a player who has played on past midnight sees something else than one who logs in afterwards
//   kept     somebody who plays by hand has less of something after a logout and a login, also shortly
//            after midnight
//
//   relogin [PLAY...]    without names all of them

#include <filesystem>
#include <fstream>
#include <regex>

#include "app/Commands.h"
#include "core/TemporaryValue.h"
#include "core/lookUp.h"
#include "core/str.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "headless/Clock.h"
#include "headless/Frame.h"
#include "headless/GameStates.h"
#include "headless/Overlap.h"
#include "headless/PlayerView.h"
#include "headless/Screens.h"
#include "host/PlayerPrefs.h"
#include "schema/LoginState.h"
#include "shared/player/Me.h"
#include "tools/walk/Copy.h"
#include "tools/walk/afterPlays.h"
#include "tools/walk/belongings.h"
#include "tools/walk/buttonsAndScreens.h"
#include "tools/walk/spending.h"

using namespace layer;

namespace {

using namespace walk;
using headless::Record;

// An order for the records of a login, by their places in it. The first one, which lets the player in, stays
// first.
using Order = std::vector<size_t>;

// By the name of a record: the schema that defines it.
std::map<std::string, std::string> subjects() {
  std::map<std::string, std::string> all;
  const std::regex definition(R"((\w+)(\(| : ))");
  for (auto folder : {"config", "features", "shared"})
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
      if (entry.path().extension() != ".schema") continue;
      std::ifstream file(entry.path());
      const std::string text(std::istreambuf_iterator<char>(file), {});
      for (std::sregex_iterator one(text.begin(), text.end(), definition), end; one != end; ++one)
        all.emplace((*one)[1], entry.path().stem());
    }
  return all;
}

// What the player sees, and what the game has asked, by the entry of the main menu that was pressed.
using Look = std::map<std::string, std::string>;
constexpr std::string_view atOnce = "the login", onMenu = "the main menu";
// Requests that may differ: U2GS_RequestGCNextStartTime isn't sent where the contest's state comes ahead of
// the switches, and its screen asks whenever it opens. U2GS_GetMainCopyMapInfo is sent when a day begins, and
// also when its values come again.
constexpr std::string_view askedAgain[] = {"U2GS_RequestGCNextStartTime()", "U2GS_GetMainCopyMapInfo()"};

struct Difference {
  std::string entry, how;
};
std::optional<Difference> compare(const Look& right, const Look& now) {
  for (const auto& [entry, text] : right) {
    const auto found = lookUp(now, entry);
    if (!found) return Difference{entry, "gone"};
    const auto before = split(text, "\n"), after = split(*found, "\n");
    const auto [a, b] = std::ranges::mismatch(before, after, headless::isSame);
    if (a != before.end() || b != after.end())
      return Difference{
          entry, str(a == before.end() ? "" : trimmed(*a), " -> ", b == after.end() ? "" : trimmed(*b))};
  }
  return {};
}

// Only the screens over the menu. The main menu and the items offered for use are left out: they change each
// time that records arrive.
Look overMenu(Look all) {
  for (auto& [entry, text] : all) {
    std::string shown;
    std::string_view screen;
    for (auto line : split(std::string_view(text), "\n"))
      if (!line.starts_with(' ')) screen = line;
      else if (screen.find("MainMenu") == screen.npos && screen != "PushItemPanel")
        shown += str(screen, line, '\n');
    text = shown;
  }
  return all;
}

std::string answered(const Function<std::string()>& ask) { return askCopy(ask).value_or("an error"); }

constexpr std::string_view playerRecord = "PlayerBaseInfo", mapRecord = "GS2U_RequestEnterMapResult";

void findLost(Commands& game) {
  game.handOver();
  for (const std::string_view moment : {"wait 0", "wait until 00:05"}) {
    game.run(moment);
    const auto before = belongings();
    for (auto command :
         {"log out", "press Enter", "press GameServerPanel/Servers/0", "press SelectPlayerPanel/Players/0"})
      game.run(command);
    for (const std::string& loss : losses(before, belongings()))
      tellFinding("kept", str(wayHere, " ", loss), str(moment));
  }
}

// What a test does at certain moments of a login.
struct ReloginSteps {
  Function<void()> ahead = [] {};     // before the login
  Function<void()> loggedIn = [] {};  // right after the login's records have come
  Function<void()> onMenu = [] {};    // before the player looks at anything
  Function<void()> opened = [] {};    // each time that an entry of the menu has opened
};

class Relogin {
 public:
  explicit Relogin(Commands& game) : game_(game) {
    game_.run("server sends {open city}");
    game_.run("level 300");             // all functions open
    game_.servers().bringDueAnswers();  // letters that come with them have arrived
    game_.run("log out");
    account_ = headless::read("LoginPanel", "Account");
    chooseServer();
  }

  void compareAll() {
    const std::string loginRecords = answered([&] {
      std::string names;
      game_.servers().changeLogin = [&](const std::vector<Record>& all) {
        for (const Record& record : all) names += str(findRecord(record.id)->name(), ' ');
      };
      enter();
      return names;
    });
    for (auto name : split(std::string_view(loginRecords), " "))
      if (!name.empty()) names_.emplace_back(name);
    right_ = look(fullOrder({}));
    for (const Order& order : {backwards(), mapFirst()}) findFault(order);
    findRepeated();
    findStranger();
    findWrongClock();
    if (!contains(names_, "GS2U_VariantDataSetAll"))
      return;  // the play has a login of its own, which always tells the same
    findRepeatedWhileOpen();
    findNight();
  }

 private:
  // Puts these records first, and the others behind them in their own order. But a map never comes before the
  // game knows the player.
  Order fullOrder(Order all) const {
    all.insert(all.begin(), 0);
    for (size_t i = 1; i < names_.size(); ++i)
      if (!contains(all, i)) all.push_back(i);
    auto place = [&](std::string_view name) {
      return std::ranges::find(all, name, [&](size_t i) { return names_[i]; });
    };
    const auto entered = place(mapRecord), known = place(playerRecord);
    if (entered < known && known != all.end()) std::rotate(entered, entered + 1, known + 1);
    return all;
  }
  Order backwards() const {
    static const auto subjectOf = subjects();
    std::vector<std::pair<std::string, Order>> all;
    for (size_t i = 1; i < names_.size(); ++i) {
      const std::string subject = valueAt(subjectOf, names_[i]);
      auto same = lookUp(all, subject, &std::pair<std::string, Order>::first);
      if (!same) same = &all.emplace_back(subject, Order());
      same->second.push_back(i);
    }
    Order order;
    for (const auto& [subject, records] : std::views::reverse(all))
      order.insert(order.end(), records.begin(), records.end());
    return order;
  }
  Order mapFirst() const {
    Order order;
    for (size_t i = 1; i < names_.size(); ++i)
      if (contains(std::array{playerRecord, mapRecord}, names_[i])) order.push_back(i);
    return order;
  }

  void chooseServer() {
    game_.run("press Enter");
    game_.run("press GameServerPanel/Servers/0");
  }
  std::string run(const std::string& command, const Function<void()>& then, double patience = 2) {
    std::set<std::string> asked;
    for (const std::string& step : {command, std::string("wait 0")}) {
      game_.run(step);
      if (step == command) then();
      headless::passSeconds(patience);  // some hints wait for one another
      for (const auto& request : game_.happened().sent)
        if (!contains(askedAgain, request)) asked.insert(request);
    }
    std::string all;
    for (const auto& request : asked) all += request + '\n';
    return all + headless::show();
  }
  std::string enter(const Function<void()>& then = [] {}) {
    constexpr double untilAllIsAsked = 7;
    return run("press SelectPlayerPanel/Players/0", then, untilAllIsAsked);
  }

  // Logs in with the records in that order, and gives all that the player finds, or only what is behind one
  // entry of the menu.
  Look look(const Order& order, std::string_view only = {}, const ReloginSteps& meanwhile = {}) {
    static constexpr char nextEntry = '\f', nextText = '\v';
    const std::string texts = answered([&] {
      meanwhile.ahead();
      game_.servers().changeLogin = [&](std::vector<Record>& all) {
        std::vector<Record> next;
        // Records that were owed to the player came only at the first login.
        for (size_t i : order)
          if (i < all.size()) next.push_back(all[i]);
        if (all.size() > names_.size())  // records that are new since the first login
          next.insert(next.end(), all.begin() + std::ssize(names_), all.end());
        all = std::move(next);
      };
      std::string all;
      auto add = [&](std::string_view entry, std::string_view text) {
        if (only.empty() || only == entry) all += str(entry, nextText, text, nextEntry);
      };
      add(atOnce, enter(meanwhile.loggedIn));
      meanwhile.onMenu();
      constexpr int most = 20;
      for (int keys = 0; keys < most && headless::pressBack(); ++keys) game_.run("wait 0.1");
      add(onMenu, headless::show());
      for (const Button& button : buttons())
        if (const auto caption = menuCaption(button); !caption.empty() && (only.empty() || only == caption))
          add(caption, answered([&] { return run(str("press ", button.name()), meanwhile.opened); }));
      return all;
    });
    Look all;
    for (auto entry : split(std::string_view(texts), std::string_view(&nextEntry, 1)))
      if (const size_t end = entry.find(nextText); end != entry.npos)
        all.emplace(entry.substr(0, end), entry.substr(end + 1));
    return all;
  }

  // The smallest number for which `differs` is true. It is false for 0, and true for `most`.
  static size_t leastThatDiffers(size_t most, const auto& differs) {
    size_t right = 0;
    while (most - right > 1) {
      const size_t middle = (right + most) / 2;
      (differs(middle) ? most : right) = middle;
    }
    return most;
  }
  // The same, for one entry of the menu.
  size_t leastThatDiffers(size_t most, const std::string& entry, const auto& with) {
    return leastThatDiffers(most, [&](size_t some) {
      return compare({{entry, right_[entry]}}, look(with(some), entry)).has_value();
    });
  }

  void findFault(const Order& wrong) {
    const auto fault = compare(right_, look(fullOrder(wrong)));
    if (!fault) return;
    auto begunWith = [&](size_t count) { return Order(wrong.begin(), wrong.begin() + ptrdiff_t(count)); };
    const size_t count =
        leastThatDiffers(wrong.size(), fault->entry, [&](size_t some) { return fullOrder(begunWith(some)); });
    const size_t early = wrong[count - 1];
    Order before = begunWith(count - 1);  // then the records that it overtakes, one after the other
    const size_t first = before.size();
    for (size_t i = 1; i < early; ++i)
      if (!contains(before, i)) before.push_back(i);
    const size_t overtaken = leastThatDiffers(before.size() - first, fault->entry, [&](size_t some) {
      Order order = before;
      order.insert(order.end() - ptrdiff_t(some), early);
      return fullOrder(order);
    });
    tellFinding(
        "order",
        str(names_[early], " ahead of ", names_[before[before.size() - overtaken]], ": ", fault->how),
        str(wayHere, " ", fault->entry));
  }
  void findRepeated() {
    auto with = [&](size_t count) {
      Order all;
      for (size_t i = 1; i < names_.size(); ++i) all.push_back(i);
      for (size_t i = 1; i <= count; ++i) all.push_back(i);
      return fullOrder(all);
    };
    const auto fault = compare(right_, look(with(names_.size() - 1)));
    if (fault)
      tellFinding(
          "twice", str(names_[leastThatDiffers(names_.size() - 1, fault->entry, with)], ": ", fault->how),
          str(wayHere, " ", fault->entry));
  }
  void findStranger() {
    constexpr std::string_view opening = "EnterGuideMap";  // the device remembers who was the last to see it
    const double end = headless::elapsed() + 30;           // both sides are compared at the same time
    auto play = [&] {
      const std::string seen = PlayerPrefs::GetString(opening);
      for (auto command :
           {"log out", "type zoe into Account", "press Enter", "press GameServerPanel/Servers/0",
            "type Zoe into Name", "press Archer", "press Begin", "press SelectPlayerPanel/Players/0"})
        game_.run(command);
      if (PlayerInfo::me().id == me_) throw std::runtime_error("everybody has the same character there");
      game_.run("log out");
      game_.run(str("type ", account_, " into Account"));
      chooseServer();
      PlayerPrefs::SetString(opening, seen);
      passUntil(end);
    };
    const Look now = look(fullOrder({}), {}, {.ahead = play});
    if (now.empty() || !compare(right_, now)) return;  // an empty look: nobody else can play there
    const Look later = look(fullOrder({}), {}, {.ahead = [&] { passUntil(end); }});
    if (const auto fault = compare(later, now))
      tellFinding("between", fault->how, str(wayHere, " ", fault->entry));
  }
  void findWrongClock() {
    constexpr double hour = 3600, day = 24 * hour;
    for (const double ahead : {4 * day, -hour}) {
      auto forget = [&] {  // only the device's clock is wrong
        const double right = Clock::Now();
        headless::clock::set(timer::time() + ahead);
        for (const double untold : {1, 0}) timer::set_cur_ser_time(untold);
        headless::runFrame(0);
        headless::clock::set(right);
      };
      auto tellTime = [&] { timer::set_cur_ser_time(timer::time() - ahead); };
      const Look now = look(fullOrder({}), {}, {.ahead = forget, .loggedIn = tellTime});
      if (const auto fault = compare(right_, now))
        return tellFinding(
            "clock", fault->how, str(wayHere, " ", fault->entry, ", ", ahead / hour, " hours"));
    }
  }
  void findRepeatedWhileOpen() {
    // `count`: how many records come again
    auto compareWith = [&](size_t count, std::string_view entry = {}) {
      auto repeat = [&] {  // as after a lost connection
        const TemporaryValue isBack(headless::scene().reconnected, true);
        game_.servers().changeLogin = [&](std::vector<Record>& all) {
          all.resize(std::min(count, all.size()));
          std::erase_if(all, [](const Record& record) { return findRecord(record.id)->name() == mapRecord; });
        };
        send(msg::U2GS_SelPlayerEnterGame{.m_playerID = me_}, quietly);
        game_.run("wait 0");
      };
      const Look now = look(fullOrder({}), entry, {.opened = repeat});
      Look right = right_;
      if (!entry.empty()) std::erase_if(right, [&](const auto& part) { return part.first != entry; });
      return compare(overMenu(right), overMenu(now));
    };
    if (const auto fault = compareWith(names_.size())) {
      const size_t count = leastThatDiffers(
          names_.size(), [&](size_t some) { return compareWith(some, fault->entry).has_value(); });
      tellFinding("open", str(names_[count - 1], ": ", fault->how), str(wayHere, " ", fault->entry));
    }
  }
  // Compares a player who has played on past midnight with one who logs in after it.
  void findNight() {
    auto pass = [&] {
      timer::set_cur_ser_time(timer::time() + double(timer::secondsToMidnight()) - 1);
      headless::passSeconds(2);
      game_.run(str("server sends HourBegins(m_hour 0, m_weekday ", timer::dayOfWeek(), ")"));
      headless::passSeconds(15);
      game_.run("wait 0");
    };
    const Look stays = look(fullOrder({}), {}, {.onMenu = pass});
    Look returns = look(fullOrder({}), {}, {.ahead = [&] {
                          enter();
                          pass();
                          game_.run("log out");
                          chooseServer();
                        }});
    returns.erase(std::string(atOnce));
    if (const auto fault = compare(returns, stays))
      tellFinding("night", fault->how, str(wayHere, " ", fault->entry));
  }

  Commands& game_;
  const int64_t me_ = PlayerInfo::me().id;
  std::string account_;
  std::vector<std::string> names_;  // the login's records, by name
  Look right_;
};

}  // namespace

int main(int count, char** arguments) {
  return afterPlays({arguments + 1, arguments + count}, [](Commands& game) {
    if (!inCopy([&] { findLost(game); })) tellFinding("kept", wayHere, "an error");
    Relogin(game).compareAll();
  });
}
