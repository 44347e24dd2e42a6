#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "host/Callback.h"

namespace layer {

// The kinds of money that the rules name; there are more, and prices name them by number.
// A currency is also an item: its type plus 1000.
namespace CurrencyType {
inline constexpr int64_t boundDiamonds = 0, coins = 1, honour = 4, diamonds = 11, battleAchievement = 30;
constexpr int64_t asItem(int64_t type) { return type < 100 ? type + 1000 : type; }
constexpr bool is(int64_t id) { return id < 100 || (id >= 1000 && id < 1100); }  // either way
constexpr int64_t ofItem(int64_t itemId) { return itemId >= 1000 && itemId < 10000 ? itemId - 1000 : itemId; }
}  // namespace CurrencyType

// What the player owns, and the one way to check a price.
namespace PlayerInfo {

struct Purse {
  int64_t boundDiamonds = 0, coins = 0, diamonds = 0;  // bound diamonds, coins, diamonds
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

// Prices. Bound diamonds that are short are made up by diamonds, once the player agreed.
enum CostVerdict { costHeld = 1, costLacking, costDeclined, costAgreed };
using CostAnswer = Callback<CostVerdict, int64_t /*diamonds*/>;  // what is spent on top

struct CostCheck {
  bool enough = false;
  int64_t extra = 0;  // diamonds on top; when it isn't enough, the bound diamonds that are short
  explicit operator bool() const { return enough; }
  bool operator==(const CostCheck&) const = default;
};

// Spend on costHeld and costAgreed. With a notice the answer may come after this has returned.
// The type may also be the currency's item or an item of the bag; fillCost are diamonds that the same
// purchase spends elsewhere.
CostCheck checkCurrencyEnough(
    int64_t type, int64_t cost, CostAnswer answer = {}, bool showNotice = false, int64_t fillCost = 0);

std::optional<int64_t> currencyAmount(int64_t type);  // nothing when there is no such currency
int64_t amountOf(int64_t type);
std::string amountText(int64_t type);  // as amounts are shown
std::string currencyName(int64_t type);

}  // namespace PlayerInfo
}  // namespace layer
