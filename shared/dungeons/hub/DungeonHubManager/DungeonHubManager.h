#pragma once
#include <array>
#include <optional>
#include <string>

#include "config/Chains.h"
#include "config/Table.h"
#include "core/Registered.h"
#include "schema/DungeonHubManager.h"
#include "schema/DungeonManager.h"
#include "screens/Screen.h"
#include "shared/buying/RunCounts.h"
#include "shared/dungeons/MapRule.h"
#include "shared/gains/Gains.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/menu/MainMenuEntry.h"

// The hub of the dungeons that give resources: one screen whose tabs are six kinds of them, each with its
// difficulties, and five features with screens of their own. It shows one group of tabs: those of weekdays,
// or all others.
namespace layer::DungeonHubManager {

enum Tab : int64_t {
  pet = 1,
  mount,
  wing,
  treasury,
  holy,
  dragon,
  elite,
  secret,
  boneYardTrial,
  demonSquare,
  seaOfAbyss
};
// The first six list their dungeons in the hub itself. The others belong to features of their own.
constexpr bool isResources(int64_t tab) { return tab <= dragon; }

enum Group : int64_t { weekdays = 1, always };

struct TabEntry {
  int64_t id = 0, tabGroup = 0;   // a Group
  std::string_view nameKey = {};  // of its text
  int64_t dungeonID = 0;          // its first one
  int64_t tabFunctionId = 0, tabSwitchId = 0;
  std::string_view runPriceKey = {};  // the setup key of what further runs cost
  int64_t promotionKind = 0;          // its promotion
  std::string_view backgroundPath = {};
  std::string_view screen = {};                // of the feature that owns the tab, and
  void (*open)(int64_t argument) = nullptr;    // what opens it, given the argument of whoever opened the hub
  int64_t type = 0;                            // of its dungeons, if this hub lists them
  void (*sweep)(int64_t dungeonId) = nullptr;  // once, in a way of its own
  // Where a sweep may call a boss as well, for that price.
  Cost (*bossPrice)(int64_t dungeonId) = nullptr;
  void (*sweepWithBoss)(int64_t dungeonId) = nullptr;

  std::string tabName() const;
  bool isLocked() const;
};

// A tab is told by the feature that it belongs to. It also has a button of its own among the dungeons of the
// main menu.
class HubTab : public Registered<HubTab> {
 public:
  explicit HubTab(TabEntry entry, std::source_location at = std::source_location::current());
  const TabEntry entry;

 private:
  const MainMenuEntry button_;
};
// Dungeons that come in the messages of this hub, but belong to another feature.
struct NotOfHub : Registered<NotOfHub> {
  explicit NotOfHub(
      bool (*isOwn)(int64_t dungeonId), std::source_location at = std::source_location::current())
      : Registered(at), isOwn(isOwn) {}
  bool (*const isOwn)(int64_t dungeonId);
};

LookupResult<TabEntry> tab(int64_t id);
List<LookupResult<TabEntry>> shownTabs();  // those of the group shown that the player may open

// The argument is for the tab's own screen: at the demon square 1 buys runs, 2 entry passes. Back follows
// when the player quits the hub.
void openHubTab(int64_t tab = pet, Callback<> back = {}, int64_t argument = 0);
void closeHub();  // and the screens of its tabs
Callback<> backFromHub();
// From a screen of the hub elsewhere, to the same tab again, and on to where the player came from.
WayBack wayToHub();
void leadBack();
inline const Screen<> DungeonHubPanel{
    .path = "ui/AcquirePanel/AcquireMainPanel", .chain = Chains::resourceDungeonScreens, .later = true};

// A tab's own screen loads: meanwhile the player can't go to another.
void setCanSwitchTabs(bool able);
bool canSwitchTabs();

// Red dots. The features of the tabs from elite on tell theirs.
void setTabRed(int64_t tab, bool red);
bool isTabRed(int64_t tab);

// The tab that the hub shows, or did last.
void chooseTab(int64_t tab);
int64_t chosenTab();
int64_t shownGroup();
void askForDungeons();
RunCounts countsOf(int64_t tab);
const List<msg::ExtendDungeon>& dungeonsOf(int64_t tab);  // the difficulties that are open
void chooseDungeon(int64_t tab, int64_t dungeonId);
int64_t chosenDungeon(int64_t tab);  // or the first
int64_t difficultyCount(int64_t tab);
std::string difficultyName(int64_t difficulty);
List<LookupResult<DungeonBaseNewRow>> allDungeons(int64_t tab);  // its dungeons by difficulty

// The weekdays on which a function's dungeon is open.
struct OpenDays {
  bool all = false;
  std::string text = {};
};
OpenDays openDays(int64_t openId);
bool isOpenInShownGroup(int64_t openId);  // by the group that the hub shows
bool isOpenToday(int64_t tab);            // by the tab's own
bool isClosedAndSays(int64_t openId);     // tells the player when it opens

// The VIP function that tells how many runs of the tab may be bought, or 0.
int64_t vipFunctionOf(int64_t tab);
int64_t runsForSale(int64_t tab);  // today; those that cards gave don't count
int64_t runsLeftToBuy(int64_t tab);
int64_t runPriceLadder(int64_t tab);  // the ladder of what further runs cost
Cost nextRunPrice(int64_t tab);
void offerRuns(int64_t tab);  // offers more runs
void sweepOnce(int64_t dungeonId);

// From which VIP level on all runs can be swept at once: the button shows, and it works.
struct SweepLimit {
  int64_t shows = 99, works = 99;
};
enum SweepKind : int64_t { arenaFights = 1, dungeonRuns };
SweepLimit limitOfSweeps(int64_t kind);

struct SweepAllOffer {
  int64_t tab = 0;
  int64_t dungeonId = 0;
  std::string name = {};
  int64_t runsLeft = 0, runsForSale = 0;  // runs left today, and those that can still be bought
  int64_t boughtToday = 0;                // today
  Cost ticketsOfRun = {};                 // the tickets of each run
  int64_t bossCalls = 0;                  // for all runs
  Cost bossCallCost = {};
  Callback<> leave = {}, back = {};
  Callback<> swept = {};  // the runs of others than the hub's own are told anew
};
void offerSweeps(const Function<SweepAllOffer()>& now);  // asked again once the player agrees
void showSwept(const msg::GS2U_HelperMopUpRet& reply);   // what it gave

// In a dungeon.
void enterDungeon(int64_t dungeonId);
void enterHubDungeon(int64_t dungeonId);
void openBattleInfo(int64_t dungeonId);
struct Waves {
  int64_t current = 1, total = 0;
};
Waves currentWaves();

// For features whose dungeons run like the hub's own.
MapRule::Definition resourceMapRule(int64_t ai);  // what happens on their maps, which have that code
void leaveBattle();  // the fight is over: its screens close, and the player stops
void updateGroup(
    msg::ExtendDungeonGroup group);  // the server has told of their tab, which shows it if it is chosen
void applySweep(int64_t tab, int64_t error, int64_t dungeonId, const Gains& gains);  // the answer to a sweep

void GS2U_MonsterTotalWave(double waves);
void GS2U_MonsterDeadWave(double wave);

}  // namespace layer::DungeonHubManager
