#pragma once
#include <map>
#include <string>
#include <string_view>

#include "config/Table.h"
#include "core/List.h"
#include "host/Callback.h"
#include "schema/GuildDefenceManager.h"
#include "screens/Screen.h"
#include "shared/screens/gates.h"

// The guild's defence: its members hold three buildings against waves of monsters.
namespace layer::GuildDefenceManager {

inline constexpr Gate gate{.functionId = 186, .switchId = 64};
inline constexpr int64_t mapID = 2900002;

// ---- when ----

std::string openingHours();
bool isUnlocked();  // the player may take part, whenever the next one is
bool isRunning();
int64_t openingTime();  // when the next one begins, in the server's seconds; 0 until the server has told
double enteredAt();     // when the player last asked to enter one
bool hasEnded();        // it is over, and the player is still on its map
bool isRed();           // one is on, and the player isn't there

// ---- how it goes ----

inline constexpr std::string_view changed = "GuardGuildBattleUI_Refresh";
const msg::Defence& currentDefence();
inline bool isBossCalled() { return currentDefence().m_is_call_boss == 1; }
struct Waves {
  int64_t now = 0, total = 0;
};
Waves waves();
// The three buildings count as monsters: the id of each one in the scene, by its id in the table MonsterBase.
const std::map<int64_t, int64_t>& buildingsByMonster();

struct Ranks {
  int64_t rank = 0, damage = 0;  // the player's own
  List<msg::DefenceRanked> list{};
};
const Ranks& ranks();
const List<msg::DefenceRanked>& finalRanks();  // nothing before the end
const msg::GS2U_GuildGuardResult& result();

// Members can pay to make the buildings stronger, each kind (1 to 3) a number of times.
inline constexpr int64_t kinds = 3;
struct Reinforcement {
  int64_t done = 0, most = 0;
  int64_t currency = 0, price = 0;
};
Reinforcement reinforcement(int64_t kind);
int64_t reinforcementsLeft(int64_t kind);
int64_t totalReinforced();  // how strong all kinds together have become, in points
int64_t mostReinforced();   // the most that these points can reach

// The key of the text that tells why the player can't call the boss now; "": they can.
std::string_view whyNoBoss();

// ---- requests ----

void askForDefence();
void enterDefence();
void callDefenceBoss();
void reinforceBuildings(int64_t kind);  // may be called several times in a row

// ---- screens ----

inline const Screen<Callback<>> GuildDefencePanel{
    .path = "ui/GuardGuildPanel/GuardGuildPanel", .chain = 211, .layer = 1};
inline void openScreen(Callback<> back = {}) { GuildDefencePanel.Open(std::move(back)); }
inline const Screen<> GuildDefenceBattlePanel{.path = "ui/GuardGuildPanel/GuardGuildBattleUI", .chain = 97};
inline const Screen<> GuildDefenceBossPanel{
    .path = "ui/GuardGuildPanel/GuardGuildCallBossPanel", .chain = 80, .layer = 1};
inline const Screen<> GuildDefenceReinforcePanel{
    .path = "ui/GuardGuildPanel/GuardGuildReinforcePanel", .chain = 80, .layer = 1};
inline const Screen<> GuildDefenceCountdownPanel{
    .path = "ui/GuardGuildPanel/GuardGuildCountdownPanel", .chain = 320, .layer = 2};
inline const Screen<> GuildDefenceEndPanel{
    .path = "ui/GuardGuildPanel/GuardGuildSettlementRankPanel",
    .name = "YanmoBattleEndPanel",
    .chain = 300,
    .layer = 2,
    .later = true};
inline const Screen<> GuildDefenceResultPanel{
    .path = "ui/GuardGuildPanel/GuardGuildWinOrLosePanel", .chain = 300, .layer = 2, .later = true};

}  // namespace layer::GuildDefenceManager
