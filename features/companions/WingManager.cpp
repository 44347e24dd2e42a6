/*
 * Binds wings to the shared rules of growth and adds flying, which has one level for the player.
 * nextFly works out from that level and the awakened wings what the next one takes, raiseFlyLevel
 * asks the server, and the reply raises the level in PlayerInfo before it tells the listeners. Two
 * more listeners keep the player's WingId in step with the wings chosen for battle and with holy
 * wings, which go before them.
 */
#include "features/companions/WingManager.h"

#include "config/ItemType.h"
#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/textAndNumbers.h"
#include "features/companions/HolyWingsManager.h"
#include "host/LocalPlayer.h"
#include "host/Texts.h"
#include "schema/WingManager.h"
#include "shared/attributes/BattleValueManager.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/guides/GuideManager.h"
#include "shared/guides/StrengthHint.h"
#include "shared/notices/say.h"
#include "shared/player/HearsServerValue.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/player/ServerValue.h"
#include "shared/screens/GrowthLight.h"
#include "shared/ways/JumpTarget.h"

namespace layer {
namespace WingManager {

using enum GrowthStep;

// The ids of rows in Openaction that open further steps of growth.
constexpr int64_t awakeningFunction = 212, soulsFunction = 213, spiritGearFunction = 214;

const Screen<Sections> WingPreviewPanel{
    .path = Sections::screen, .name = "WingPreviewPanel", .chain = 120, .layer = 2};

// What sets wings apart is given as data. Each asks entry ties one step of growth to its request
// and to the reply, so a new step needs both messages. The object is its own template argument in
// tells and asks, which needs static storage. isListed keeps holy wings out, and alsoRed counts
// flying, which belongs to no single wing.
Growth wings{{
    .base = WingBaseNewData,
    .levels = WingLevelNewData,
    .breaks = WingBreakNewData,
    .stars = WingStarNewData,
    .awakens = WingAwakenNewData,
    .souls = WingSublimateNewData,
    .reincarnations = WingReincarnationData,
    .expItems = WingExpItemNewData,
    .basicFood = 1220000,
    .bonds = WingJiBanNew2Data,
    .elements = &WingElementAwakenData,
    .spirit =
        {.levels = WingSoulLvNewData,
         .pills = WingPillNewData,
         .pillAttributes = WingPillAttrNewData,
         .expItems = WingExpItemNewData,
         .percentage = 106,
         .functionId = functionOfSpirit},
    .gear =
        {.store = 13,
         .worn = 14,
         .functionId = spiritGearFunction,
         .pieces = WingEquipData,
         .places = WingEqpOpenNewData,
         .levels = WingEqpStrData,
         .breaks = WingEqpBreData},
    .slots = 5,
    .skillPlaces = WingSkillOpenNewData,
    .forgePlaces = &WingSkillOpensNewData,
    .forgeCosts = &WingSkillMkCostNewData,
    .functionId = functionId,
    .awakenId = awakeningFunction,
    .soulId = soulsFunction,
    .lastStep = {.functionId = 374, .switchId = 473},
    .locks = {{flightPage, 0, functionOfFlight}},
    .firstBond = 501,
    .button = "WingBtn",
    .badges = "Atlas07/07_ic_",
    .panel = panel,
    .records = WingGrowthPanel,
    .companion = WingSpiritPanel,
    .skillMark = "WingSkillOpen",
    .forgeMark = "WingForgenSkillOpen",
    .changed = changed,
    .unknown = "找不到翅膀 cfgId：",
    .spiritRisen = "翼灵升级成功",
    .number = WhatGrows::Wing,
    .figure = Pattern::wing,
    .clip = {},
    .starSkills = {"被动技"},
    .placeOpened = "恭喜你解锁了新的被动技技能槽，可以装备更多的被动技能",
    .itemType = ItemType::wing,
    .pieceType = ItemType::wingFragment,
    .givers = 38,
    .cards = 58,
    .reward = 2,
    .push = PushedKind::PushType::Wing,
    .hints = {.group = 3, .level = 8, .star = 9, .awaken = 10, .soul = 11, .spirit = 12, .pills = 54},
    .preview = &WingPreviewPanel,
    .awakened = "羽化成功！",
    .isListed = [](const GrowthBaseRow& row) { return !HolyWingsManager::isHolyWing(row.RareType); },
    .fightKey = "GrowthPanel_Wear",
    .restKey = "GrowthPanel_TakeOff",
    .fight = [](const msg::GrowthAsk& ask) { send(msg::U2GS_WingNewEquipOP{ask}); },
    .story = Story::wing,
    .alsoRed = [] { return nextFly().can(); },
    .news = tells<
        wings, msg::GS2U_WingNewUpdate, msg::GS2U_YilingUpdate, msg::GS2U_YilingSkillUpdate,
        msg::GS2U_WingNewFetterUpdate, msg::GS2U_YilingEqUpdate, msg::GS2U_YLEqUpdate,
        msg::GS2U_YilingTSkillUpdate>(),
    .requests =
        {
            asks<wings, level, msg::U2GS_WingNewAddLevel, msg::GS2U_WingNewAddLevelRet>(),
            asks<wings, breaks, msg::U2GS_WingNewAddBreak, msg::GS2U_WingNewAddBreakRet>(),
            asks<wings, star, msg::U2GS_WingNewAddStar, msg::GS2U_WingNewAddStarRet>(),
            asks<wings, awaken, msg::U2GS_WingNewAddFeather, msg::GS2U_WingNewAddFeatherRet>(),
            asks<wings, soul, msg::U2GS_WingNewAddsublimate, msg::GS2U_WingNewAddsublimateRet>(),
            asks<wings, spirit, msg::U2GS_YilingAddLv, msg::GS2U_YilingAddLvRet>(),
            asks<wings, pill, msg::U2GS_YilingEatPill, msg::GS2U_YilingEatPillRet>(),
            asks<wings, place, msg::U2GS_YilingSkillBoxOpenReq, msg::GS2U_YilingSkillBoxOpenRet>(),
            asks<wings, skill, msg::U2GS_YilingSkillOp, msg::GS2U_YilingSkillOpRet>(),
            asks<wings, element, msg::U2GS_WingNewEleAwaken, msg::GS2U_WingNewEleAwakenRet>(),
            asks<wings, reincarnate, msg::U2GS_WingNewReincarnation, msg::GS2U_WingNewReincarnationRet>(),
            asks<wings, bond, msg::U2GS_WingNewFetterActive, msg::GS2U_WingNewFetterActiveRet>(),
            asks<wings, wear, msg::U2GS_YilingEqOp, msg::GS2U_YilingEqOpRet>(),
            asks<wings, wearBest, msg::U2GS_YilingEqOneKeyOp, msg::GS2U_YilingEqOneKeyOpRet>(),
            asks<wings, gear, msg::U2GS_YilingEqAddLv, msg::GS2U_YilingEqAddLvRet>(),
            asks<wings, gearBreak, msg::U2GS_YilingEqBreak, msg::GS2U_YilingEqBreakRet>(),
            asks<wings, forge, msg::U2GS_YilingSkill_T_Make, msg::GS2U_YilingSkill_T_MakeRet>(),
            asks<
                wings, forgePlace, msg::U2GS_YilingSkill_T_Slot_Open, msg::GS2U_YilingSkill_T_Slot_OpenRet>(),
        },
}};

// Experience is neither stored nor spent: each call sums it anew. If two awakened wings give 30
// and 50 and the row asks 100, exp is 80 and why is filled. A level without a row returns early
// with most equal to level.
Raise nextFly() {
  const int64_t level = PlayerInfo::record().flyWingsLevel;
  Raise next{.level = level, .most = level};
  auto row = WingFlyNewData.Get(level);
  if (!row) return next;
  next.most = row->MaxLv;
  next.fullExp = row->Exp;
  // The gain stands in the row one below the awakening level: at m_awakeLv 3, row 2 is read. Level
  // 0 is left out, as it would ask for row -1. Each wing adds that one row, not the sum of the
  // rows before it.
  for (const GrowthRecord& wing : wings.all())
    if (wing.m_isHave && wing.m_awakeLv > 0)
      next.exp += WingAwakenNewData.Get(key(wing.m_cfgId, wing.m_awakeLv - 1)).orEmpty().FlyExp;
  next.costs = firstCost(row->NeedItem);
  // Just enough experience passes: if 100 is needed, 99 gives a reason and 100 goes on. A row
  // without a cost, or a locked flight, then leaves allowed false without a reason.
  if (next.exp < next.fullExp) next.why = ScriptCallHost::phrase("GrowthPanel_NeedsFeathers");
  else next.allowed = !next.costs.empty() && !GuideManager::isLocked(functionOfFlight);
  return next;
}

// Takes the row of this level alone, so a row has to hold the whole gain, not the step from the
// level before.
PropertyList flyAttributes(int64_t level) {
  PropertyList all;
  all.addRows(WingFlyNewData.Get(level).orEmpty().AttrAdd);
  return all;
}
int64_t battleValueOfFlight() {
  return BattleValueManager::battleValue(flyAttributes(PlayerInfo::record().flyWingsLevel));
}
bool canFlyHigher() {  // also true while flying is still locked
  Raise next = nextFly();
  // nextFly decides allowed from the costs as well as from the lock. Setting it here drops both,
  // so the return tests the costs again.
  next.allowed = true;
  return next.fullExp > 0 && !next.costs.empty() && next.can();
}
// Takes the first match in the order of the table, which is the lowest flying level only if the
// rows go up by ID.
int64_t firstFlyingLevel() {
  for (const auto& row : WingFlyNewData.rows())
    if (row.IsFly == 1) return row.ID;
  return 0;
}

void raiseFlyLevel() { send(msg::U2GS_FWingNewAddLevel{.m_add_level = 1}); }
// If the server refuses, the stored level stays as it was. It must rise before the events go out,
// because the flying panel redraws on the change and reads the level again through nextFly.
void GS2U_FWingNewAddLevelRet(const msg::GS2U_FWingNewAddLevelRet& reply) {
  if (!succeeded(reply.m_err_code, "飞翼等级提升成功", "*yangchengshengji")) return;
  PlayerInfo::raiseFlyWings(reply.m_add_level);
  wings.emitChanged();
  eventHub::emit(GrowthLight::risen);
}
const Handlers handlers{GS2U_FWingNewAddLevelRet};

// The reply about flying has handlers of its own, apart from those of wings, so both are
// registered and removed together.
void reg() {
  wings.reg();
  handlers.reg();
}
void unreg() {
  wings.unreg();
  handlers.unreg();
}

void openScreen(int64_t id, int64_t page, int64_t tab, Callback<> back) {
  wings.open(id, page, tab, std::move(back));
}

// clang-format off
const FeatureTab flight{panel, flightPage, {
    .name = "GrowthPanel_Fly",
    .show = [] { WingFlyPanel.Open(); },
    .hide = [] { WingFlyPanel.Close(); },
    .functionId = functionOfFlight,
    .redPoint = [] { return nextFly().can(); }}};
// clang-format on

bool isMaxStar(int64_t id) { return wings.isMaxStar(id); }
int64_t firstOwned() { return wings.firstOwned(); }

// All three functions lead to the same screen. The id is 0, so a jump can name a page and a tab
// but no particular wing.
const JumpTarget jump{{functionId, functionOfFlight, functionOfSpirit}, [](const JumpRequest& to) {
                        openScreen(0, to.p1, to.p2, to.back);
                      }};

const StrengthHint hint{
    {.group = 3,
     .functionId = functionId,
     .causes = {{13, [] { return nextFly().can(); }, functionOfFlight}}}};

// A holy wing shows in place of the player's other wings. These show again once it is taken off.
constexpr ServerValue inBattle{valueOfPlayer, 135};
// Whether a holy wing was worn when the items last changed, kept to notice the moment it is taken
// off.
AccountState<bool> wearsHolyWing;
const EventHandler wornChanged{ItemBags::itemsChanged, [] {
                                 const bool wears = HolyWingsManager::wornHolyWing();
                                 // std::exchange stores the new state and gives back the old one,
                                 // so WingId is restored only on going from worn to not worn. It
                                 // has to stand left of &&: behind !wears it would be skipped
                                 // while a holy wing is worn, and the state would never become
                                 // true.
                                 if (std::exchange(*wearsHolyWing, wears) && !wears)
                                   LocalPlayer::SetBaseProp("WingId", inBattle());
                               }};
// The choice is recorded in any case but shown only without a holy wing. If wing 7 is chosen while
// one is worn, WingId stays as it is, and wornChanged sets it to 7 later from inBattle().
const HearsServerValue battle{inBattle.type, inBattle.index, [](int64_t wing) {
                                wings.setInBattle(wing);
                                if (!HolyWingsManager::wornHolyWing())
                                  LocalPlayer::SetBaseProp("WingId", wing);
                              }};

}  // namespace WingManager

MODULE(
    "manager/WingManager", WingManager, reg, knownAs("UnReg", unreg), knownAs("OpenMainPanel", openScreen),
    knownAs("ReturnIsMaxStar", isMaxStar), knownAs("ReturnCanLevelUpWingId", orNothing<firstOwned>),
    knownAs("GetWingFlyBattleValue", battleValueOfFlight), canFlyHigher)

}  // namespace layer
