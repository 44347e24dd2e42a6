// Plays the game as nobody would, against servers that send anything: every record well formed, damaged, and
// as long as it may be. Meanwhile a player presses, holds, types, slides and chooses whatever shows, changes
// accounts and sets the clock. Every second round goes on from the end of a play, with its tables and
// numbers; all others begin with tables that are filled at random. The sanitizers stop it when memory is
// misused. It stops by itself when a step takes longer than a second, when an account sees what another one
// has left behind, and when memory or handlers remain after many logins.
//
//   mutate [SECONDS [SEED]]
//
// Each round depends on its seed alone. What goes wrong is printed with the seed, and happens again in the
// first round with that seed.

#include <malloc.h>

#include <chrono>
#include <iostream>
#include <sstream>

#include "app/Commands.h"
#include "config/Table.h"
#include "core/codec.h"
#include "core/eventHub.h"
#include "core/seed.h"
#include "core/str.h"
#include "core/timer.h"
#include "headless/Clock.h"
#include "headless/ConfigManager.h"
#include "headless/Downloads.h"
#include "headless/Frame.h"
#include "headless/GameStates.h"
#include "headless/HostAnnouncements.h"
#include "headless/Log.h"
#include "headless/Networker.h"
#include "headless/Platform.h"
#include "headless/PlayerPrefs.h"
#include "headless/PlayerView.h"
#include "headless/Screens.h"
#include "headless/Texts.h"
#include "headless/Widgets.h"
#include "schema/MSG_LS2User.h"
#include "schema/ServerValueManager.h"
#include "tools/mutate/Step.h"
#include "tools/mutate/player.h"
#include "tools/mutate/randomValues.h"
#include "tools/mutate/records.h"

#if defined(SANITIZED)
extern "C" size_t __sanitizer_get_current_allocated_bytes();
#endif

namespace layer::mutate {
namespace {

namespace net = headless::net;
using std::chrono::steady_clock;

void fillTables() {
  headless::config::clearTables();
  for (const generatedData::TableLayout& layout : generatedData::tableLayouts()) {
    if (randomBelow(8) == 0 || (layout.name == "Mapsetting" && randomBelow(2)))
      continue;  // the table stays as it is in its file, or is missing
    const int64_t each = layout.keys == 1 ? 2 * smallIds : layout.keys == 2 ? smallIds / 2 : 3;
    const std::string text = generatedData::table(layout, each, randomValues);
    headless::config::setTable(layout.name, randomBelow(16) ? text : damaged(text));
  }
}

// Breaks some of the game's own texts, the same ones throughout a round.
void breakTexts() {
  const auto before = std::exchange(randomSource, std::mt19937(seed));
  for (const std::string& key : headless::textKeys())
    if (randomBelow(16) == 0) headless::setText(key, brokenText());
  randomSource = before;
}

// Starts the game on a new device.
void begin() {
  Step step("starting");
  headless::forgetPrefs();
  headless::clock::set(today);
  headless::start();
  breakTexts();
}

// Accounts

// The text of one screen.
std::string textShown(std::string_view screen) {
  const std::string all = str('\n', headless::show());
  size_t at = all.find(str('\n', screen, '\n')), end = at;
  if (at == all.npos) return {};
  do end = all.find('\n', end + 1);
  while (end != all.npos && end + 1 < all.size() && all[end + 1] == ' ');
  return all.substr(at + 1, end - at);
}

// What a player sees on every screen, after the server has sent the same random records.
std::map<std::string_view, std::string> seenBy(int64_t account) {
  std::mt19937 before = randomSource;
  randomSource.seed(seed);
  math::seed(seed);
  headless::clock::set(today);
  // Goes to the beginning of a minute, with a frame for each minute so far, so that nothing that comes each
  // minute is overdue.
  headless::runFrame(60 - std::fmod(headless::elapsed(), 60));
  for (double minutes = headless::elapsed() / 60; minutes > 0; --minutes) headless::runFrame(0);
  headless::runFrame(aFrame);  // makes up for fractions of a second that got lost
  timer::set_cur_ser_time(today + 1);
  timer::set_cur_ser_time(today);
  logIn(account);
  // The server sends these records at each login. Without them the last account's values would count.
  net::receive(msg::GS2U_VipInfoSync::id, encode(msg::GS2U_VipInfoSync{}));
  for (int64_t kind = 0; kind <= 4; ++kind) {
    msg::GS2U_VariantDataSetAll all{.m_variant_type = kind};
    for (int64_t i = 0; i < 256; ++i) all.m_info_list.push_back({i, 0});
    all.m_big_list = all.m_info_list;
    net::receive(all.id, encode(all));
  }
  for (int i = 0; i < 100; ++i) {
    const RecordType& type = *anyOf(serverRecordTypes());
    Step step("receiving", type.name());
    if (!type.name().starts_with("LS2U")) receive(type, anyRecord(type));
  }
  std::map<std::string_view, std::string> seen;
  for (auto panel : screens()) {
    headless::leaveScene();
    headless::runFrame(0);
    openPanel(*panel);
    seen[panel->modulePath] = textShown(nameOf(*panel));
  }
  randomSource = before;
  return seen;
}

std::string firstDifference(const std::string& a, const std::string& b) {
  std::istringstream first(a), second(b);
  std::string one, other;
  do {
    if (!std::getline(first, one)) one = "(nothing)";
    if (!std::getline(second, other)) other = "(nothing)";
  } while (one == other && one != "(nothing)");
  return str("  alone: ", one, "\n  after: ", other, "\n");
}

void compareAccounts() {
  headless::forgetPrefs();  // what belongs to the device is the same for both
  headless::downloads() = {};
  headless::platform() = {};  // also settings that a player has changed
  logOut();
  const auto after = seenBy(smallIds + 2);
  begin();
  const auto alone = seenBy(smallIds + 2);
  std::string differences;
  for (const auto& [screen, text] : alone)
    if (const auto& other = after.at(screen); other != text)
      differences += str(screen, "\n", firstDifference(text, other));
  if (!differences.empty()) fail(str("an account sees what another one left:\n", differences));
}

const std::vector<std::filesystem::path>& plays() {
  static const auto all = [] {
    std::set<std::filesystem::path> all;
    for (const auto& entry : std::filesystem::directory_iterator("app/plays"))
      if (entry.path().extension() == ".play") all.insert(entry.path());
    return std::vector(all.begin(), all.end());
  }();
  return all;
}

// Runs a play. From its end on the servers send anything.
void playFirst() {
  const auto& play = anyOf(plays());
  headless::config::clearTables();
  std::ostringstream output;
  {
    Commands game(output);
    game.play(play.string());
    net::goOffline();
  }
  headless::clock::set(today);
  std::set<int64_t> numbers;
  addNumbers(contentOf(play), numbers);
  numbersOfPlay = {numbers.begin(), numbers.end()};
  breakTexts();
  openAll();
}

std::set<std::string> shownScreens;  // modules of all screens that have opened

void playRound() {
  randomSource.seed(seed);
  math::seed(seed);
  forgetLate();
  if (seed % 2) {
    numbersOfPlay.clear();
    fillTables();
    begin();
    logIn(1);
  } else {
    playFirst();
  }
  for (int i = 0; i < 500; ++i) {
    receiveAny();
    actAtRandom();
    answerAny();
    passTime();
    if (randomBelow(200) == 0) headless::loseConnection();
    if (randomBelow(100) == 0) {
      logOut();
      logIn(1 + randomBelow(smallIds));
    }
  }
  flood();
  for (int i = 0; i < 4; ++i) receiveFull(*serverRecordTypes()[(seed * 4 + i) % serverRecordTypes().size()]);
  shownScreens.insert(headless::screensSeen().begin(), headless::screensSeen().end());
  compareAccounts();
}

// What remains after all have logged out.

struct Leftovers {
  int64_t handlers, widgets, bytes;
};
Leftovers leftovers() {
  headless::announcements().clear();
  headless::scene().hostRequests.clear();
  headless::textless() = {};
  headless::log::clear();
#if defined(SANITIZED)
  const auto bytes = static_cast<int64_t>(__sanitizer_get_current_allocated_bytes());
#else
  const auto bytes = static_cast<int64_t>(mallinfo2().uordblks);
#endif
  return {message::handlerCount() + eventHub::handlerCount(), headless::widgetCount(), bytes};
}

void leaveNothing() {
  randomSource.seed(seed);
  fillTables();
  begin();
  auto comeAndGo = [](int times) {
    const auto panels = screens();
    for (int i = 0; i < times; ++i) {
      logIn(1 + i % 2);
      randomSource.seed(seed + i % 10);
      for (int record = 0; record < 50; ++record) receiveAny();
      for (size_t panel = i % 10; panel < panels.size(); panel += 10)
        openPanel(*panels[panel]), actAtRandom();
      logOut();
      net::sentRecords().clear();
    }
    return leftovers();
  };
  comeAndGo(100);  // by then all that is made only once is there
  // Both counts follow the same number of logins, so the host's own notes take the same room.
  const Leftovers before = comeAndGo(200), after = comeAndGo(200);
  constexpr int64_t slack = 16 * 1024;
  if (after.handlers != before.handlers || after.widgets != before.widgets ||
      after.bytes > before.bytes + slack)
    fail(
        str("200 logins leave ", after.handlers - before.handlers, " handlers, ",
            after.widgets - before.widgets, " widgets and ", after.bytes - before.bytes, " bytes"));
}

// Connects the game over sockets to servers that flood it, send anything, fall silent or go away.
void faceLyingServers() {
  randomSource.seed(seed);
  headless::Listener login, game, deaf;
  headless::Socket client, player;
  net::loginPort = login.port();
  begin();
  net::loginPort = 0;
  for (auto end = steady_clock::now() + std::chrono::seconds(3); steady_clock::now() < end;) {
    if (auto next = login.accept()) client = std::move(*next);
    if (auto next = game.accept()) player = std::move(*next);
    while (client.receive() || player.receive()) continue;
    auto& server = randomBelow(2) ? client : player;
    const headless::Listener& named = randomBelow(4) ? game : deaf;
    switch (randomBelow(12)) {
      default: {
        const RecordType& type = *anyOf(serverRecordTypes());
        for (int i = randomBelow(8) ? 1 : 2000; i; --i)
          if (const std::string bytes = anyRecord(type); bytes.size() <= headless::Socket::longest)
            server.send(type.id, bytes);
        break;
      }
      case 0:
        client.send(
            msg::LS2U_Request_SelGameServer::id,
            encode(msg::LS2U_Request_SelGameServer{
                .m_ip = "127.0.0.1", .m_port = static_cast<int16_t>(named.port())}));
        break;
      case 1:
        if (randomBelow(4) == 0) server.close("it goes away");
        break;
      case 2: server.send(msg::LS2U_GameServerList::id, std::string(headless::Socket::longest, '\1')); break;
      case 3:
        if (reaches("LoginPanel", "Account")) {
          headless::type("LoginPanel", "Account", "mira");
          headless::press("LoginPanel", "Btn_Login");
        }
        break;
      case 4: actAtRandom();
    }
    const auto begun = steady_clock::now();
    passTime();
    if (steady_clock::now() - begun > std::chrono::seconds(3)) fail("a server made the game wait");
  }
}

}  // namespace
}  // namespace layer::mutate

using namespace layer;
using namespace mutate;

int main(int count, char** arguments) {
  const int seconds = count > 1 ? std::atoi(arguments[1]) : 30;
  seed = count > 2 ? static_cast<uint32_t>(std::atoll(arguments[2])) : std::random_device()();
  std::cout << "seed " << seed << std::endl;
  Step::watch();

  const auto end = steady_clock::now() + std::chrono::seconds(seconds);
  int rounds = 0;
  do {
    playRound();
    if (rounds++ == 0) {
      leaveNothing();
      faceLyingServers();
    }
    ++seed;
  } while (steady_clock::now() < end);
  std::cout << rounds << " rounds, " << received << " records, " << shownScreens.size() << " of "
            << panelClasses().size() << " screens" << std::endl;
}
