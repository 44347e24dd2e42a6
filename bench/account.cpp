#include <benchmark/benchmark.h>

#include <ctime>

#include "bench/fullBags.h"
#include "headless/Clock.h"
#include "headless/ConfigManager.h"
#include "headless/Frame.h"
#include "headless/GameStates.h"
#include "headless/Networker.h"
#include "headless/PlayerPrefs.h"
#include "headless/PlayerView.h"
#include "headless/Screens.h"
#include "host/GameStates.h"
#include "host/Screens.h"
#include "schema/DungeonManager.h"
#include "schema/GuideManager.h"
#include "schema/LoginState.h"
#include "schema/MSG_LS2User.h"
#include "schema/PlayerInfo.h"
#include "schema/ServerValueManager.h"
#include "screens/PanelScript.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/menu/MainMenuManager.h"
#include "tools/generatedData.h"

using namespace layer;

// The largest account that a server could send: every table and every record is full, and all functions are
// open. No player should have to wait, so the time of the longest step is printed.

namespace net = headless::net;

namespace {

struct LargeAccountValues : generatedData::ValueSource {
  int64_t last = 0;
  int64_t number(FieldKind kind) override { return ++last % (kind <= FieldKind::u8 ? 97 : 293); }
  double fraction() override { return static_cast<double>(number(FieldKind::real)); }
  std::string text() override { return str("Mira", number(FieldKind::text)); }
  int64_t count(int depth) override { return depth == 0 ? 200 : depth == 1 ? 5 : 3; }
};

struct LargeTableValues final : LargeAccountValues {
  int64_t count(int depth) override { return depth == 1 ? 5 : 7; }  // no screen reads longer rows in cells
};

struct LoginRecord {
  uint16_t id;
  std::string bytes;
};

// All records of servers, filled with data, but for those that lead into the game and through its maps.
std::vector<LoginRecord> everything() {
  std::vector<LoginRecord> all;
  const auto bags = fullBags(0, 293);
  all.push_back({bags.id, encode(bags)});
  LargeAccountValues values;
  for (const RecordType* type : recordTypes()) {
    const auto name = type->name();
    const auto tells = [&](std::string_view what) { return name.find(what) != name.npos; };
    if (!name.starts_with("GS2U_") || tells("Login") || tells("EnterMap") || tells("item_bag") ||
        type->id == msg::GS2U_sendCloseFuncIDList::id)
      continue;
    auto record = type->make();
    generatedData::fill(type->shape, record.get(), values);
    all.push_back({type->id, encode(type->shape, record.get())});
  }
  return all;
}

void begin() {
  LargeTableValues values;
  for (const generatedData::TableLayout& layout : generatedData::tableLayouts()) {
    constexpr int64_t each[] = {0, 293, 30, 10, 6, 4};
    if (layout.name == "Openaction" || layout.name == "Mapsetting") continue;  // these stay as in their files
    headless::config::setTable(layout.name, generatedData::table(layout, each[layout.keys], values));
  }
  headless::clock::set(1772445600);
  headless::forgetPrefs();
  headless::start();
}

void logIn(const std::vector<LoginRecord>& all) {
  net::receive(msg::LS2U_LoginResult{.m_account = "mira", .m_identity = 1});
  net::receive(msg::LS2U_Request_SelGameServer{.m_ip = "10.0.0.1"});
  net::receive(msg::GS2U_LoginResult{.m_info = {{.m_playerID = 1, .m_name = "Mira", .m_level = 80}}});
  headless::press("SelectPlayerPanel", "Players/0");
  net::receive(msg::PlayerBaseInfo{.m_id = 1, .m_name = "Mira", .m_career = 1004, .m_level = 80});
  msg::GS2U_sendCloseFuncIDList open;
  for (int64_t id = 1; id < 1200; ++id) open.m_funcID_list.push_back(id);
  net::receive(open);
  for (const LoginRecord& record : all) net::receive(record.id, record.bytes);
  net::receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 2000000});
  headless::runFrame(0.016);
}

void logOut() {
  GameStates::BackToLogin();
  headless::passSeconds(0.1);
}

// Milliseconds of the processor's own time, as other programs may be busy.
template <class F>
double lasts(F&& run) {
  const auto before = std::clock();
  run();
  return double(std::clock() - before) * 1000 / CLOCKS_PER_SEC;
}

// The step that took longest, in milliseconds.
struct LongestStep {
  double lasted = 0;
  void add(double next, benchmark::State& state, std::string_view what = "the longest") {
    if (next > lasted) lasted = next, state.SetLabel(str(what, ": ", next, " ms"));
  }
};

void loginOfTheLargestAccount(benchmark::State& state) {
  begin();
  const auto all = everything();
  logIn(all);  // the first one also has to fetch memory from the machine
  logOut();
  for (auto _ : state) {
    logIn(all);
    state.PauseTiming();
    logOut();
    state.ResumeTiming();
  }
  headless::config::clearTables();
}
BENCHMARK(loginOfTheLargestAccount)->Unit(benchmark::kMillisecond);

// Each screen opens in one frame, over the main menu.
void screensOfTheLargestAccount(benchmark::State& state) {
  begin();
  logIn(everything());
  LongestStep longest;
  for (auto _ : state)
    for (const PanelClass* panel : panelClasses()) {
      if (panel->takesArgument) continue;
      const auto name = panel->modulePath.substr(panel->modulePath.rfind('/') + 1);
      double least = 1000;
      for (int i = 0; i < 3; ++i) {  // what else the machine does isn't the screen's fault
        headless::leaveScene();
        MainMenuManager::MainScreenPanel.Open();
        headless::passSeconds(0.1);
        least = std::min(least, lasts([&] {
                           ScriptCallHost::TryOpenUIScene(name, 100, panel->modulePath);
                           headless::runFrame(0.016);
                         }));
      }
      longest.add(least, state, name);
    }
  headless::config::clearTables();
}
BENCHMARK(screensOfTheLargestAccount)->Unit(benchmark::kMillisecond);

// Frames while the main menu shows: nothing happens, or the server sends something in each frame, as in a
// fight.
void frameOfTheLargestAccount(benchmark::State& state) {
  begin();
  logIn(everything());
  headless::passSeconds(10);
  LongestStep longest;
  for (auto _ : state)
    for (int frame = 0; frame < 60; ++frame) {
      if (state.range()) net::receive(msg::GS2U_ServerTime{});
      longest.add(lasts([] { headless::runFrame(1 / 60.); }), state);
    }
  state.SetItemsProcessed(state.iterations() * 60);
  headless::config::clearTables();
}
BENCHMARK(frameOfTheLargestAccount)->Arg(false)->Arg(true)->Unit(benchmark::kMicrosecond);

void mainMenuOfTheLargestAccount(benchmark::State& state) {
  begin();
  logIn(everything());
  headless::passSeconds(10);
  int64_t red = 0;
  for (auto _ : state)
    for (const MainMenuEntry* entry : MainMenuEntry::all())
      for (const auto& button : entry->buttons()) red += button.red;
  if (!red) state.SkipWithError("nothing is red");
  headless::config::clearTables();
}
BENCHMARK(mainMenuOfTheLargestAccount)->Unit(benchmark::kMicrosecond);

}  // namespace
