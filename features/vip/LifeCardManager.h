#pragma once
#include <cstdint>
#include <string_view>

#include "shared/screens/gates.h"

// Cards that are bought once and give something each day for good.
namespace layer::LifeCardManager {

inline constexpr Gate gate{.functionId = 244, .switchId = 188};
enum Card : int64_t { lifeCard = 1, bigLifeCard };  // only owners of the life card can buy the big one

bool canBuyLifeCard();
bool canBuyBigLifeCard();
bool canBuy(int64_t card);
bool isOwned(int64_t card);
bool hasReward(int64_t card);  // today's reward hasn't been claimed yet

inline constexpr int64_t dailyReward = 1;
void claim(int64_t card, int64_t type);  // type: dailyReward

// Event: a card was bought, or a reward was claimed.
inline constexpr std::string_view changed = "OnReceiveReward";

}  // namespace layer::LifeCardManager
