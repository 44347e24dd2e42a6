#pragma once
#include <cstdint>

#include "config/Chains.h"
#include "schema/GuildCalls.h"
#include "screens/Screen.h"

// Calls that bring the guild's members together: for help, to an officer, to a boss.
namespace layer::GuildCalls {

void callForHelp();  // tells in the guild's chat where the player is

// Officers call the guild's members to them. openGuildCall() asks the server when the guild was called last,
// and then shows the price; whoever is no officer reads that.
bool canCallGuild();
void openGuildCall();
void addCallButton();  // onto the host's screen of the fight, on maps where officers may call

struct CallPrice {
  bool isFree = false, canCall = true;
  int64_t boundDiamondCost = 0;
  int64_t secondsToCheapest = 0;  // seconds until the price is at its lowest
  bool operator==(const CallPrice&) const = default;
};
CallPrice callPrice(int64_t lastCallTime, int64_t times);  // `times`: how often it was called before

// The bosses that the guild attacks together, and the one that it attacks now.
const msg::GS2U_FireTheBossList& guildTargets();
int64_t attackedBoss();
inline constexpr std::string_view attackedBossChanged = "FireTheBoss";
inline const Screen<int64_t> GuildTargetPanel{
    .path = "ui/GameBattle/FireBossPanel", .chain = Chains::behindMainMenu, .later = true};

}  // namespace layer::GuildCalls
