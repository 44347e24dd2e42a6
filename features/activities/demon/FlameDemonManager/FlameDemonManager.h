#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "host/Callback.h"
#include "schema/FlameDemonManager.h"
#include "screens/Screen.h"
#include "shared/gains/Gains.h"
#include "shared/player/ServerValue.h"
#include "shared/screens/gates.h"

// The trial of the flame demon: once a day all players fight it together. They and their guilds are ranked by
// the damage that they have done.
namespace layer::FlameDemonManager {

inline constexpr Gate gate{.functionId = 23, .switchId = 104};

// ---- when, and against what ----

inline constexpr std::string_view scheduled = "YanmoScheduled";  // event: the next trial's hours are known
const msg::GS2U_RequesYanMoInfoRet& info();
// Server times; 0: today's aren't known yet. The map opens at startsAt(), some time before the fight begins.
int64_t startsAt();
int64_t endsAt();
double fightBegins();

int64_t enterLevel();
void askSchedule();                       // asks for info() and the times
void openOnceTold(Callback<> back = {});  // asks for them, and opens the screen once they have come
void enterMap();

// ---- who has done how much ----

inline constexpr std::string_view ranked = "RefeshYanmoDamageRank";
inline constexpr ServerValue revivedToday{valueOfToday, 18};  // how often the player was revived in the trial
inline constexpr std::string_view revivalsChanged = "OnYanmoReviveChange";
struct Ranking {
  List<msg::DemonHunter> hunters = {};
  int64_t rank = 0, damage = 0;  // the player's own
  List<msg::DemonGuild> guilds = {};
  int64_t guildRank = 0, guildDamage = 0;
};
const Ranking& ranks();                      // for the screen outside the fight, as last asked for
void askForRanking();                        // renews ranks()
const List<msg::DemonPrize>& luckyPrizes();  // both lists have the latest first
const List<msg::DemonPrize>& killPrizes();

// The fight on the current map: the trial, or the fight that teaches it to a new player (FlameDemonGuide).
struct Fight {
  Ranking ranks, end;   // as it stands now; as it has ended
  Gains gains = {};     // what the player got at the end
  Gains ofGuild = {};   // what their guild got
  double leavesAt = 0;  // when the player is led out of the map; 0: the fight goes on
  struct {
    double begins = 0, ends = 0;
  } taught = {};  // hours of the fight that teaches the trial: no server tells them
};
Fight& fight();
void showEnd();
bool isHere();  // on the map of the trial, or of the fight that teaches it

// ---- what it gives ----

struct Reward {
  std::string whatFor;
  int64_t box = 0;                   // 1 to 3: the treasure box of that place; 0: none
  Gains items = {}, auctioned = {};  // for the player; for the auction of their guild
};
List<Reward> allRewards();  // at the current world level

// During the fight a player gets a reward at each stage of damage; their level decides about the stages.
// nextStage() tells the damage that the next one asks for; without a value they have reached the last one.
std::optional<int64_t> nextStage(int64_t level, int64_t damage);
LookupResult<YanMoStageAwardRow> stageOf(int64_t level, int64_t stage);

// ---- screens ----

// The demon's model, behind FlameDemonMainPanel.
inline const Screen<> FlameDemonModelPanel{
    .path = "ui/YanmoPanel/YanmoMainModelPanel", .chain = 110, .later = true};
inline const Screen<Callback<>> FlameDemonMainPanel{
    .path = "ui/YanmoPanel/YanmoMainPanel", .chain = 110, .layer = 1, .later = true};
inline const Screen<> FlameDemonRewardPanel{
    .path = "ui/YanmoPanel/YanmoRewardPanel", .chain = 111, .layer = 1, .later = true};
inline const Screen<> FlameDemonRankPanel{
    .path = "ui/YanmoPanel/YanmoRankPanel", .chain = 111, .layer = 1, .later = true};

inline const Screen<> FlameDemonLeadersPanel{.path = "ui/YanmoPanel/YanmoOmenRankPanel", .chain = 99};
inline const Screen<> FlameDemonBattlePanel{.path = "ui/YanmoPanel/YanmoBattlePanel", .chain = 99};
void openBesideFight();  // the two panels above
inline const Screen<> FlameDemonBattleEndPanel{
    .path = "ui/YanmoPanel/YanmoBattleEndPanel", .chain = 510, .layer = 2, .later = true};

inline const Screen<> FlameDemonGuildEndPanel{
    .path = "ui/YanmoPanel/YanmoGuildEndPanel", .chain = 510, .layer = 2, .later = true};

// What the player won by the last hit, or by luck. A second prize of a kind isn't shown while
// the first one is.
struct Prize {
  int64_t level = 0;  // of the demon
  Gains items = {};
};
inline const Screen<Prize> FlameDemonKillRewardPanel{
    .path = "ui/YanmoPanel/YanmoKillRewardPanel", .chain = 610, .layer = 3, .later = true};
inline const Screen<Prize> FlameDemonLuckyRewardPanel{
    .path = "ui/YanmoPanel/YanmoLuckyRewardPanel", .chain = 611, .layer = 3, .later = true};

}  // namespace layer::FlameDemonManager
