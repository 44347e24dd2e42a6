#pragma once
#include <string_view>

#include "config/MapAi.h"
#include "config/Table.h"
#include "schema/SOSManager.h"
#include "screens/Screen.h"
#include "shared/gains/Gains.h"

// Calls for help: a member who fights a boss calls the guild. Others go there and help, for coins and thanks.
// The calls of officers are in shared/dungeons/GuildCalls.h.
namespace layer::SOSManager {

// Events
inline constexpr std::string_view callListCame = "msgGS2U_getHelpRequstRet";
inline constexpr std::string_view helpChanged = "msgGS2U_helpState";
inline constexpr std::string_view memberCalled = "msgGS2U_receiveNewHelpReq";

inline constexpr int64_t helpMapAis[] = {  // on such maps players can call for help
    MapAi::demonBoss,     MapAi::sharedDemonBoss, MapAi::ownPantheonIsland, MapAi::sharedPantheonIsland,
    MapAi::holyWarRelics, MapAi::worldBoss,       MapAi::darkFlameChief,    MapAi::dragonFireChief,
    MapAi::sanctuaryChief};
bool isHelpMap(int64_t mapId);

bool isOpen();
bool isAwayToHelp();  // the player is helping somebody

// The calls of members who still need help; nothing until the server has answered askForCalls().
LookupResult<List<msg::SOSData>> openCalls();
void forgetCalls();
void askForCalls(bool opensPanel = false, Callback<> back = {});
void goToHelp(const msg::SOSData& call);  // leads the player to whoever calls
void cancelHelp(int64_t type = 1);

void callForHelp(int64_t bossId, int64_t mapId = 0);  // 0: the map on which the player is
void giveThanks(int64_t itemUid);                     // opens this box of thanks from the bag

int64_t ownDamage();  // what the player has done to the boss as a helper
inline constexpr std::string_view ownDamageChanged = "msgGS2U_myHelpDamage";
int64_t fighterCount();  // how many players fight the boss
inline constexpr std::string_view fightersChanged = "damagePlayerList";

// Whether the player may enter that map to help.
bool mayHelpOn(int64_t mapId);
bool mayHelpOnOrSays(int64_t mapId);
// For the rewards and the curse of bosses: whether the player has reached the limit, so that fights give them
// nothing more. It doesn't hold for helpers.
bool isUsedUp(int64_t used, int64_t limit);
void tellRewardState(int64_t mapId);  // tells the host whether fights on that map still give them anything
void tellRewardsUsedUp(bool are);     // the same of the player's own map, for callers that know the answer

inline constexpr int64_t coinItem = 1033;
int64_t helpCoinsLeft();                   // how many help coins the player can still earn today
int64_t hallBonus();                       // what the guild's hall adds to each payment, in percent
int64_t coinsForHelp(int64_t functionId);  // for helping once on a map of that function
// What a box of thanks of that type (Type in the table GuildHelpAward) gives to a helper
// of that level; 0: the player's.
Gains thanksReward(int64_t type, int64_t level = 0);

// The screens.
struct Thanks {
  int64_t boxUid = 0;
  msg::GS2U_getHelpBoxContentRet content = {};
};
inline const Screen<Callback<>> SOSListPanel{.path = "ui/SOSPanel/SOSListPanel", .chain = 150, .later = true};
inline const Screen<Thanks> SOSThanksPanel{
    .path = "ui/SOSPanel/SOSThxPanel", .chain = 1850, .layer = 2, .later = true};
inline const Screen<msg::GS2U_getHelpBoxMsgRet> SOSThankedPanel{
    .path = "ui/SOSPanel/SOSGetThxPanel", .chain = 1851, .layer = 2, .later = true};
inline const Screen<msg::GS2U_helpSuccess> SOSSuccessPanel{
    .path = "ui/SOSPanel/SOSSuccessPanel", .chain = 152, .layer = 3, .later = true};
inline const Screen<> SOSFightPanel{.path = "ui/SOSPanel/SOSPlayerBattlePanel", .chain = 101, .later = true};
void openFighters();  // opens SOSFightPanel on a map where the guild can help

}  // namespace layer::SOSManager
