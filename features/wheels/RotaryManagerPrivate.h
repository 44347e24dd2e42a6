#pragma once
#include <optional>

#include "config/Table.h"
#include "config/UISceneChainDef.h"
#include "features/wheels/RotaryManager.h"
#include "schema/RotaryManager.h"
#include "screens/Screen.h"
#include "shared/cells/ItemCellData.h"
#include "shared/screens/gates.h"

namespace layer::RotaryManager {

inline constexpr Gate gate{.functionId = 87, .switchId = 27};

using Wheel = msg::RouletteRecord;
using Standing = msg::RouletteStanding;
enum Type : int64_t { slotMachine = 4, lottery, useScore, matrix, newLottery = 9 };

inline constexpr std::string_view changed = "WheelsChanged";

Found<Wheel> running(int64_t id);      // as it is listed: without its prizes
Found<Wheel> firstOf(int64_t type);    // of those
const Wheel& wheel(int64_t id);        // as the server told it last: an empty one before that
const Standing& standing(int64_t id);  // the player's
void ask(int64_t id);
void lookedAt(int64_t id);  // it isn't red any more today

void spin(int64_t id, int64_t turns, const WayBack& around);

struct Prize {
  ItemCellData item = {};
  bool isSpecial = false;
};
List<Prize> prizesOf(const Wheel& wheel);  // in the order of the wheel

// What its points buy.
struct Exchange {
  int64_t index = 0, price = 0;
  ItemCellData item = {};
  double discount = 0;          // so many tenths of the usual price
  int64_t most = 0, taken = 0;  // most is 0 without a limit
  bool isShared = false;        // with all players
  bool isGone() const { return most && taken >= most; }
};
List<Exchange> exchanges(int64_t id);  // open ones first, and of these the shared ones
enum Shelf : int64_t { shop = 1, store };
bool takeFrom(int64_t id, Shelf shelf, int64_t index, int64_t count);  // false: nothing went out

// What was drawn, in the server's words, the latest first.
inline constexpr std::string_view resultsShow = "WheelResultsShow";  // the wheel stands still
const List<std::string>& ownHistory(int64_t id);
List<std::string> serverHistory(int64_t id);
const List<msg::BowlRecord>& bowlRecords(int64_t id);
bool skipsAnimation();
void skipAnimation(bool on);

// A share of the treasure bowl, in hundredths of a percent, that was drawn so many times.
struct Gold {
  int64_t percent = 0, count = 0;
};
void won(List<Gold> shares);  // they show once the wheel stands still
void goldWasShown(int64_t count);

int64_t wealthEnd(int64_t id);   // until when the god is about at that wheel
int64_t wealthTime(int64_t id);  // the same; 0 once the player has seen that
void markWealthSeen(int64_t id);

// Screens
struct Visit {
  int64_t id = 0;
  Callback<> back = {};
};
inline const Screen<Visit> SlotMachinePanel{
    .path = "ui/RotaryPanel/SlotMachinePanel", .chain = UISceneChainDef::RotaryPanelChain, .layer = 1};
// Its name ends with the wheel's look.
inline const Screen<Visit> rotaryPanel{
    .path = "ui/RotaryPanel/rotaryPanel", .chain = UISceneChainDef::RotaryPanelChain};
const Screen<int64_t>& pageOf(int64_t type);  // among the promotions
std::string screenOf(int64_t id);             // the name of the one that shows that wheel
inline const Screen<int64_t> rotarystore{
    .path = "ui/RotaryPanel/rotarystore", .chain = UISceneChainDef::RotaryPanelChain + 1, .layer = 2};
inline const Screen<int64_t> RotaryRankingPanel{
    .path = "ui/RotaryPanel/RotaryRankingPanel", .chain = UISceneChainDef::RotaryPanelChain + 4, .layer = 1};
inline const Screen<int64_t> RotaryShopPanel{
    .path = "ui/RotaryPanel/RotaryShopPanel", .chain = UISceneChainDef::RotaryPanelChain + 4, .layer = 1};
inline const Screen<List<Gold>> RotaryGetGoldPanel{
    .path = "ui/RotaryPanel/RotaryGetGoldPanel",
    .name = "RotaryGetGoldpanel",
    .chain = UISceneChainDef::RotaryPanelChain + 1,
    .layer = 1};
struct RedBag {
  std::string sender = {};
  int64_t gold = 0;
  std::string share = {};
};
inline const Screen<RedBag> RotaryGetRedBagPanel{
    .path = "ui/RotaryPanel/RotaryGetRedBagPanel",
    .name = "RotaryGetRedBagpanel",
    .chain = UISceneChainDef::RotaryPanelChain + 1,
    .layer = 1};

// Over the wheel, also where that stands among the promotions.
template <class Given>
Screen<Given> above(const Screen<Given>& card) {
  const bool inHub = ScriptCallHost::UIIsOpenByName("PromotionCenterNewMainPanel");
  return inHub ? card.onChain(UISceneChainDef::PromotionCenterChain + 2) : card;
}

}  // namespace layer::RotaryManager
