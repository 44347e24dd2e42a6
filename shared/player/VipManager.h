#pragma once
#include <cstdint>
#include <optional>
#include <string_view>
#include <utility>

// The player's VIP level, which is bought for good or for a time, and another one that may be lent meanwhile.
namespace layer::VipManager {

int64_t storedLevel();   // as the server keeps it, also once it has run out
int64_t levelInForce();  // in force, be it bought or lent
struct InForce {
  enum Kind { lent = -1, none, bought };
  int64_t level = 0;
  Kind kind = none;
};
InForce vipInForce();
int64_t highestLevel();

// How often a VIP function may be used: at the level in force, at a given one, at the lasting one.
int64_t valueOf(int64_t functionId);
int64_t valueOf(int64_t functionId, int64_t vipLevel);
int64_t usesAtStoredLevel(int64_t functionId);
// The next level at which it gives more, and how much; of the buff for dungeons, what that adds.
struct NextVip {
  int64_t vipLevel = 0, value = 0;
};
std::optional<NextVip> nextBetterLevel(int64_t functionId);

// What a level, or the one in force, adds to experience of that kind: the value, and the attribute it raises.
std::pair<int64_t, int64_t> expBonus(int64_t kind, std::optional<int64_t> level = {});

// The event: with true a level has run out; with false what told so may go.
inline constexpr std::string_view runsOut = "ShowVipExpireTips";

}  // namespace layer::VipManager
