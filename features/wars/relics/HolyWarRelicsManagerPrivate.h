#pragma once
#include <optional>
#include <string>

#include "config/Chains.h"
#include "features/wars/relics/HolyWarRelicsManager.h"
#include "host/Walking.h"
#include "schema/HolyWarRelicsManager.h"
#include "screens/Screen.h"
#include "shared/activities/OpenWindow.h"

// What the relics and their screens share.
namespace layer::HolyWarRelicsManager {

inline constexpr std::string_view changed = "HolyWarRelicsBattleUI_InitBossStatus";

const msg::RelicFloors& floors();
List<msg::RelicBoss> bossesOn(int64_t mapId);  // as the server told, else where the table has them
const msg::DamageRanks& ranks();               // of the boss that is fought here

LocalPlayer::Place placeOf(int64_t mapId, int64_t bossId);
std::string stateText(const msg::RelicBoss& boss);
std::string needsText(int64_t mapId);  // in green what is met, in red what isn't

// The fight for the altar: the one of that second of the day, else the next. After the last one it is
// tomorrow's.
std::optional<OpenWindow::Hours> altarHours(int64_t second);
int64_t secondsToAltarFight();  // seconds, once that fight is called; else 0
void walkToAltar();
std::string curseResetTimes();  // "9:00,21:00"

struct RelicsVisit {
  int64_t mapId = 0, bossId = 0;
};
inline const Screen<RelicsVisit> HolyWarRelicsPanel{
    .path = "ui/WorldServer/HolyWarRelicsPanel", .chain = Chains::bossHuntScreens + 1, .layer = 1};
inline const Screen<> HolyWarRelicsFightPanel{
    .path = "ui/WorldServer/HolyWarRelicsBattleUI", .chain = Chains::mainMenuScreens};
inline const Screen<> HolyWarRelicsLimitsPanel{
    .path = "ui/WorldServer/HolyWarRelicsBattlePanel", .chain = Chains::battleInfoScreens};

}  // namespace layer::HolyWarRelicsManager
