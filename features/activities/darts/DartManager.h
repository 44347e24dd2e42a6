#pragma once
#include <string>

#include "config/Chains.h"
#include "config/Table.h"
#include "schema/DartManager.h"
#include "screens/Screen.h"

// The stand where the player throws darts. It has four scenes, each with levels to which the server invites.
// The server also decides where a dart lands; the best ring of each scene makes the score, which buys things.
namespace layer::DartManager {

inline constexpr int64_t dartEventId = 990074, scenes = 4;

void openScreen(Callback<> back = {});  // once the server has told how the player stands
inline constexpr std::string_view changed = "DartsChanged";

const msg::GS2U_sendDartsBaseInfo& event();     // as it is set up
const msg::GS2U_sendDartsSaveInfo& standing();  // the player's

// Darts fly until shortly before midnight, and until the event ends. The shop stays a while longer.
enum Phase { flying, closedToday, over };
Phase phase();

int64_t& currentScene();  // the one that the player looks at
std::string sceneName(int64_t scene);
std::string ringKey(int64_t scene);  // under which the device remembers what the last dart hit there
LookupResult<msg::DartsPlayed> playedOn(int64_t scene);          // nothing before its first level
LookupResult<msg::DartsInvitation> invitationTo(int64_t scene);  // to the highest level
const msg::DartsScene& rulesOf(int64_t scene);
LookupResult<msg::DartsGoal> goalAt(int64_t scene, int64_t level);
List<int64_t> ringWorths(int64_t scene);  // now, the outermost first

// What the player still lacks for that level, as they read it; for the first one also which level of their
// own it asks for. Nothing without such a level, or when they lack nothing.
std::string whatItNeeds(int64_t scene, int64_t level);

struct Throw {  // the next one
  enum Kind { money = 1, darts, tooFewDarts } kind = tooFewDarts;
  int64_t currency = 0, count = 0;  // that item, or darts
  bool operator==(const Throw&) const = default;
};
Throw nextThrow(int64_t scene);

// What the player can do at a scene, and what they read there.
struct SceneState {
  enum Button { none, accept, fling, go } button = none;
  int64_t level = 1;
  std::string invitation = {};  // in place of the dart and the best ring
  std::string status = {};
  Throw next = {};  // if they can throw
};
SceneState sceneStateAt(int64_t scene);

struct DailyPrize {  // what the event gives today
  int64_t item = 0;
  bool isMarked = false;
  std::string text = {};
};
List<DailyPrize> dailyPrizes();
int64_t pointsOfToday();

// The shop. Some goods are limited for each player, some for all of them together, some for both.
struct ShopOffer {
  int64_t index = 0, item = 0, count = 0, price = 0;
  int64_t most = 0, taken = 0;  // by the player; most is 0 without a limit
  int64_t mostOfAll = 0, takenByAll = 0;
  bool isShared() const { return mostOfAll != 0; }
  bool isTaken() const { return most && taken >= most; }
  bool isSoldOut() const { return mostOfAll && takenByAll >= mostOfAll; }
  int64_t affordable() const;  // how many the player can take now
};
List<ShopOffer> shopOffers();  // open ones first, and of these the shared ones

// From the second day on a part of the score comes back, which grows with what is recharged today.
inline constexpr int64_t firstRebateDay = 2;
int64_t rebate();
List<msg::DartsTier> rebateTiers();  // of today

// Red dots. There are none once no darts fly.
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
