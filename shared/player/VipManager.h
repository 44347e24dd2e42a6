#pragma once
#include <cstdint>
#include <optional>
#include <string_view>
#include <utility>

// The player's VIP level, which is bought for good or for a time, and another one that may be lent meanwhile.
namespace layer::VipManager {

int64_t storedLevel();   // the bought level, also once it has run out
int64_t levelInForce();  // the higher one of those that are bought (PlayerInfo::me().vip) or lent now
struct InForce {
  enum Kind { lent = -1, none, bought };
  int64_t level = 0;
  Kind kind = none;
};
InForce vipInForce();
int64_t highestLevel();

// What a VIP function gives, such as how often it may be used: at the player's level, at a given one, or as
// if the bought level hadn't run out. A lent level counts only if the function's row has tempVIP.
int64_t valueOf(int64_t functionId);
int64_t valueOf(int64_t functionId, int64_t vipLevel);
int64_t usesAtStoredLevel(int64_t functionId);
// The next level at which a function gives more, and how much. Function 3016 gives a buff: for it, the value
// is what the buff adds.
struct NextVip {
  int64_t vipLevel = 0, value = 0;
};
std::optional<NextVip> nextBetterLevel(int64_t functionId);

// What a VIP level, or the player's, adds to experience of that kind: the value, and the attribute it raises.
std::pair<int64_t, int64_t> expBonus(int64_t kind, std::optional<int64_t> level = {});

// Event, with true: a level has run out; with false: the notice of that may close.
inline constexpr std::string_view runsOut = "ShowVipExpireTips";

}  // namespace layer::VipManager
