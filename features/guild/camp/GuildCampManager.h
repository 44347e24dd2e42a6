#pragma once
#include <optional>

#include "config/Chains.h"
#include "config/Table.h"
#include "schema/GuildCampManager.h"
#include "screens/Screen.h"
#include "shared/cells/ItemCellData.h"
#include "shared/screens/gates.h"

// The guild's camp: a feast, then a boss.
namespace layer::GuildCampManager {

inline constexpr Gate gate{.functionId = 271, .switchId = 215},  // of the feast
    bossGate{.functionId = 359, .switchId = 458};
inline constexpr int64_t mapID = 2108000;

bool isUnlocked();
bool bossIsUnlocked();
bool isRed();
void askForTimes();  // asks for the times of both
void enterCamp();    // as long as one of them goes on
bool isInCamp();
void arriveOn(int64_t map);  // any map was entered

// When. Nothing goes on before the server has told of it.
bool isRunning();  // the feast or the boss
bool feastIsOn();
bool feastJustBegan();  // it has only just begun
bool bossIsThere();
bool bossIsFought();  // the same, and nobody has won yet
int64_t feastStart();
int64_t feastLeft();     // seconds
int64_t bossTimeLeft();  // the same of the boss
int64_t untilBoss();     // seconds until it comes; 0 while it is there
struct Hours {
  int64_t start = 0, end = 0;
};
std::optional<Hours> openingTime();  // of each day, in its seconds
int64_t untilFeast();                // seconds until the next feast; 0 while one goes on

// What the player has of the feast. Whoever hears an update is told the changed field, if it was only one.
inline constexpr std::string_view newInfo = "GuildCampInfo", updated = "GuildCampInfo_Update";
const msg::GuildCampInfo& info();
int64_t lastGuildBonus();  // by how much the bonus of all grew last
inline int64_t treatPoints() { return info().m_treat_point; }
int64_t drinkCount(int64_t kind);  // 1 or 2: those of the player
int64_t allDrinks();
enum class Whose { player = 1, guild };
int64_t drinkBonus(int64_t kind, Whose whose);  // what a drink adds to the experience, in percent
void drink(int64_t kind);                       // if the player can pay

// Awards for the treats, which count from 1 by their stage.
struct Award {
  int64_t stage = 0, points = 0;
};
List<Award> treatRewards();
bool rewardTaken(int64_t number);
List<ItemCellData> rewardPreview();
int64_t mostBoundDiamonds();  // of a feast

// The fire, around which there is experience to gain.
bool fireIsRed();                // the player hasn't gone there yet
void joinFire(bool walksThere);  // tells the server whether the player is at the fire
void walkToFire();
void lightFire(int64_t level);
void speakOnce();

// The boss. Each weekday has its own, and its awards go by the world's level.
int64_t todaysBoss();
void showBirth(int64_t bossId);  // in a film
int64_t tierAt(int64_t level, const List<List<int64_t>>& tiers);
using Groups = List<List<int64_t>>;
// Those for the player's career, which stands at that place of each group.
Groups bossRewards(
    Groups DinnerBossAwardRow::* column = &DinnerBossAwardRow::AwardShow, int64_t careerAt = 0);
Groups bossLots(Groups DinnerBossAuctRow::* column = &DinnerBossAuctRow::AuctShow, int64_t careerAt = 0);

enum class Ranks { players = 1, guilds };
inline constexpr std::string_view ranksChanged = "GS_player_rank";
const msg::CampRanks& topRanks(Ranks whose);     // the first few, as the fight goes on
const msg::CampRanks& fullRanking(Ranks whose);  // all of them, once asked for
void askForRanking(Ranks whose = Ranks::players);
void forgetRanks();

// Screens
inline const Screen<> GuildCampMainPanel{
    .path = "ui/GuildStation/GuildStationPanel", .chain = 211, .layer = 1, .later = true};
// While the player is in the camp.
inline const Screen<> GuildCampInfoPanel{
    .path = "ui/GuildStation/BanquetRewardInfo", .chain = 95, .later = true};
inline const Screen<> BackToFirePanel{.path = "ui/GuildStation/ConfirmToFire", .chain = 102};
inline const Screen<> GuildFeastDrinkPanel{
    .path = "ui/GuildStation/BanquetDrinkPanel", .chain = 101, .later = true};
inline const Screen<> GuildFeastResultPanel{
    .path = "ui/GuildStation/BanquetResultPanel", .chain = 1800, .later = true};
void openDrinks();
void openResult();  // the feast is over

inline const Screen<> GuildBossEndPanel{
    .path = "ui/GuildStation/GuildBattleEndPanel", .chain = 2000, .layer = 1};
struct BossRanksVisit {
  Ranks whose = Ranks::players;
  Callback<> back = {};
};
inline const Screen<BossRanksVisit> GuildBossRankPanel{
    .path = "ui/GuildStation/GuildBossRank", .chain = 400, .later = true};
enum RewardPage : int64_t { awards = 1, auctioned };
struct BossRewardsVisit {
  int64_t page = awards;
  Callback<> back = {};
};
inline const Screen<BossRewardsVisit> GuildBossRewardPanel{
    .path = "ui/GuildStation/GuildBossRank_Preview", .chain = 400, .later = true};

}  // namespace layer::GuildCampManager
