#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// What the device keeps of a player's past. It may come from an older version of the game.
namespace layer::GameDataManager {

// Fights in the arena, in any order: "m_time=100;m_playerName=Ann;m_type=1;m_newRank=-2;m_playerID=7".
std::vector<std::string> ReadChallengeDatas(int64_t playerId);
void WriteChallengeData(int64_t playerId, std::string_view fight);  // adds one

// What the player has won on a wheel, the latest first.
std::vector<std::string> GetRotaryData(int64_t playerId, int64_t wheelId);
void WriteRotarySelfData(int64_t playerId, int64_t wheelId, std::string_view prize);  // adds one

}  // namespace layer::GameDataManager
