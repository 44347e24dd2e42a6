/*
 * Sets up the wings as one Growth object, described by tables, ids, texts and requests, and leaves
 * the growth logic to it. Server updates go into it through wings.know, and the requests pair each
 * growth step with the message sent and its answer. The screen has two pages on a shared panel,
 * one for the wings and one for their spirit, and both ask the same object for their red dots.
 */
#include "manager/WingManager.h"

#include "core/Module.h"
#include "schema/WingManager.h"
#include "ui/HolyWingsPanel/HolyWingsManager.h"

namespace WingManager {

using enum GrowthStep;

// The ids 212, 213 and 162 stand here twice, as awakenId, soulId and the spirit's functionId, and
// again in locks, so a change to one belongs in both places. Holy wings are kept out by isListed.
// As asks takes wings itself as a template argument, the object must keep static storage.
Growth wings{{
    .base = WingBaseNewData,
    .levels = WingLevelNewData,
    .breaks = WingBreakNewData,
    .stars = WingStarNewData,
    .awakens = WingAwakenNewData,
    .souls = WingSublimateNewData,
    .reincarnations = WingReincarnationData,
    .expItems = WingExpItemNewData,
    .spirit = {.levels = WingSoulLvNewData,
               .pills = WingPillNewData,
               .pillAttributes = WingPillAttrNewData,
               .expItems = WingExpItemNewData,
               .percentage = 106,
               .functionId = 162},
    .slots = 5,
    .skillPlaces = WingSkillOpenNewData,
    .functionId = 103,
    .awakenId = 212,
    .soulId = 213,
    .locks = {{1, 3, 212}, {1, 4, 213}, {2, 0, 162}, {2, 2, 214}, {3, 0, 121}},
    .firstBond = 501,
    .button = "WingBtn",
    .open = [] { OpenMainPanel(); },
    .changed = "CheckWingRedPoint",
    .unknown = "找不到翅膀 cfgId：",
    .spiritRisen = "翼灵升级成功",
    .showcase = ArrivedPanelEnum::Wing,
    .panel = WingDevelopPanel.name,
    .spiritPanel = WingSoulPanel.name,
    .awakened = "羽化成功！",
    .isListed = [](const GrowthBaseRow& row) { return !HolyWingsManager::IsHolyWing(row.RareType); },
    .fight = [](const msg::GrowthAsk& ask) { send(msg::U2GS_WingNewEquipOP{ask}); },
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
        },
}};

void GS2U_WingNewUpdate(const msg::GS2U_WingNewUpdate& news) { wings.know(news); }
void GS2U_YilingUpdate(const msg::GS2U_YilingUpdate& news) { wings.know(news); }
void GS2U_YilingSkillUpdate(const msg::GS2U_YilingSkillUpdate& news) { wings.know(news); }
const Handlers updates{GS2U_WingNewUpdate, GS2U_YilingUpdate, GS2U_YilingSkillUpdate};

// Both registrations have their counterpart in UnReg; whatever is added here has to be undone
// there.
void Reg() {
  updates.reg();
  wings.reg();
}
void UnReg() {
  updates.unreg();
  wings.unreg();
}

// Does nothing when wings.isOpen refuses the page and tab. The id comes first here but third in
// panel.Open: (7, 1, 2, back) is passed on as (1, back, 7, 2).
void OpenMainPanel(int64_t id, int64_t page, int64_t tab, Callback<> back) {
  if (wings.isOpen(page, tab)) panel.Open(page, std::move(back), id, tab);
}

// clang-format off
const HostedTab records{panel, 1, {
    .name = "GrowthPanel_Grow",
    .show = [](int64_t id, int64_t tab) { WingDevelopPanel({id, tab}); },
    .hide = [] { WingDevelopPanel.Hide(); },
    .redPoint = [] { return wings.redPoint(); }}};
// Unlike page 1, its show takes neither id nor tab. The 162 is the spirit's functionId from the
// table above.
const HostedTab companion{panel, 2, {
    .name = "GrowthPanel_Spirit",
    .show = [] { WingSoulPanel(); },
    .hide = [] { WingSoulPanel.Close(); },
    .functionId = 162,
    .redPoint = [] { return wings.spirit.redPoint(); }}};
// clang-format on

bool ReturnIsMaxStar(int64_t id) { return wings.isMaxStar(id); }
int64_t ReturnCanLevelUpWingId() { return wings.firstOwned(); }

}  // namespace WingManager

MODULE("manager/WingManager", WingManager, Reg, UnReg, OpenMainPanel, ReturnIsMaxStar, ReturnCanLevelUpWingId)
