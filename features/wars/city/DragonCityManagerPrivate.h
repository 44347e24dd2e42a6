#pragma once
#include <array>
#include <map>
#include <string>

#include "config/Chains.h"
#include "features/wars/city/DragonCityManager.h"
#include "schema/DragonCityManager.h"
#include "schema/FunctionFore.h"
#include "shared/screens/RankPage.h"
#include "shared/screens/gates.h"

// What the sources of the war share: how it stands today, the battle where the player is, and the screens.
namespace layer::DragonCityManager {

// ---- the day's war ----

enum Stage : int64_t { noWar, declaring, declared, fought };

bool isOpen();
const FunctionForeRow& hours();  // the schedule: the hours of the battles, and their weekdays
const msg::GS2U_GetManorInfoRet& war();
inline constexpr std::string_view changed = "UpdateDCInfo";

int64_t heldCity();  // the city that the player's guild holds; 0: none
int64_t ownCity();   // the same, else the one that the guild attacks; 0: none
std::string nameOfCity(int64_t id);
std::string guildOrNobody(std::string_view name);  // a guild's name, ready to show; without one "Nobody"

void declareWar(int64_t city);
void takeDailyReward();
void askForRanking();             // while the world server's screen is open, the report of the war follows
RankPage::Definition fighters();  // the ranking that askForRanking() brought

bool battleGoesOn();  // like isFought(), but false once the battle is won early
bool rewardWaits();
bool bidsAreOpen();  // like bidsAreRed(), but also after the player has looked

// ---- a battle ----

struct GateOrPillar {
  int64_t life = 0;  // in percent
  bool isDown = false;
};
struct Battle {
  int64_t begins = 0, ends = 0;  // the server's seconds
  int64_t kills = 0, points = 0;
  std::array<int64_t, 2> inspired{};         // how often, by kind
  std::map<int64_t, std::string> holders{};  // the guilds that hold the pillars
  List<msg::GS2U_ManorScoreRankSample::Ranks> best{};
  std::map<int64_t, GateOrPillar> gates{}, pillars{};  // by monster
  int64_t marked = 0;                                  // the one that the guild is to attack; 0: none
  bool rides = false;                                  // the player rides on a chariot
};
const Battle& battle();
inline constexpr std::string_view battleChanged = "KingOfDragonCityBattleUI_ReferenceUIPanel";

struct King {
  std::string guild{}, server{}, player{};
};
const King& king();                                      // after the last battle that brought one
const msg::GS2U_ManorGetSettleAccountRet& lastResult();  // how the last battle ended

void askForBestFighters();
void inspire(int64_t kind);
void boardChariot();
void leaveChariot();

void announceResults();  // the main menu leads a player who wasn't there to the report

// ---- screens ----

inline const Screen<> DragonCityPanel{
    .path = "ui/KingOfDragonCity/KingOfDragonCityPanel", .chain = Chains::bossHuntScreens + 1, .layer = 1};
inline const Screen<msg::GS2U_GetManorWarResultRet> DragonCityWarReportPanel{
    .path = "ui/KingOfDragonCity/KingOfDCWarReportPanel",
    .chain = Chains::bossHuntScreens + 10,
    .layer = 2,
    .later = true};
inline const Screen<> DragonCityEarlyWinPanel{
    .path = "ui/KingOfDragonCity/KingOfDragonCityPromptPanel",
    .chain = Chains::behindMainMenu,
    .layer = 2,
    .later = true};
inline const Screen<> DragonCityTargetsPanel{
    .path = "ui/KingOfDragonCity/FireKingOfDragonCityPanel", .chain = Chains::behindMainMenu, .later = true};
inline const Screen<> DragonCityBattlePanel{
    .path = "ui/KingOfDragonCity/KingOfDragonCityBattleUI", .chain = 97};
inline const Screen<> DragonCityBattleRankingPanel{
    .path = "ui/KingOfDragonCity/KingOfDragonCityBattleRankPanel", .chain = 200, .layer = 1};
inline const Screen<> DragonCityPillarsPanel{
    .path = "ui/KingOfDragonCity/KingOfDragonCityBattleReport", .chain = 200, .layer = 1};
inline const Screen<> DragonCityInspirePanel{
    .path = "ui/KingOfDragonCity/KingOfDragonCityInspirePanel", .chain = 2000, .layer = 1, .later = true};
inline const Screen<> DragonCityBattleEndPanel{
    .path = "ui/KingOfDragonCity/KingOfDragonCityBattleEndPanel", .chain = 300, .layer = 2, .later = true};

}  // namespace layer::DragonCityManager
