/*
 * Binds the shared growth rules to mounts: one large Growth object is filled with their tables,
 * function ids, texts, screens and server messages, and the functions here mostly forward to it.
 * reg and unreg switch the handlers of that object together with a second set, which passes the
 * properties of a mount on the map to another module by name. Jumps from elsewhere and the
 * server's value for the mount in battle lead to the same object. The module at the end exports
 * the functions under the names that outside callers use.
 */
#include "features/companions/MountGrowthManager.h"

#include "config/ItemType.h"
#include "core/Module.h"
#include "host/InputPanel.h"
#include "host/LocalPlayer.h"
#include "schema/MountGrowthManager.h"
#include "schema/SystemAttributeManager.h"
#include "shared/player/HearsServerValue.h"
#include "shared/ways/JumpTarget.h"

namespace layer {
namespace MountGrowthManager {

using enum GrowthStep;

// The ids of rows in Openaction that open further steps of growth.
constexpr int64_t awakeningFunction = 113, soulsFunction = 210, spiritGearFunction = 211;

// Stands before `mounts`, because the table there takes its address.
const Screen<Sections> MountPreviewPanel{
    .path = Sections::screen, .name = "MountPreviewPanel_New", .chain = 120, .layer = 2};

// What is set or left out here decides what the shared screens offer. Mounts set forgePlaces, so
// the spirit's screen gets a forge tab, and they leave out grades, so a skill must also pass the
// check of its type before it goes into a place. The mount and its spirit are fed from the same
// expItems table. In requests, each entry ties a step to the message that asks for it and the one
// that answers; screens name just the step in sendRequest, so a new step needs its entry here. The
// designated fields must keep the order in which the struct declares them.
Growth mounts{{
    .base = MountBaseNewData,
    .levels = MountLevelNewData,
    .breaks = MountBreakNewData,
    .stars = MountStarNewData,
    .awakens = MountAwakenNewData,
    .souls = MountSublimateNewData,
    .reincarnations = MountReincarnationData,
    .expItems = MountExpItemNewData,
    .basicFood = 1210000,
    .bonds = MountJiBanNew2Data,
    .elements = &MountElementAwakenData,
    .spirit =
        {.levels = MountSoulLvNewData,
         .pills = MountPillNewData,
         .pillAttributes = MountPillAttrNewData,
         .expItems = MountExpItemNewData,
         .percentage = 107,
         .functionId = functionOfSpirit},
    .gear =
        {.store = 15,
         .worn = 16,
         .functionId = spiritGearFunction,
         .pieces = MountEquipData,
         .places = MountEqpOpenNewData,
         .levels = MountEqpStrData,
         .breaks = MountEqpBreData},
    .slots = 5,
    .skillPlaces = MountSkillOpenNewData,
    .forgePlaces = &MountSkillOpensNewData,
    .forgeCosts = &MntSkillMkCostNewData,
    .functionId = functionId,
    .awakenId = awakeningFunction,
    .soulId = soulsFunction,
    .lastStep = {.functionId = 373, .switchId = 472},
    .firstBond = 191,
    .button = "MountBtn",
    .badges = "Atlas08/08_ic_",
    .panel = panel,
    .records = MountGrowthPanel,
    .companion = MountSpiritPanel,
    .skillMark = "MountSkillOpen",
    .forgeMark = "MountForgenSkillOpen",
    .changed = changed,
    .unknown = "找不到坐骑 cfgId：",
    .spiritRisen = "兽灵升级成功",
    .number = WhatGrows::Mount,
    .figure = Pattern::mount,
    .starSkills = {"被动技"},
    .hasSpeed = true,
    .placeOpened = "恭喜你解锁了新的被动技技能槽，可以装备更多的被动技能",
    .itemType = ItemType::mount,
    .pieceType = ItemType::mountFragment,
    .givers = 37,
    .cards = 59,
    .reward = 1,
    .push = PushedKind::PushType::Mount,
    .hints = {.group = 2, .level = 3, .star = 4, .awaken = 5, .soul = 6, .spirit = 7, .pills = 52},
    .preview = &MountPreviewPanel,
    .collectedOnce = true,
    .fightKey = "GrowthPanel_Ride",
    .restKey = "GrowthPanel_Dismount",
    .fight = [](const msg::GrowthAsk& ask) { send(msg::U2GS_MountNewEquipOP{ask}); },
    .story = Story::mount,
    .onGained = InputPanel::ResetMountButton,
    .news = tells<
        mounts, msg::GS2U_MountNewUpdate, msg::GS2U_ShoulingUpdate, msg::GS2U_ShoulingSkillUpdate,
        msg::GS2U_MountNewFetterUpdate, msg::GS2U_ShoulingEqUpdate, msg::GS2U_SLEqUpdate,
        msg::GS2U_ShoulingTSkillUpdate>(),
    .requests =
        {
            asks<mounts, level, msg::U2GS_MountNewAddLevel, msg::GS2U_MountNewAddLevelRet>(),
            asks<mounts, breaks, msg::U2GS_MountNewAddBreak, msg::GS2U_MountNewAddBreakRet>(),
            asks<mounts, star, msg::U2GS_MountNewAddStar, msg::GS2U_MountNewAddStarRet>(),
            asks<mounts, awaken, msg::U2GS_MountNewAddAwaken, msg::GS2U_MountNewAddAwakenRet>(),
            asks<mounts, soul, msg::U2GS_MountNewAddsublimate, msg::GS2U_MountNewAddsublimateRet>(),
            asks<mounts, spirit, msg::U2GS_ShoulingAddLv, msg::GS2U_ShoulingAddLvRet>(),
            asks<mounts, pill, msg::U2GS_ShoulingEatPill, msg::GS2U_ShoulingEatPillRet>(),
            asks<mounts, place, msg::U2GS_ShoulingSkillBoxOpenReq, msg::GS2U_ShoulingSkillBoxOpenRet>(),
            asks<mounts, skill, msg::U2GS_ShoulingSkillOp, msg::GS2U_ShoulingSkillOpRet>(),
            asks<mounts, element, msg::U2GS_MountNewEleAwaken, msg::GS2U_MountNewEleAwakenRet>(),
            asks<mounts, reincarnate, msg::U2GS_MountNewReincarnation, msg::GS2U_MountNewReincarnationRet>(),
            asks<mounts, bond, msg::U2GS_MountNewFetterActive, msg::GS2U_MountNewFetterActiveRet>(),
            asks<mounts, wear, msg::U2GS_ShoulingEqOp, msg::GS2U_ShoulingEqOpRet>(),
            asks<mounts, wearBest, msg::U2GS_ShoulingEqOneKeyOp, msg::GS2U_ShoulingEqOneKeyOpRet>(),
            asks<mounts, gear, msg::U2GS_ShoulingEqAddLv, msg::GS2U_ShoulingEqAddLvRet>(),
            asks<mounts, gearBreak, msg::U2GS_ShoulingEqBreak, msg::GS2U_ShoulingEqBreakRet>(),
            asks<mounts, forge, msg::U2GS_ShoulingSkill_T_Make, msg::GS2U_ShoulingSkill_T_MakeRet>(),
            asks<
                mounts, forgePlace, msg::U2GS_ShoulingSkill_T_Slot_Open,
                msg::GS2U_ShoulingSkill_T_Slot_OpenRet>(),
        },
}};

// Hands on the attributes that a mount adds on this map. The module that keeps them may be missing.
void setMountProperties(int64_t mountId, const msg::ObjectProperty& properties, bool changed) {
  // The call goes by name, so the string and the order of the arguments must match
  // MountManager::setRealTimeBattleProp; a mismatch is not seen when this file is built.
  callFeature(
      "MountManager.setRealTimeBattleProp", {mountId, offering::toValue(properties.m_battlePropList)});
  // Unlike the call above, this one also says whether the list is a change or a first report.
  callFeature(
      "MountManager.setFetterIDList", {mountId, offering::toValue(properties.m_fetterIDList), changed});
}
// A report with an error code is dropped whole, so the properties handed on before it stay as they
// are. The report of a change below has no such code to look at.
void GS2U_MountProperty(const msg::GS2U_MountProperty& report) {
  if (report.m_errorCode == 0) setMountProperties(report.m_mountID, report.m_objectProperty, false);
}
void GS2U_MountPropertyChanged(const msg::GS2U_MountPropertyChanged& report) {
  setMountProperties(report.m_mountID, report.m_objectPropertyChanged, true);
}
const Handlers properties{GS2U_MountProperty, GS2U_MountPropertyChanged};

// The two sets of handlers go on and off together; one added to this function needs its
// counterpart in unreg.
void reg() {
  mounts.reg();
  properties.reg();
}
void unreg() {
  mounts.unreg();
  properties.unreg();
}

void openScreen(int64_t id, int64_t page, int64_t tab, Callback<> back) {
  mounts.open(id, page, tab, std::move(back));
}

bool isMaxStar(int64_t id) { return mounts.isMaxStar(id); }
// orNothing takes a function as its template argument, which is why the method of `mounts` has
// this free function around it.
int64_t firstOwned() { return mounts.firstOwned(); }

// Both function ids share one handler: p1 becomes the page and p2 the tab, and these tell mounts
// from their spirit. The id is 0, so the screen chooses the mount.
const JumpTarget jump{
    {functionId, functionOfSpirit}, [](const JumpRequest& to) { openScreen(0, to.p1, to.p2, to.back); }};

// The `fight` entry of the table just sends the request; the mount is marked as being in battle
// here, once the server's value arrives. The mount button is reset after that, as it also is
// through onGained, and the host's player gets the new id last.
const HearsServerValue battle{valueOfPlayer, 137, [](int64_t mount) {
                                mounts.setInBattle(mount);
                                InputPanel::ResetMountButton();
                                LocalPlayer::SetBaseProp("MountId", mount);
                              }};

}  // namespace MountGrowthManager

namespace MountManagerNew = MountGrowthManager;  // its name outside the layer
MODULE(
    "manager/MountManagerNew", MountManagerNew, reg, knownAs("UnReg", unreg),
    knownAs("OpenMainPanel", openScreen), knownAs("ReturnIsMaxStar", isMaxStar),
    knownAs("ReturnCanLevelUpMountId", orNothing<firstOwned>))

}  // namespace layer
