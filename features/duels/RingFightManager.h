#pragma once
#include "config/Chains.h"
#include "config/Table.h"
#include "features/duels/DuelManager.h"
#include "features/rooms/FightRoom.h"
#include "host/Callback.h"
#include "schema/RingFightManager.h"
#include "screens/Screen.h"

// The ring between servers: three gather in a room, and on some evenings fight three others.
namespace layer::RingFightManager {

inline constexpr std::string_view changed = "CrossServerChanged", closes = "CrossServerPanel_Close";

void openScreen(Callback<> back = {});  // once the server has told of the season and the room
extern const FightRoom room;
bool isScreenOpen();

// Nothing until the server has told it: whoever was called into a room comes there sooner.
LookupResult<msg::GS2U_GetCroFightRingRet> season();
int64_t secondsToOpening();                // 0 or less while the ring is open
DuelManager::Division office(int64_t id);  // without a row it has no name

void buyFights(int64_t count, Callback<> bought = {});  // further ones for today
void retrieveFights(int64_t count);                     // fights that were missed

// Tasks, as the server told them; one that it doesn't name has only begun.
const List<msg::RingAttainmentInfo>& tasks();
bool isDone(const msg::RingAttainmentInfo& task);
// What one asks for: an office, or so many fights of a kind. All others name a count alone.
enum TaskKind : int64_t { ofOffice = 4, ofFights };
List<ItemCellData> awardsOf(int64_t taskId);
void claim(int64_t taskId);
bool tasksAreRed();

inline const Screen<Callback<>> RingFightPanel{
    .path = "ui/CrossServerPanel/CrossServerPanel", .chain = Chains::duelScreens, .layer = 1};
inline const Screen<> RingFightRewardPanel{
    .path = "ui/CrossServerPanel/CrossserverRewardPanel", .chain = Chains::duelScreens + 1, .layer = 2};
inline const Screen<> RingFightTaskPanel{
    .path = "ui/CrossServerPanel/CrossServerTaskPanel", .chain = Chains::duelScreens + 2, .layer = 2};
inline const Screen<PastFights> RingFightHistoryPanel{
    .path = "ui/CrossServerPanel/CrossServerHistoryPanel", .chain = Chains::duelScreens + 3, .layer = 1};
// How many further fights: bought, or those that were missed.
enum class FurtherFights { bought, missed };
inline const Screen<FurtherFights> RingFightBuyPanel{
    .path = "ui/CrossServerPanel/CrossBuyPanel", .chain = Chains::duelScreens + 2, .layer = 2};

}  // namespace layer::RingFightManager
