/*
 * Collects hints about where the player can improve something, and shows a button on the main menu
 * while at least one is due. Features report a group by its number through CheckShowPushBtn, or
 * checkAll asks the groups one after another by timer. Either way the answers are stored by hint
 * id, the button is updated, and an event is sent if an answer changed. hints() then lists the due
 * rows, each with a press that leads to the right screen.
 */
#include "features/guides/StrengthenManager.h"

#include <algorithm>
#include <map>

#include "core/Call.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/handler.h"
#include "core/timer.h"
#include "features/astrolabes/AstrolabeManager.h"
#include "features/careers/UpCareerManager.h"
#include "features/collection/TujianManager.h"
#include "features/companions/MountManagerNew.h"
#include "features/companions/PetManager.h"
#include "features/companions/WingManager.h"
#include "features/couples/keepsakes/KeepSakeManager.h"
#include "features/deepholies/HolyManager.h"
#include "features/dungeons/FBProg.h"
#include "features/dungeons/story/CopyMapManager.h"
#include "features/equipment/EquipManager.h"
#include "features/equipment/RedPoint.h"
#include "features/equipment/RedPointTips.h"
#include "features/gods/DragonGodPanelManager.h"
#include "features/guides/GuideManager.h"
#include "features/looks/DressManager.h"
#include "features/menu/MainMenuEntry.h"
#include "features/player/GeniusSkillManager.h"
#include "features/player/PlayerInfo.h"
#include "features/shield/HolyShieldManager.h"
#include "features/souls/GatherSoulManager.h"
#include "features/souls/RuneManager.h"
#include "features/ways/UIJumpManager.h"
#include "host/Texts.h"
#include "schema/StrengthenManager.h"

namespace StrengthenManager {
namespace {

// The ids in `due` are those of the causes below and of the rows in FastStrongerData, so both must
// agree.
struct State {
  std::map<int64_t, bool> due;  // by hint
  // What the button was last told, kept so that it is refreshed only on a change.
  bool shows = false;
  // `next` counts from 1 and isn't reset by checkAll. `left` alone decides when a round ends.
  int64_t next = 1, left = 0;  // groups that are yet to be asked
};
AccountState<State> state;

const MainMenuEntry entry{
    {.name = "StrengthenBtn",
     .area = MainMenuEntry::push,
     .shows = IsShowing,
     .press = [] { OpenMainPanel(); },
     .textKey = "MainMenu_Stronger"}};

using Question = std::function<bool()>;
// Whether the feature is there is tested at each question, not when the table is built. A feature
// that is missing counts as not due.
Question asks(Call question) {  // of a feature that may not be there
  return [=] { return question.there() && question().truth(); };
}
// Holds the growth by reference, so it must live as long as the table. Its records are read at
// each question. One record with a red dot for either step is enough.
Question grows(const Growth& growth, GrowthStep step, GrowthStep orElse) {
  return [=, &growth] {
    return std::ranges::any_of(growth.all(), [&](const GrowthRecord& record) {
      return growth.redPoint(step, record) || growth.redPoint(orElse, record);
    });
  };
}
Question grows(const Growth& growth, GrowthStep step) { return grows(growth, step, step); }
// Like the question above, this refers to the growth itself and not to a copy.
Question spiritRises(const Growth& growth) {
  return [&] { return growth.spirit.next().can(); };
}
// Types run from 1 up to and including pillTypes, and the first pill that can be taken ends the
// search.
Question eatsPills(const Growth& growth) {
  return [&] {
    for (int64_t type = 1; type <= Spirit::pillTypes; ++type)
      if (growth.spirit.nextPill(type).can()) return true;
    return false;
  };
}
Question holyRed(int64_t kind) {
  return [=] { return HolyManager::CheckRedPoint(kind); };
}
// True if any one of the listed dots is red for this type, so a hint can cover several steps at
// once.
Question dragonRed(GodTypeEnum type, List<DragonGodFuncRedEnum> dots) {
  return [=] {
    return std::ranges::any_of(
        dots, [&](auto dot) { return DragonGodPanelManager::BHadRedOfTypeEnum(type, dot); });
  };
}
// 0 means none. The hint asks only whether there is one, while its press needs the id to open the
// right god.
int64_t godWithNewWeapon() {
  return DragonGodPanelManager::BHadRedCfgIdOfTypeEnum(MAIN_HERO, DragonGodFuncRedEnum::NewWeapon);
}

// The two functions differ in what happens while they are closed: without `needs` the hint is
// cleared, without `knownWith` its old answer stays.
struct Cause {
  int64_t id;
  Question isDue = {};    // without one the caller tells
  int64_t needs = 0;      // without that function it isn't
  int64_t knownWith = 0;  // without that one it stays as it was
};
// A function id of 0 means that no function has to be open. isOpen adds a condition that no
// function id expresses, such as a level above 100.
struct Group {
  int64_t number, functionId;  // asked while that is open
  List<Cause> causes;
  Question isOpen = {};
};

using enum GrowthStep;
using enum DragonGodFuncRedEnum;
using MountManagerNew::mounts, WingManager::wings, PetManager::pets;
// clang-format off
const Group all[] = {
    {1, 202, {{1, GeniusSkillManager::CheckSkillBranchRedPoint},
              {2, GeniusSkillManager::CheckGeniusRedPoint, 203}}},
    {2, 82, {{3, grows(mounts, level, breaks)}, {4, grows(mounts, star)}, {5, grows(mounts, awaken)},
             {6, grows(mounts, soul)}, {7, spiritRises(mounts), 163}, {52, eatsPills(mounts), 163}}},
    {3, 103, {{8, grows(wings, level, breaks)}, {9, grows(wings, star)}, {10, grows(wings, awaken)},
              {11, grows(wings, soul)}, {12, spiritRises(wings), 162},
              {13, [] { return WingManager::nextFly().can(); }, 121}, {54, eatsPills(wings), 162}}},
    {4, 48, {{14, grows(pets, level, breaks)}, {15, grows(pets, star)}, {16, grows(pets, awaken)},
             {17, grows(pets, soul)}, {18, spiritRises(pets), 161}, {53, eatsPills(pets), 161}}},
    {5, 192, {{19, GatherSoulManager::CheckMainMenuRedPoint}}},
    {6, 137, {{20, RuneManager::CheckMainMenuRedPoint}}},
    {7, 157, {{21, holyRed(1)}, {22, holyRed(2)}, {23, holyRed(3)}, {24, holyRed(4)}, {55, holyRed(5)}}},
    {8, 172, {{25, TujianManager::AnyCanUpStar}, {26, TujianManager::AnyCanActiveJiban},
              {27, TujianManager::AnyCanUpQuality}, {50, TujianManager::AnyCanTujianActive},
              {46, AstrolabeManager::ShowMainMenuRedPoint, 149},
              {60, asks("EquipCollectionManager.ShowEquipCollectRedPoint")},
              {61, asks("EquipCollectionManager.ShowRenewRedPoint")}}},
    {9, 177, {{28, asks("TitleManager.IsUp")}}},
    {10, 31, {{29, asks("DailyTaskManager.HaveRewardCanGetReceive")}, {37, asks("DailyTaskManager.CheckBottomRed")}}},
    {11, 0, {{30, [] { return !CopyMapManager::CanGetRewardStarBoxFbIdList().empty(); }},
             {31, [] { return !CopyMapManager::CanGetRewardChapterBoxFbIdList().empty(); }}},
     [] { return PlayerInfo::me().level > 100; }},
    {12, 156, {{32}}},
    {13, 197, {{33, asks("AccomplishmentManager.CheckRedPoint")}}},
    {14, 194, {{34}}},
    {15, 233, {{35, asks("LoginRewardManager.GetRedPoint")}}},
    {16, 171, {{36, asks("GuildManager.GuildJiSiBoxRedPoint")}}, PlayerInfo::haveGuild},
    {17, 127, {{38, RedPointTips::CheckEquipAllQiangHua},
               {40, RedPointTips::CheckEquipAllAddLevel, 0, 140},
               {39, RedPointTips::CheckEquipAllGem, 0, 142}}},
    {18, 144, {{41, dragonRed(MAIN_HERO, {RANKUP})}, {42, dragonRed(DRAGON_EQUIP, {DRAGON_E}), 0, 148},
               {59, [] { return godWithNewWeapon() != 0; }, 0, 505},
               {43, dragonRed(LUE_HERO, {AWAKE, RANKUP, STARUP}), 0, 146},
               {44, dragonRed(MIDIAN_HERO, {AWAKE, MD_AWAKEN, MD_FENJIE}), 0, 155}}},
    {19, 176, {{45, [] { return !EquipManager::toSmelt().empty(); }}}},
    {20, 0, {{47, [] { return UpCareerManager::redShouldShow() && UpCareerManager::GetIsArrivedUpCareerBtnShow(); }}}},
    {21, 207, {{48, DressManager::IsRedPoint}}},
    {22, 119, {{49, RedPoint::KeepSakePoint}}},
    {23, 0, {{51, asks("SevenDayRewardManager.GetRedPoint_CanGet")}}, asks("SevenDayRewardManager.FuncIsOpen")},
    {24, 0, {{56, HolyShieldManager::CanLevelUp}, {57, HolyShieldManager::CanGradeUp, 309},
             {58, HolyShieldManager::SkillCanLevelUp, 310}}, HolyShieldManager::FuncIsOpen},
};
// clang-format on

bool isOpen(int64_t functionId) { return !functionId || !GuideManager::IsLock(functionId); }

// The list is asked for again at the press, so it can be empty by then, and nothing opens.
void openChapter(const List<int64_t>& chapters) {
  if (!chapters.empty()) FBProg::MainLine_(chapters[0]);
}
// `page` names a call whose result is the kind of page. That kind is used twice: to find the first
// red entry, and to open the panel on it.
void openCards(const char* page) {  // of the equipment that is collected
  const Value kind = callFeature(page);
  callFeature(
      "TujianManager.OpenHelpBattlePanel",
      {3, none, callFeature("EquipCollectionManager.GetFirstRedPointOrder", {kind}), kind});
}
// Without a tab that has a red dot, the press does nothing.
void openKeepsakes() {
  int64_t tab = KeepSakeManager::ResultRedPointByIndex();
  if (tab > 0) callFeature("KeepSakeManager.OpenMainPanel", {1, tab, none});
}
// The selection is set before the panel opens, so that the panel can start with it.
void openDailyTasks() {
  callFeature(
      "DailyTaskManager.nowSelectLeftKey", {callFeature("DailyTaskManager.HaveRewardCanGetReceive_Index")});
  callFeature("DailyTaskMainManager.OpenPanel", {none, 1});
}

// The listed hints need something worked out at the press, such as a chapter or a tab. The others
// follow the jump in their row. A new hint needs a case here only if a fixed jump isn't enough.
void go(const FastStrongerRow& row) {
  switch (row.ID) {
    case 29: return openDailyTasks();
    case 30: return openChapter(CopyMapManager::CanGetRewardStarBoxFbIdList());
    case 31: return openChapter(CopyMapManager::CanGetRewardChapterBoxFbIdList());
    case 49: return openKeepsakes();
    case 59:
      callFeature(
          "DragonGodPanelManager.OpenDragonGodHeroPanel",
          {int64_t(MAIN_HERO), none, godWithNewWeapon(), none});
      return;
    case 60: return openCards("EquipCollectionManager.AttrPanel");
    case 61: return openCards("EquipCollectionManager.Renew");
    default: return UIJumpManager::Jump(row.Jump);
  }
}

// The list in MODULE at the end names it, so it has to exist.
void Reg() {}  // it hears of everything from the features

// The new value is stored before the refresh, because the entry reads it back through IsShowing.
void StrengthenPropellingMovement(bool shows) {
  if (std::exchange(state->shows, shows) != shows) entry.refresh();
}

// Handles one group per timer call, so that the many questions don't all run at once.
void checkNext() {
  // The causes of these groups have no question. Asking them here would replace what the caller
  // told with the parameter's default.
  constexpr int64_t toldByCaller[] = {12, 14};
  if (state->left <= 0) return;
  // Wraps around from the last number to the first: if next equals groups, the remainder is 0 and
  // next becomes 1.
  const int64_t group = std::exchange(state->next, state->next % groups + 1);
  // The next turn is set up before the check, because the check can send an event. If a listener
  // then calls checkAll, that cancels this turn and starts its own, and only one chain of timers
  // goes on.
  if (--state->left) timer::Delay(0, checkNext, "StrengthenHints");
  if (!contains(toldByCaller, group)) CheckShowPushBtn(group);
}

}  // namespace

// `shows` counts only for causes without a question. If the group is unknown or closed, its stored
// answers stay as they are, but the button is still brought up to date.
void CheckShowPushBtn(int64_t number, bool shows) {
  auto group = std::ranges::find(all, number, &Group::number);
  bool changes = false;
  if (group != std::end(all) && isOpen(group->functionId) && (!group->isOpen || group->isOpen()))
    for (const Cause& cause : group->causes) {
      if (!isOpen(cause.knownWith)) continue;
      // A closed `needs` gives false without asking the feature at all.
      const bool due = isOpen(cause.needs) && (cause.isDue ? cause.isDue() : shows);
      // The exchange runs for every cause that gets here, even after a change was found, since |=
      // doesn't skip its right side. A hint that was never stored starts as false, so a first
      // false is no change.
      changes |= std::exchange(state->due[cause.id], due) != due;
    }
  // Comes before the event, so listeners already find the button's new state. The event also goes
  // out when the button stays, for example when a second hint becomes due.
  StrengthenPropellingMovement(NeedShowBtn());
  if (changes) iochandler::onmsg(changed);
}
void checkAll() {  // however often it is asked for, each group gets its turn
  // Starts a full count again but goes on from the present group. If it is called again when group
  // 5 is next, the round runs from 5 to the last and then from 1 to 4. Starting at 1 each time
  // could keep the later groups waiting under frequent calls.
  state->left = groups;
  // Drops the pending turn, so that two chains don't count down the same number.
  timer::CancelDelay("StrengthenHints");
  timer::Delay(0, checkNext, "StrengthenHints");
}

// Gives the stored state, while NeedShowBtn works it out anew from the hints.
bool IsShowing() { return state->shows; }
bool NeedShowBtn() {
  // Goes by the table's rows, so a due cause without a row can't show a button that would open an
  // empty list.
  return std::ranges::any_of(FastStrongerData.rows(), [](const auto& row) { return state->due[row.ID]; });
}

// The hints keep the order of the table. Each press holds its own copy of the row, as it can come
// long after this call.
List<Hint> hints() {
  List<Hint> hints;
  for (const auto& row : FastStrongerData.rows())
    if (state->due[row.ID])
      hints.push_back({row.ID, ScriptCallHost::GetStringByName(row.String), [row] { go(row); }});
  return hints;
}

}  // namespace StrengthenManager

MODULE(
    "manager/StrengthenManager", StrengthenManager, Reg, CheckShowPushBtn, NeedShowBtn, IsShowing,
    OpenMainPanel)
