/*
 * Decides which red points show for talismans, wings, careers, fashions, the camp and equipment
 * fragments. The answers are worked out on each call from the managers of those features; state
 * keeps only what they can't tell: the server's notices, the activated careers and what the player
 * has already looked at. Checks for a single id are the base, others ask them for all listed ids,
 * and functions such as WingsPoint join those for a whole menu. SetActiveCareers has to run before
 * the career and fashion checks mean anything: with an empty list no career counts as activated,
 * and no fashion can be made.
 */
#include "features/equipment/RedPoint.h"

#include "config/indices.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/handler.h"
#include "core/message.h"
#include "features/bag/ItemBagBaseClass.h"
#include "features/equipment/EquipBagBaseScript.h"
#include "features/equipment/FashionBagBaseScript.h"
#include "features/growth/Growth/Cost.h"
#include "features/growth/Growth/Growth.h"
#include "features/guides/GuideManager.h"
#include "features/menu/MainMenuTipManager.h"
#include "features/player/PlayerInfo.h"
#include "features/talismans/TreasureManager.h"
#include "schema/GetIconSprite.h"
#include "schema/Host.h"
#include "schema/RedPoint.h"

using GuideManager::IsLock;

namespace RedPoint {
namespace {

struct State {
  // Kinds of notice that the server has pushed and the player hasn't looked at yet. As a set it
  // holds a repeated push once, so one look clears it.
  std::set<int64_t> waiting;
  std::set<int64_t> talismanLevels, talismanRealms, wingLevels, wingRealms;  // those the player has looked at
  List<int64_t> careers;                                                     // that are activated
  bool lookedAtCamp = false;
  bool isFirstMenu = true;
};
AccountState<State> state;

ModuleState<std::vector<Subscription>> changes;
// Passes changes of equipment and skills on as recordChanged, so that whoever listens to that one
// event hears of them too.
void OnLoad() {
  for (auto event : {EquipBagBaseScript::changed, MainMenuTipManager::skillsChanged})
    changes->push_back(iochandler::subscribe(event, [] { iochandler::onmsg(PlayerInfo::recordChanged); }));
}

void GS2U_genRedDotPush_netcallback(const msg::GS2U_genRedDotPush& news) {
  if (!contains(std::array{courtship, proceeds, duel, worldServer}, news.m_type))
    return;  // others hear theirs
  // Stored before the event goes out, so that a listener that calls waits at once already gets the
  // new answer.
  state->waiting.insert(news.m_type);
  iochandler::onmsg(waitingChanged);
}
const Handlers handlers{GS2U_genRedDotPush_netcallback};

void SetActiveCareers(const msg::GS2U_CareerInfoList& all) {
  // The message has the whole list, so the old one goes first; otherwise each further message
  // would add the same careers again.
  state->careers.clear();
  for (const auto& career : all.m_careerInfoList) state->careers.push_back(career.m_career);
}

bool anyTalisman(bool (*can)(int64_t id)) {
  return std::ranges::any_of(TreasureManager::GetAllTreasureCfgid(), can);
}
// Activating is for talismans the player lacks, the other steps for those they own. An owned one
// therefore fails for activate, and one not owned fails for level, star and ambit, whatever the
// player could pay.
bool canRaise(TreasureManager::Step step, int64_t id) {
  const bool isOwned = bool(TreasureManager::GetTreasureByCfgid(id));
  return isOwned == (step != TreasureManager::Step::activate) && TreasureManager::next(step, id).can();
}

const Growth& wings() { return growthOf(ArrivedPanelEnum::Wing); }
bool anyWing(bool (*can)(int64_t id)) { return std::ranges::any_of(wings().listed(), can); }
// Needs an owned wing for each step, also for star; what an unowned one can do is asked in
// WingCanActive.
bool canRaise(GrowthStep step, int64_t id) {
  auto wing = wings().find(id);
  return wing && wings().isOwned(id) && wings().next(step, *wing).can();
}

}  // namespace

bool waits(Waiting what) { return state->waiting.contains(what); }
// Sends no event, unlike the push that set the notice: a caller whose point is on the screen has
// to redraw it.
void looked(Waiting what) { state->waiting.erase(what); }

// Talismans

using TreasureManager::Step;
bool TreasureCanActive(int64_t id) { return canRaise(Step::activate, id); }
// A talisman that was looked at stays quiet here even if it could rise again. Stars have no such
// memory, so their point lasts as long as the step can be paid.
bool TreasureCanLvUp(int64_t id) { return !state->talismanLevels.contains(id) && canRaise(Step::level, id); }
bool TreasureCanAmbitUp(int64_t id) {
  return !state->talismanRealms.contains(id) && canRaise(Step::ambit, id);
}
bool TreasureCanStarUp(int64_t id) { return canRaise(Step::star, id); }
bool TreasureActiveRedpoint() { return anyTalisman(TreasureCanActive); }
bool TreasureCanLvUpRedpoint() {
  return anyTalisman(
      [](int64_t id) { return TreasureCanLvUp(id) || TreasureCanStarUp(id) || TreasureCanAmbitUp(id); });
}
bool TreasureSoul(int64_t type) { return TreasureManager::SoulCanLevelUp(type); }
bool TreasureNew() { return TreasureManager::EmptyNeedEquip() || !TreasureManager::TypeNewRed().empty(); }
bool TreasurePoint() {
  // DataInited stands first, so that none of the checks behind it asks about talismans before
  // their data has come.
  return TreasureManager::DataInited() &&
         (TreasureActiveRedpoint() || TreasureCanLvUpRedpoint() || TreasureSoul(1) || TreasureSoul(2) ||
          TreasureSoul(3) || TreasureNew());
}
void TreasureLvUpEnter(int64_t id) { state->talismanLevels.insert(id); }
void TreasureAmbitEnter(int64_t id) { state->talismanRealms.insert(id); }

// Wings

bool WingCanActive(int64_t id) {
  // A wing is activated by its star step: the same step that raises an owned wing is the one that
  // wins a missing one.
  auto wing = wings().find(id);
  return wing && !wings().isOwned(id) && wings().next(GrowthStep::star, *wing).can();
}
bool WingCanLvUp(int64_t id) { return !state->wingLevels.contains(id) && canRaise(GrowthStep::level, id); }
bool WingCanStarUp(int64_t id) { return canRaise(GrowthStep::star, id); }
bool WingCanAmbitLvUpSingle(int64_t id) {
  constexpr int64_t realms = 121;
  return !IsLock(realms) && !state->wingRealms.contains(id) && canRaise(GrowthStep::awaken, id);
}
bool WingsActiveRedpoint() { return anyWing(WingCanActive); }
// Leaves realms out, unlike the talismans' counterpart; WingsPoint asks for them separately
// through WingCanAmbitLvUp.
bool WingsCanLvUpRedpoint() {
  return anyWing([](int64_t id) { return WingCanLvUp(id) || WingCanStarUp(id); });
}
bool WingCanAmbitLvUp() { return anyWing(WingCanAmbitLvUpSingle); }
bool WingCanFly() { return callFeature("WingManager.canFlyHigher").truth(); }
bool WingSummonFree() { return callFeature("WingsManager.SummonIsFree").truth(); }
bool WingsPoint() {
  return WingsActiveRedpoint() || WingsCanLvUpRedpoint() || WingSummonFree() || WingCanAmbitLvUp() ||
         WingCanFly();
}
void WingLvUpEnter(int64_t id) { state->wingLevels.insert(id); }
void WingAmbitLvUpEnter(int64_t id) {  // one that can't rise yet is to tell once it can
  if (canRaise(GrowthStep::awaken, id)) state->wingRealms.insert(id);
}

bool KeepSakePoint() {
  constexpr int64_t keepsakes = 119;
  return !IsLock(keepsakes) && callFeature("KeepSakeManager.mainMenuPanelRedPoint").truth();
}

// Careers and fashions

const List<int64_t>& activeCareers() { return state->careers; }
// Reads a flat list: the VIP level, the player's level, then pairs that each make a cost. {2, 100,
// 5001, 3, 5002, 1} gives VIP 2, level 100 and the costs {5001, 3} and {5002, 1}. An unpaired last
// value is dropped. The list must have at least two values, as the first two are read unchecked.
ActivationWay activationWay(const List<int64_t>& way) {
  ActivationWay told{.vip = way[0], .level = way[1]};
  for (int64_t i = 2; i + 1 < way.size(); i += 2) told.costs.push_back({way[i], way[i + 1]});
  return told;
}
bool CareerActiveCostEnough(int64_t career) {
  // One way that is met in full is enough. A way of fewer than four values names no cost and never
  // counts, which also keeps activationWay within the list.
  return std::ranges::any_of(
      CharacterSwitchData.Get(career).orEmpty().ActivationWay, [](const List<int64_t>& way) {
        if (way.size() < 4) return false;
        const ActivationWay told = activationWay(way);
        return PlayerInfo::me().vip >= told.vip && PlayerInfo::getLevel() >= told.level &&
               std::ranges::all_of(told.costs, &Cost::enough);
      });
}
// Looks for a career that is open, not yet activated and payable; the first one found settles it.
bool CareerActive() {
  for (int64_t career : careers)
    if (CharacterSwitchData.Get(career).orEmpty().Open && !contains(state->careers, career) &&
        CareerActiveCostEnough(career))
      return true;
  return false;
}
// Gives the fashions of activated careers that the player doesn't own but has enough fragments
// for. Fashions without a fragment are passed over.
List<int64_t> fashionsToMake() {
  List<int64_t> all;
  const auto& fashions = ConfigSplit::fashions();
  const auto owned = FashionBagBaseScript::AllOwnCfgids();
  for (int64_t career : state->careers) {
    auto ofCareer = fashions.Career2FashionList.find(career);
    if (ofCareer == fashions.Career2FashionList.end()) continue;
    for (int64_t fashion : ofCareer->second) {
      auto fragment = fashions.Fashion2Fragment.find(fashion);
      if (fragment == fashions.Fashion2Fragment.end() || contains(owned, fashion)) continue;
      const int64_t held = ItemBagBaseClass::GetItemCount(fragment->second);
      // With 30 needed, 29 held fail and 30 pass. The test for any held at all matters when the
      // needed amount is 0, since 0 >= 0 would otherwise offer a fashion for nothing.
      if (held && held >= ItemData.Get(fragment->second).orEmpty().UseParam2) all.push_back(fashion);
    }
  }
  return all;
}
bool FashionActive() { return !fashionsToMake().empty(); }
bool FashionAddQuality() { return FashionBagBaseScript::FashionCanAddQuality(); }
bool ChangeCareerRedpointShowOrNot() {
  return MainMenuTipManager::skillTag() || FashionActive() || FashionAddQuality() || CareerActive();
}

// The camp, and what the menu sums up

bool PlayerCampRedPoint() {
  constexpr int64_t camps = 127;
  const auto& me = PlayerInfo::me();
  if (IsLock(camps)) return false;
  // Without a camp the point shows until one is chosen, even if the player has looked;
  // lookedAtCamp only quiets the rise to a next level.
  if (!me.articamp) return true;
  auto step = FactionLvData.Get(me.articampLevel);
  return step && !state->lookedAtCamp && PlayerInfo::getLevel() >= step->NeedLevel &&
         std::ranges::all_of(allCosts(step->NeedItem), &Cost::enough);
}
void OpenCampUp() { state->lookedAtCamp = true; }

bool LineHeightRedPointShowOrNot() {
  constexpr int64_t fragmentsOfEquipment = 6;
  // Each stack is judged alone: two stacks of 20 don't make up for one of 40. Fragments without a
  // row in ItemData never count.
  auto isEnough = [](const BagItemRecord& fragments) {
    auto item = ItemData.Get(fragments.m_cfg_id);
    return item && fragments.m_amount >= item->UseParam2;
  };
  return std::ranges::any_of(ItemBagBaseClass::GetItemList(fragmentsOfEquipment), isEnough) ||
         PlayerCampRedPoint() || NewSoulLink();
}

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
    MoneyTreeRedPoint, WingCanFly, WingSummonFree, IsFirstEnterMainMenuPanel, SetFirstEnterMainMenuPanelFlag)
