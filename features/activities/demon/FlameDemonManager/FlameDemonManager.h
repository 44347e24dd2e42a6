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

// The trial of the flame demon: once a day all fight it together. Who has done how much damage is ranked, and
// so are their guilds.
namespace layer::FlameDemonManager {

inline constexpr Gate gate{.functionId = 23, .switchId = 104};

// ---- when, and against what ----

inline constexpr std::string_view scheduled = "YanmoScheduled";  // the server told of the next trial
const msg::GS2U_RequesYanMoInfoRet& info();
int64_t startsAt();  // of the preparation; 0 as long as nothing is known of today
int64_t endsAt();
double fightBegins();  // 0 as long as nothing is known of today
int64_t enterLevel();

void askStanding();
void openOnceTold(Callback<> back = {});  // once it is known
void enterMap();

// ---- who has done how much ----

inline constexpr std::string_view ranked = "RefeshYanmoDamageRank";
inline constexpr ServerValue revivedToday{valueOfToday, 18};  // how often
inline constexpr std::string_view revivalsChanged = "OnYanmoReviveChange";
struct Ranking {
  List<msg::DemonHunter> hunters = {};
  int64_t rank = 0, damage = 0;  // the player's own
  List<msg::DemonGuild> guilds = {};
  int64_t guildRank = 0, guildDamage = 0;
};
const Ranking& ranks();                      // outside the fight, as last asked for
void askForRanking();                        // for those
const List<msg::DemonPrize>& luckyPrizes();  // the latest first
const List<msg::DemonPrize>& killPrizes();

// The fight on the map of now. One that teaches a new player the trial runs without the server.
struct Fight {
  Ranking ranks, end;
  Gains gains = {};     // at its end
  Gains ofGuild = {};   // what that was given
  double leavesAt = 0;  // when the player is led out of it
  struct {
    double begins = 0, ends = 0;
  } taught = {};
};
Fight& fight();
void showEnd();
bool isHere();  // on either map

// ---- what it gives ----

struct Award {
  std::string whatFor;
  int64_t box = 0;                   // 1 to 3: that of this place
  Gains items = {}, auctioned = {};  // to the player; by the guild
};
List<Award> allRewards();  // of the world's level

// The stages that give an award during the fight, to a player of that level. The next one, if any, by its
// damage.
std::optional<int64_t> nextStage(int64_t level, int64_t damage);
LookupResult<YanMoStageAwardRow> stageOf(int64_t level, int64_t stage);

// ---- screens ----

// The demon, behind the screen of its trial.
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
void openBesideFight();  // both, beside the fight
inline const Screen<> FlameDemonBattleEndPanel{
    .path = "ui/YanmoPanel/YanmoBattleEndPanel", .chain = 510, .layer = 2, .later = true};

inline const Screen<> FlameDemonGuildEndPanel{
    .path = "ui/YanmoPanel/YanmoGuildEndPanel", .chain = 510, .layer = 2, .later = true};

// What a player won alone. While one of a kind shows, the next isn't shown.
struct Prize {
  int64_t level = 0;  // of the demon
  Gains items = {};
};
inline const Screen<Prize> FlameDemonKillRewardPanel{
    .path = "ui/YanmoPanel/YanmoKillRewardPanel", .chain = 610, .layer = 3, .later = true};
inline const Screen<Prize> FlameDemonLuckyRewardPanel{
    .path = "ui/YanmoPanel/YanmoLuckyRewardPanel", .chain = 611, .layer = 3, .later = true};

}  // namespace layer::FlameDemonManager
