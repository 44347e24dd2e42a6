#pragma once
#include <cstdint>
#include <string>

// The local player as nearly every feature knows them; PlayerInfo.h has the rest.
namespace layer::PlayerInfo {

struct Me {
  int64_t id = 0;
  std::string name;
  int64_t sex = 0;  // Sex.h
  int64_t career = 0;
  int64_t level = 1;
  int64_t vip = 0;      // bought, 0 once it has run out; VipManager::levelInForce() counts a lent one as well
  int64_t guildID = 0;  // 0 without a guild
  std::string guildName;
  int64_t battleValue = 0;
};
const Me& me();

int64_t myLevel();
bool isInGuild();

}  // namespace layer::PlayerInfo
