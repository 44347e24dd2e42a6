#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "host/Callback.h"

namespace layer {

// The currencies that the code names. There are more, which prices name by number. Each is also an item,
// whose id is the type plus 1000.
namespace CurrencyType {
inline constexpr int64_t boundDiamonds = 0, coins = 1, honour = 4, diamonds = 11, battleAchievement = 30;
constexpr int64_t asItem(int64_t type) { return type < 100 ? type + 1000 : type; }
constexpr bool is(int64_t id) { return id < 100 || (id >= 1000 && id < 1100); }  // a type or its item
constexpr int64_t ofItem(int64_t itemId) { return itemId >= 1000 && itemId < 10000 ? itemId - 1000 : itemId; }
}  // namespace CurrencyType

// The player's currencies, and the one way to check a price.
namespace PlayerInfo {

struct Purse {
  int64_t boundDiamonds = 0, coins = 0, diamonds = 0;
  int64_t soulValue = 0, reputation = 0, honor = 0, warSpirit = 0, equipSoul = 0, guildContribution = 0,
          artifactSoul = 0;
  int64_t loveValue = 0, jade = 0, prestige = 0, datingValue = 0, monthCardToken = 0, threeCoin = 0;
  int64_t soulCoin = 0, runeCoin = 0, scrollCoin = 0, eq_point = 0, rune_point = 0, guildScore = 0;
  int64_t battlePassCoin = 0, battleAchievement = 0, starSoulExp = 0, oldEquipExp = 0, helpCoin = 0;
  int64_t testPoints = 0, holyVeinsExp = 0, holyVeins = 0, darkFlameDust = 0, dragonSourcePower = 0;
  int64_t dragonFireCream = 0, selfBattlePassCoin = 0, sanctuaryChief = 0;
  int64_t waterResource = 0, fireResource = 0, soilResource = 0;
};
const Purse& purse();

// Whether the player can pay. Diamonds make up for bound diamonds that are short, once the player agrees.
enum CostVerdict { costHeld = 1, costLacking, costDeclined, costAgreed };
using CostAnswer = Callback<CostVerdict, int64_t /*diamonds*/>;  // those that are spent on top

struct CostCheck {
  bool enough = false;
  int64_t extra = 0;  // diamonds on top; when it isn't enough, the bound diamonds that are short
  explicit operator bool() const { return enough; }
  bool operator==(const CostCheck&) const = default;
};

// Pay when `answer` is costHeld or costAgreed. With showNotice the player may be asked first, so that the
// answer comes after this has returned. `type` may also be an item: the currency's or one of the bag.
// fillCost: diamonds that the same purchase takes for something else, so that they can't stand in for bound
// ones here.
CostCheck checkCurrencyEnough(
    int64_t type, int64_t cost, CostAnswer answer = {}, bool showNotice = false, int64_t fillCost = 0);

std::optional<int64_t> currencyAmount(int64_t type);  // nothing when there is no such currency
int64_t amountOf(int64_t type);
std::string amountText(int64_t type);
std::string currencyName(int64_t type);

}  // namespace PlayerInfo
}  // namespace layer
