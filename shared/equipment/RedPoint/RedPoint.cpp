#include "shared/equipment/RedPoint/RedPoint.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/handler.h"
#include "core/message.h"
#include "schema/RedPoint.h"
#include "shared/equipment/EquipBagBaseScript/EquipBagBaseScript.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/guides/GuideManager.h"
#include "shared/menu/MainMenuTipManager.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerEvents.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"

namespace layer {

using GuideManager::IsLock;

namespace RedPoint {
namespace {

struct State {
  std::set<int64_t> waiting;
  List<int64_t> careers;  // that are activated
  bool lookedAtCamp = false;
  bool isFirstMenu = true;
};
AccountState<State> state;

ModuleState<std::vector<Subscription>> changes;
void OnLoad() {
  for (auto event : {EquipBagBaseScript::changed, MainMenuTipManager::skillsChanged})
    changes->push_back(iochandler::subscribe(event, [] { iochandler::emit(PlayerInfo::recordChanged); }));
}

void GS2U_genRedDotPush_netcallback(const msg::GS2U_genRedDotPush& news) {
  if (!contains(std::array{courtship, proceeds, duel, worldServer}, news.m_type))
    return;  // others hear theirs
  state->waiting.insert(news.m_type);
  iochandler::emit(waitingChanged);
}
const Handlers handlers{GS2U_genRedDotPush_netcallback};

void SetActiveCareers(const msg::GS2U_CareerInfoList& all) {
  state->careers.clear();
  for (const auto& career : all.m_careerInfoList) state->careers.push_back(career.m_career);
}

}  // namespace

bool waits(Waiting what) { return state->waiting.contains(what); }
void looked(Waiting what) { state->waiting.erase(what); }
const List<int64_t>& activeCareers() { return state->careers; }

bool KeepSakePoint() {
  constexpr int64_t keepsakes = 119;
  return !IsLock(keepsakes) && callFeature("KeepSakeManager.mainMenuPanelRedPoint").truth();
}

// The camp, and what the menu sums up

bool PlayerCampRedPoint() {
  constexpr int64_t camps = 127;
  if (IsLock(camps)) return false;
  if (!PlayerInfo::record().artifactCamp) return true;
  auto step = FactionLvData.Get(PlayerInfo::record().artifactCampLevel);
  return step && !state->lookedAtCamp && PlayerInfo::getLevel() >= step->NeedLevel &&
         std::ranges::all_of(allCosts(step->NeedItem), &Cost::enough);
}
void OpenCampUp() { state->lookedAtCamp = true; }

bool LineHeightRedPointShowOrNot() { return PlayerCampRedPoint() || NewSoulLink(); }

bool IsFirstEnterMainMenuPanel() { return state->isFirstMenu; }
void SetFirstEnterMainMenuPanelFlag(bool isFirst) { state->isFirstMenu = isFirst; }

namespace {
bool HomeRedPoint() { return false; }
bool MoneyTreeRedPoint() { return false; }
}  // namespace

}  // namespace RedPoint

MODULE(
    "manager/RedPoint", RedPoint, OnLoad, SetActiveCareers, TreasureCanActive, TreasureCanLvUp,
    TreasureCanAmbitUp, TreasureCanStarUp, TreasureActiveRedpoint, TreasureCanLvUpRedpoint, TreasureSoul,
    TreasureNew, TreasurePoint, TreasureLvUpEnter, TreasureAmbitEnter, WingCanActive, WingCanLvUp,
    WingCanStarUp, WingCanAmbitLvUpSingle, WingsActiveRedpoint, WingsCanLvUpRedpoint, WingCanAmbitLvUp,
    WingsPoint, WingLvUpEnter, WingAmbitLvUpEnter, KeepSakePoint, CareerActiveCostEnough, CareerActive,
    FashionActive, FashionAddQuality, ChangeCareerRedpointShowOrNot, EquipUpgredRedPointShowOrNot,
    BetterEquip, NewSoulLink, PlayerCampRedPoint, OpenCampUp, LineHeightRedPointShowOrNot, HomeRedPoint,
    MoneyTreeRedPoint, WingCanFly, WingSummonFree, WingProgressRewardType, WingProgressReward,
    IsFirstEnterMainMenuPanel, SetFirstEnterMainMenuPanelFlag)

}  // namespace layer
