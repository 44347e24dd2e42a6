#pragma once
#include <optional>

#include "config/Chains.h"
#include "config/Table.h"
#include "features/wheels/WheelManager.h"
#include "schema/WheelManager.h"
#include "screens/Screen.h"
#include "shared/cells/ItemCellData.h"
#include "shared/screens/gates.h"

namespace layer::WheelManager {

inline constexpr Gate gate{.functionId = 87, .switchId = 27};

using Wheel = msg::RouletteRecord;
using Standing = msg::RouletteStanding;
enum Type : int64_t { slotMachine = 4, lottery, pointsWheel, matrix, fireworks = 9 };

inline constexpr std::string_view changed = "WheelsChanged";

// The wheels that run are in a list, without their prizes. These two look a wheel up there.
LookupResult<Wheel> runningWheel(int64_t id);
LookupResult<Wheel> firstOfType(int64_t type);
// A wheel with its prizes, and how far the player has come with it. Both are
// empty until askForWheel() is answered.
const Wheel& wheel(int64_t id);
const Standing& standing(int64_t id);
void askForWheel(int64_t id);
void markLookedAt(int64_t id);  // takes its red dot away for today, unless prizes wait in its store

void spin(int64_t id, int64_t turns, const WayBack& around);
// How long the results are held back while the wheel turns: a little shorter if there are many.
inline double secondsToResults(int64_t count) { return 4 - 0.2 * double(count); }

struct Prize {
  ItemCellData item = {};
  bool isSpecial = false;
  int64_t index = 0;  // by which the server tells what was drawn
};
List<Prize> prizesOf(const Wheel& wheel);  // in the order of the wheel

// Something in a wheel's shop, where the player pays with points from turns.
struct Exchange {
  int64_t index = 0, price = 0;
  ItemCellData item = {};
  double discount = 0;          // the price, in tenths of the usual one
  int64_t most = 0, taken = 0;  // most is 0 without a limit
  bool isShared = false;        // `most` is for all players together
  bool isGone() const { return most && taken >= most; }
};
List<Exchange> exchanges(int64_t id);  // those that are left come first, and of these the shared ones
enum Shelf : int64_t { shop = 1, store };
bool takeFrom(int64_t id, Shelf shelf, int64_t index, int64_t count);  // false: nothing went out

// What was drawn, in the server's words: the player's own results, the latest first, and everybody's, the
// special ones ahead. New ones are among them once the wheel has stopped.
const List<std::string>& ownHistory(int64_t id);
List<std::string> serverHistory(int64_t id);
const List<msg::BowlRecord>& bowlRecords(int64_t id);
bool skipsAnimation();
void skipAnimation(bool on);

// A share of the treasure bowl, in hundredths of a percent, and how often it was drawn.
struct BowlShare {
  int64_t tenThousandths = 0, count = 0;
};
void showSharesAfterTurn(List<BowlShare> shares);  // they show once the wheel has stopped
void dropShownShares(int64_t count);               // the player has seen the first `count` of them

int64_t wealthEnd(int64_t id);        // the time until which the god of wealth stays at that wheel
int64_t unseenWealthEnd(int64_t id);  // the same; 0 once the player has seen that
void markWealthSeen(int64_t id);

// Screens
struct WheelVisit {
  int64_t id = 0;
  Callback<> back = {};
};
inline const Screen<WheelVisit> SlotMachinePanel{
    .path = "ui/RotaryPanel/SlotMachinePanel", .chain = Chains::wheelScreens, .layer = 1, .later = true};
// The engine has such a screen for each look of a wheel: "rotaryPanel_1" and so on, which screenOf() names.
inline const Screen<WheelVisit> WheelPanel{
    .path = "ui/RotaryPanel/rotaryPanel", .chain = Chains::wheelScreens};
const Screen<int64_t>& pageOf(int64_t type);  // the page among the promotions that shows wheels of that type
std::string screenOf(int64_t id);             // the name of the screen that shows that wheel
inline const Screen<int64_t> WheelStorePanel{
    .path = "ui/RotaryPanel/rotarystore", .chain = Chains::wheelScreens + 1, .layer = 2, .later = true};
inline const Screen<int64_t> WheelRankingPanel{
    .path = "ui/RotaryPanel/RotaryRankingPanel",
    .chain = Chains::wheelScreens + 4,
    .layer = 1,
    .later = true};
inline const Screen<int64_t> WheelShopPanel{
    .path = "ui/RotaryPanel/RotaryShopPanel", .chain = Chains::wheelScreens + 4, .layer = 1, .later = true};
// It opens at once: shares count as seen when it closes, and envelopes wait for that.
inline const Screen<List<BowlShare>> BowlSharesPanel{
    .path = "ui/RotaryPanel/RotaryGetGoldPanel",
    .name = "RotaryGetGoldpanel",
    .chain = Chains::wheelScreens + 1,
    .layer = 1};
struct WealthEnvelope {
  std::string sender = {};
  int64_t gold = 0;
  std::string share = {};
};
inline const Screen<WealthEnvelope> WealthEnvelopePanel{
    .path = "ui/RotaryPanel/RotaryGetRedBagPanel",
    .name = "RotaryGetRedBagpanel",
    .chain = Chains::wheelScreens + 1,
    .layer = 1};

// For screens that open over a wheel. If that stands among the promotions, they need a higher chain.
template <class Given>
Screen<Given> above(const Screen<Given>& card) {
  const bool inHub = ScriptCallHost::UIIsOpenByName("PromotionCenterNewMainPanel");
  return inHub ? card.onChain(Chains::promotionScreens + 2) : card;
}

}  // namespace layer::WheelManager
