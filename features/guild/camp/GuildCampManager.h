#pragma once
#include <optional>

#include "config/Chains.h"
#include "config/Table.h"
#include "schema/GuildCampManager.h"
#include "screens/Screen.h"
#include "shared/cells/ItemCellData.h"
#include "shared/screens/gates.h"

// The guild's camp: each evening there is a feast around a fire, then a boss comes.
namespace layer::GuildCampManager {

inline constexpr Gate gate{.functionId = 271, .switchId = 215},  // of the feast
    bossGate{.functionId = 359, .switchId = 458};
inline constexpr int64_t mapID = 2108000;  // the camp

bool isUnlocked();
bool bossIsUnlocked();
bool isRed();
void askForTimes();  // asks the server when the feast and the boss are
void enterCamp();    // during the feast or the fight; at other times GuildBonfire::enterMap() leads there
bool isInCamp();
void arriveOn(int64_t map);  // the player has come to a map, which may be the camp

// When. Until the server has told today's times, neither the feast nor the boss is on.
bool isRunning();  // the feast or the boss
bool feastIsOn();
bool feastJustBegan();  // the feast is on, but the fire gives no experience yet
bool bossIsThere();
bool bossIsFought();     // it is there, and the fight isn't over
int64_t feastStart();    // the server's seconds
int64_t feastLeft();     // seconds until it ends; 0 while there is none
int64_t bossTimeLeft();  // seconds until the boss leaves
int64_t untilBoss();     // seconds until it comes; 0 while it is there
struct Hours {
  int64_t start = 0, end = 0;
};
std::optional<Hours> openingTime();  // when the feast begins and ends each day, in seconds of the day
int64_t untilFeast();                // seconds until the next feast; 0 while one goes on

// How the player does at the feast. `updated` tells the number of the field that has changed, and its value.
inline constexpr std::string_view newInfo = "GuildCampInfo", updated = "GuildCampInfo_Update";
const msg::GuildCampInfo& info();
int64_t guildBonusGrowth();  // by how much the bonus for all members grew when it last changed, in percent
inline int64_t treatPoints() { return info().m_treat_point; }
int64_t drinkCount(int64_t kind);  // how many drinks of the kind 1 or 2 the player has had
int64_t allDrinks();
enum class Whose { player = 1, guild };
// How much more experience a drink brings to whoever has it, or to all members, in percent.
int64_t drinkBonus(int64_t kind, Whose whose);
void drink(int64_t kind);  // the player pays for it

// Rewards for treat points, in stages.
struct TreatReward {
  int64_t stage = 0, points = 0;
};
List<TreatReward> treatRewards();
bool rewardTaken(int64_t number);  // its place in treatRewards(), from 1
List<ItemCellData> rewardPreview();
int64_t mostBoundDiamonds();  // that the envelopes of one feast give to a player

// The fire: players gain experience as long as they are near it.
bool fireIsRed();                // the player has come to the camp, but hasn't gone to the fire yet
void joinFire(bool walksThere);  // counts the player among those there; `walksThere`: also leads them there
void walkToFire();
void lightFire(int64_t level);  // how large it burns: the stage that the treat points have reached
void speakOnce();               // a voice calls the player to the fire, once after each start of the game

// The boss. Each weekday has its own, and its rewards go by the world's level.
int64_t todaysBoss();
void showBirth(int64_t bossId);  // shows the film in which it appears
// The tier that a level belongs to, by entries of (from, to, tier); `to` 0: no end.
int64_t tierAt(int64_t level, const List<List<int64_t>>& tiers);
using Groups = List<List<int64_t>>;
// What today's boss gives to the player's career, and what the guild auctions after it. `column` is a column
// of the table, and `careerAt` the place in each of its entries that names the career.
Groups bossRewards(
    Groups DinnerBossAwardRow::* column = &DinnerBossAwardRow::AwardShow, int64_t careerAt = 0);
Groups bossLots(Groups DinnerBossAuctRow::* column = &DinnerBossAuctRow::AuctShow, int64_t careerAt = 0);

enum class Ranks { players = 1, guilds };
inline constexpr std::string_view ranksChanged = "GS_player_rank";
const msg::CampRanks& topRanks(Ranks whose);     // the first few, as the fight goes on
const msg::CampRanks& fullRanking(Ranks whose);  // all of them; empty before askForRanking()
void askForRanking(Ranks whose = Ranks::players);
void forgetRanks();

// Screens
inline const Screen<> GuildCampMainPanel{
    .path = "ui/GuildStation/GuildStationPanel", .chain = 211, .layer = 1, .later = true};
// Stands over the map while the player is in the camp.
inline const Screen<> GuildCampInfoPanel{
    .path = "ui/GuildStation/BanquetRewardInfo", .chain = 95, .later = true};
inline const Screen<> BackToFirePanel{.path = "ui/GuildStation/ConfirmToFire", .chain = 102};
inline const Screen<> GuildFeastDrinkPanel{
    .path = "ui/GuildStation/BanquetDrinkPanel", .chain = 101, .later = true};
inline const Screen<> GuildFeastResultPanel{
    .path = "ui/GuildStation/BanquetResultPanel", .chain = 1800, .later = true};
void openDrinks();
void openResult();  // what the feast brought, once it is over

inline const Screen<> GuildBossEndPanel{
    .path = "ui/GuildStation/GuildBattleEndPanel", .chain = 2000, .layer = 1};
struct BossRanksVisit {
  Ranks whose = Ranks::players;
  Callback<> back = {};
};
inline const Screen<BossRanksVisit> GuildBossRankPanel{
    .path = "ui/GuildStation/GuildBossRank", .chain = 400, .later = true};
enum RewardPage : int64_t { rewards = 1, auctioned };
struct BossRewardsVisit {
  int64_t page = rewards;
  Callback<> back = {};
};
inline const Screen<BossRewardsVisit> GuildBossRewardPanel{
    .path = "ui/GuildStation/GuildBossRank_Preview", .chain = 400, .later = true};

}  // namespace layer::GuildCampManager
