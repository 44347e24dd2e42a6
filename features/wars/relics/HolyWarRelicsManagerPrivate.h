#pragma once
#include <optional>
#include <string>

#include "config/Chains.h"
#include "features/wars/relics/HolyWarRelicsManager.h"
#include "host/Walking.h"
#include "schema/HolyWarRelicsManager.h"
#include "screens/Screen.h"
#include "shared/activities/OpenWindow.h"

// What the manager of the relics and its screens share.
namespace layer::HolyWarRelicsManager {

inline constexpr std::string_view changed = "HolyWarRelicsBattleUI_InitBossStatus";

const msg::RelicFloors& floors();
List<msg::RelicBoss> bossesOn(int64_t mapId);  // as the server told them, else those of the table
const msg::DamageRanks& ranks();               // of the boss that is fought here

LocalPlayer::Place placeOf(int64_t mapId, int64_t bossId);
std::string stateText(const msg::RelicBoss& boss);
std::string needsText(int64_t mapId);  // in green what is met, in red what isn't

// The hours of the fight for the altar that goes on at this second of the day, else of the next one. If that
// is tomorrow, a day's seconds are added to them. No value: there are no such fights.
std::optional<OpenWindow::Hours> altarHours(int64_t second);
int64_t secondsToAltarFight();  // 0 during the fight, and while the next one is too far off to be announced
void walkToAltar();
std::string curseResetTimes();  // "09:00,21:00"

struct RelicsVisit {
  int64_t mapId = 0, bossId = 0;
};
inline const Screen<RelicsVisit> HolyWarRelicsPanel{
    .path = "ui/WorldServer/HolyWarRelicsPanel",
    .chain = Chains::bossHuntScreens + 1,
    .layer = 1,
    .later = true};
inline const Screen<> HolyWarRelicsFightPanel{
    .path = "ui/WorldServer/HolyWarRelicsBattleUI", .chain = Chains::mainMenuScreens};
inline const Screen<> HolyWarRelicsLimitsPanel{
    .path = "ui/WorldServer/HolyWarRelicsBattlePanel", .chain = Chains::battleInfoScreens};

}  // namespace layer::HolyWarRelicsManager
