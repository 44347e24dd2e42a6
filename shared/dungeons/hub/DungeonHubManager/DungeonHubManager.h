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

// The hub of the dungeons that give resources. Its screen has tabs: six kinds of dungeons, each in several
// difficulties, and five features with screens of their own. Only one group of tabs shows at a time: either
// those that are open on certain weekdays, or all others.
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
// True for the first six, whose dungeons the hub itself lists. The others belong to
// features with screens of their own.
constexpr bool isResources(int64_t tab) { return tab <= dragon; }

enum Group : int64_t { weekdays = 1, always };

struct TabEntry {
  int64_t id = 0, tabGroup = 0;   // a Tab and a Group
  std::string_view nameKey = {};  // the key of the text on the tab
  int64_t dungeonID = 0;          // the first of its dungeons
  int64_t tabFunctionId = 0, tabSwitchId = 0;
  std::string_view runPriceKey = {};  // the setup key of the PriceLadder for further runs
  int64_t promotionKind = 0;          // for PromotionCenterManager::showTag
  std::string_view backgroundPath = {};
  std::string_view screen = {};              // the tab's own screen, if it has one
  void (*open)(int64_t argument) = nullptr;  // opens that screen, with the argument of openHubTab()
  int64_t type = 0;                          // the Type of its dungeons, if they are listed as the hub's own
  void (*sweep)(int64_t dungeonId) = nullptr;  // sweeps one run, if not by the hub's own request
  // For dungeons in which a sweep may call a boss as well: what that costs, and the sweep that does it.
  Cost (*bossPrice)(int64_t dungeonId) = nullptr;
  void (*sweepWithBoss)(int64_t dungeonId) = nullptr;

  std::string tabName() const;
  bool isLocked() const;
};

// Adds a tab to the hub; the feature that it belongs to declares it in its source. The tab also gets a button
// among the dungeons of the main menu.
class HubTab : public Registered<HubTab> {
 public:
  explicit HubTab(TabEntry entry, std::source_location at = std::source_location::current());
  const TabEntry entry;

 private:
  const MainMenuEntry button_;
};
// The server's messages for the hub also tell of dungeons that belong to another feature. That feature
// declares which ones they are, and the hub passes over them.
struct NotOfHub : Registered<NotOfHub> {
  explicit NotOfHub(
      bool (*isOwn)(int64_t dungeonId), std::source_location at = std::source_location::current())
      : Registered(at), isOwn(isOwn) {}
  bool (*const isOwn)(int64_t dungeonId);
};

LookupResult<TabEntry> tab(int64_t id);
List<LookupResult<TabEntry>> shownTabs();  // the unlocked tabs of shownGroup()

// The argument goes to the tab's own screen: at the demon square 1 buys runs, 2 entry passes. `back` is
// called when the player quits the hub.
void openHubTab(int64_t tab = pet, Callback<> back = {}, int64_t argument = 0);
void closeHub();           // also closes the screens of its tabs
Callback<> backFromHub();  // the `back` that the hub was opened with
// For a detour from the hub: leaves it, and later comes back to the same tab, with the same `back`.
WayBack wayToHub();
void leadBack();  // calls that `back`, once
inline const Screen<> DungeonHubPanel{
    .path = "ui/AcquirePanel/AcquireMainPanel", .chain = Chains::resourceDungeonScreens, .later = true};

// The tabs can't be pressed while a tab's own screen loads. The feature that loads it
// says when that begins and ends.
void setCanSwitchTabs(bool able);
bool canSwitchTabs();

// Red dots. The hub knows those of the tabs whose dungeons it lists; the features of the others set theirs.
void setTabRed(int64_t tab, bool red);
bool isTabRed(int64_t tab);

void chooseTab(int64_t tab);
int64_t chosenTab();   // the tab that the hub shows, or showed last
int64_t shownGroup();  // the Group of tabs that it shows
void askForDungeons();
RunCounts countsOf(int64_t tab);                          // today's runs
const List<msg::ExtendDungeon>& dungeonsOf(int64_t tab);  // the dungeons that are open to the player
void chooseDungeon(int64_t tab, int64_t dungeonId);
int64_t chosenDungeon(int64_t tab);  // the tab's first one until the player has chosen
int64_t difficultyCount(int64_t tab);
std::string difficultyName(int64_t difficulty);
List<LookupResult<DungeonBaseNewRow>> allDungeons(int64_t tab);  // also those that aren't open, by difficulty

// The weekdays on which a function (its id in Openaction) is open.
struct OpenDays {
  bool all = false;
  std::string text = {};  // lists them, if it isn't open on all
};
OpenDays openDays(int64_t openId);
bool isOpenInShownGroup(int64_t openId);  // always true while the group `always` shows
bool isOpenToday(int64_t tab);            // false for a locked tab
bool isClosedAndSays(int64_t openId);     // if it is closed today, also tells the player when it opens

// The VIP function that tells how many runs of the tab may be bought, or 0.
int64_t vipFunctionOf(int64_t tab);
int64_t runsForSale(int64_t tab);  // how many more the player may buy today
// The same for a sweep of all runs: extra runs that still wait count as bought, also if a card gave them.
int64_t runsLeftToBuy(int64_t tab);
int64_t runPriceLadder(int64_t tab);  // the PriceLadder of what further runs cost
Cost nextRunPrice(int64_t tab);
void offerRuns(int64_t tab);  // asks the player how many more runs to buy
void sweepOnce(int64_t dungeonId);

// The VIP levels from which on the button that sweeps all runs at once shows, and works.
struct SweepLimit {
  int64_t shows = 99, works = 99;
};
enum SweepKind : int64_t { arenaFights = 1, dungeonRuns };
SweepLimit limitOfSweeps(int64_t kind);

// A sweep of all of today's runs, and of those that can still be bought, which are paid for at the same time.
struct SweepAllOffer {
  int64_t tab = 0;
  int64_t dungeonId = 0;
  std::string name = {};                  // of the dungeon, as the question tells it
  int64_t runsLeft = 0, runsForSale = 0;  // runs left today, and those that can still be bought
  int64_t boughtToday = 0;                // runs that were bought already: the next ones cost more
  Cost ticketsOfRun = {};                 // the tickets that each run takes
  int64_t bossCalls = 0;                  // how many bosses can be called, in all runs together
  Cost bossCallCost = {};                 // for each
  Callback<> leave = {}, back = {};       // the way to where tickets are found, and back
  Callback<> swept = {};                  // asks for the runs anew, if the hub doesn't count them itself
};
// Asks the player whether to sweep. `now` tells the offer as it stands, and is called again once they agree.
void offerSweeps(const Function<SweepAllOffer()>& now);
void showSwept(const msg::GS2U_HelperMopUpRet& reply);  // shows what the sweep gave

// Runs of a dungeon
void enterDungeon(int64_t dungeonId);     // any dungeon of the hub
void enterHubDungeon(int64_t dungeonId);  // of the first six tabs, or of a feature with the same messages
void openBattleInfo(int64_t dungeonId);   // the screen that shows during the fight
struct Waves {
  int64_t current = 1, total = 0;
};
Waves currentWaves();

// For features whose dungeons run like the hub's own.
MapRule::Definition resourceMapRule(int64_t ai);  // the rule for maps with this AI code
void leaveBattle();  // once the fight is over: closes its screens, and stops the player
// Keeps what the server has told of a tab's dungeons. If the hub is open on that tab,
// its screen opens or is renewed.
void updateGroup(msg::ExtendDungeonGroup group);
// Takes the server's answer to a sweep; it does nothing if the dungeon is none of this tab.
void applySweep(int64_t tab, int64_t error, int64_t dungeonId, const Gains& gains);

void setTotalWaves(double waves);
void setCurrentWave(double wave);

}  // namespace layer::DungeonHubManager
