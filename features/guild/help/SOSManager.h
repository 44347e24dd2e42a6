#pragma once
#include <string_view>

#include "config/MapAi.h"
#include "config/Table.h"
#include "schema/SOSManager.h"
#include "screens/Screen.h"
#include "shared/gains/Gains.h"

// Calls for help to the guild: a member who fights a boss is joined by others, who are paid and thanked.
namespace layer::SOSManager {

// Events
inline constexpr std::string_view callsCame = "msgGS2U_getHelpRequstRet";
inline constexpr std::string_view helpChanged = "msgGS2U_helpState";
inline constexpr std::string_view callCame = "msgGS2U_receiveNewHelpReq";

inline constexpr int64_t helpMapAis[] = {  // the maps that allow them
    MapAi::demonBoss,     MapAi::sharedDemonBoss, MapAi::ownPantheonIsland, MapAi::sharedPantheonIsland,
    MapAi::holyWarRelics, MapAi::worldBoss,       MapAi::darkFlameChief,    MapAi::dragonFireChief,
    MapAi::sanctuaryChief};
bool isHelpMap(int64_t mapId);

bool isOpen();
bool isAwayToHelp();  // the player is helping

// The calls that are open; nothing until they were asked for.
LookupResult<List<msg::SOSData>> toldCalls();
void forgetCalls();
void askForCalls(bool opensPanel = false, Callback<> back = {});
void goToHelp(const msg::SOSData& call);  // the player is taken there
void cancelHelp(int64_t type = 1);

void callForHelp(int64_t bossId, int64_t mapId = 0);  // 0: the map of now
void giveThanks(int64_t itemUid);                     // with a box from the bag

int64_t ownDamage();  // to the boss, as a helper
inline constexpr std::string_view ownDamageChanged = "msgGS2U_myHelpDamage";
int64_t fighterCount();  // how many strike the boss
inline constexpr std::string_view fightersChanged = "damagePlayerList";

// Whether the player may enter that map to help; a notice tells why not.
bool mayHelpOn(int64_t mapId, bool notice);
// Whether the player has used up the boss's rewards, or can bear no more of its curse. Helpers may go on.
bool isUsedUp(int64_t used, int64_t limit);
void tellRewardState(int64_t mapId);  // to the host: whether its fight still gives the player anything

inline constexpr int64_t coinItem = 1033;
int64_t helpCoinsLeft();                              // that can still be earned today
int64_t hallBonus();                                  // what the guild's hall adds to them, in percent
int64_t coinsForHelp(int64_t functionId);             // the coins for help on maps of that function
Gains thanksReward(int64_t type, int64_t level = 0);  // 0: the player's own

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
void openFighters();  // on each map anew

}  // namespace layer::SOSManager
