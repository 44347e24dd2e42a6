#pragma once
#include <string>

#include "config/Chains.h"
#include "config/Table.h"
#include "schema/DartManager.h"
#include "screens/Screen.h"

// An event at which the player throws darts. Each of its four scenes has a target; the server invites the
// player to its levels, at which the rings are worth more. The server also decides which ring a dart hits.
// The best ring of each scene counts for the score, with which the player buys things.
namespace layer::DartManager {

inline constexpr int64_t dartEventId = 990074, scenes = 4;

void openScreen(Callback<> back = {});  // once the server has told standing()
inline constexpr std::string_view changed = "DartsChanged";

const msg::GS2U_sendDartsBaseInfo& event();     // its times, rules and goods
const msg::GS2U_sendDartsSaveInfo& standing();  // how far the player is

// Darts fly until shortly before midnight, and until the event ends. The shop stays a while longer.
enum Phase { flying, closedToday, over };
Phase phase();

int64_t& currentScene();  // the one that the player looks at, from 1 on
std::string sceneName(int64_t scene);
std::string ringKey(int64_t scene);  // under which the device keeps the ring that the last dart hit there
LookupResult<msg::DartsPlayed> playedOn(int64_t scene);          // nothing without a level there
LookupResult<msg::DartsInvitation> invitationTo(int64_t scene);  // the one to the highest level
const msg::DartsScene& rulesOf(int64_t scene);
LookupResult<msg::DartsGoal> goalAt(int64_t scene, int64_t level);
List<int64_t> ringWorths(int64_t scene);  // at the player's level, the outermost ring first

// The text that tells what the player still lacks for that level of a scene. Of level 1 it may tell instead
// which level or VIP level the player needs. Empty: they lack nothing, or there is no such level.
std::string whatItNeeds(int64_t scene, int64_t level);

struct Throw {  // what the next one costs
  enum Kind { money = 1, darts, tooFewDarts } kind = tooFewDarts;
  int64_t currency = 0, count = 0;  // money: the currency's item, and how much of it; darts: how many
  bool operator==(const Throw&) const = default;
};
Throw nextThrow(int64_t scene);

// What the player can do at a scene, and what they read there.
struct SceneState {
  enum Button { none, accept, fling, go } button = none;
  int64_t level = 1;
  std::string invitation = {};  // shows in place of the dart and the best ring
  std::string status = {};
  Throw next = {};  // what a throw costs, if the player can throw
};
SceneState sceneStateAt(int64_t scene);

struct DailyPrize {  // what the event gives today
  int64_t item = 0;
  bool isMarked = false;
  std::string text = {};
};
List<DailyPrize> dailyPrizes();
int64_t pointsOfToday();  // that everybody's score has without any dart

// The shop. Some goods are limited for each player, some for all of them together, some for both.
struct ShopOffer {
  int64_t index = 0, item = 0, count = 0, price = 0;
  int64_t most = 0, taken = 0;  // by the player; most 0: no limit
  int64_t mostOfAll = 0, takenByAll = 0;
  bool isShared() const { return mostOfAll != 0; }
  bool isTaken() const { return most && taken >= most; }
  bool isSoldOut() const { return mostOfAll && takenByAll >= mostOfAll; }
  int64_t affordable() const;  // how many the player's points and own limit allow
};
List<ShopOffer> shopOffers();  // what can be bought first, and of that the shared goods

// From the second day on the player gets points back: a share of yesterday's score, which grows with what
// they recharge today. rebate() is all of today's points, also those that they have already claimed.
inline constexpr int64_t firstRebateDay = 2;
int64_t rebate();
List<msg::DartsTier> rebateTiers();  // what to recharge today for which share

// Red dots. There are none while no darts can be thrown.
bool isRed(int64_t scene);
bool isScoreRed();
bool isRebateRed();
bool isRed();

inline const Screen<Callback<>> DartPanel{
    .path = "ui/DartPanel/DartPanel", .chain = Chains::wheelScreens, .later = true};
inline const Screen<int64_t> DartLevelsPanel{
    .path = "ui/DartPanel/DartRewardPanel", .chain = Chains::wheelScreens + 1, .layer = 1};
inline const Screen<> DartShopPanel{
    .path = "ui/DartPanel/DartShopPanel",
    .name = "RotaryShopPanel",
    .chain = Chains::wheelScreens + 1,
    .layer = 1};
inline const Screen<> DartRebatePanel{
    .path = "ui/DartPanel/DartThankPanel", .chain = Chains::wheelScreens + 1, .layer = 1};

}  // namespace layer::DartManager
