#pragma once
#include "config/Chains.h"
#include "config/Table.h"
#include "features/duels/DuelManager.h"
#include "features/rooms/FightRoom.h"
#include "host/Callback.h"
#include "schema/RingFightManager.h"
#include "screens/Screen.h"

// The ring: players of several servers fight there on some evenings, three against three. The three gather in
// a room, and its master lets the server look for rivals.
namespace layer::RingFightManager {

inline constexpr std::string_view changed = "CrossServerChanged", closes = "CrossServerPanel_Close";

void openScreen(Callback<> back = {});  // asks the server for the season and a room, and then opens
extern const FightRoom room;
bool isScreenOpen();

// The player's season. Nothing: the server hasn't told it today, such as
// for a player who was invited into a room.
LookupResult<msg::GS2U_GetCroFightRingRet> season();
int64_t secondsToOpening();                  // 0 or less while the ring is open
DuelManager::Division division(int64_t id);  // without a name: there is none with this id

void buyFights(int64_t count, Callback<> bought = {});  // further ones for today
void retrieveFights(int64_t count);                     // pays for fights missed on earlier days

// How far the player is with the tasks. One that the server leaves out hasn't been begun.
const List<msg::RingAttainmentInfo>& tasks();
bool isDone(const msg::RingAttainmentInfo& task);
// The first number of a task's CondPara, where it matters: ofOffice asks
// for a division, (4, value, division), ofFights for a number of fights of
// some kind, (5, kind, number). All other tasks are (kind, number).
enum TaskKind : int64_t { ofOffice = 4, ofFights };
List<ItemCellData> rewardsOf(int64_t taskId);
void claim(int64_t taskId);
bool tasksAreRed();

inline const Screen<Callback<>> RingFightPanel{
    .path = "ui/CrossServerPanel/CrossServerPanel", .chain = Chains::duelScreens, .layer = 1};
inline const Screen<> RingFightRewardPanel{
    .path = "ui/CrossServerPanel/CrossserverRewardPanel",
    .chain = Chains::duelScreens + 1,
    .layer = 2,
    .later = true};
inline const Screen<> RingFightTaskPanel{
    .path = "ui/CrossServerPanel/CrossServerTaskPanel", .chain = Chains::duelScreens + 2, .layer = 2};
inline const Screen<PastFights> RingFightHistoryPanel{
    .path = "ui/CrossServerPanel/CrossServerHistoryPanel",
    .chain = Chains::duelScreens + 3,
    .layer = 1,
    .later = true};
// What RingFightBuyPanel offers: new fights for today, or those that were missed on earlier days.
enum class FurtherFights { bought, missed };
inline const Screen<FurtherFights> RingFightBuyPanel{
    .path = "ui/CrossServerPanel/CrossBuyPanel", .chain = Chains::duelScreens + 2, .layer = 2};

}  // namespace layer::RingFightManager
