/*
 * Sets up the growth of mounts: a single Growth object gets the tables, function ids and message
 * types, and the functions here hand their work to it. Requests go out through the asks entries or
 * fight, the server's updates come in through know() once Reg has run, and both tabs of the panel
 * read their red dots from the same object.
 */
#include "manager/MountManagerNew.h"

#include "core/Module.h"
#include "schema/MountManagerNew.h"

namespace MountManagerNew {

using enum GrowthStep;

// The ids in locks repeat others in this table: 113 is awakenId, 210 is soulId and 163 is the
// spirit's functionId, which the companion tab below carries too. Change one and its copies have
// to follow. Each asks entry ties a step to its request and its reply; fight names no reply and
// just sends.
Growth mounts{{
    .base = MountBaseNewData,
    .levels = MountLevelNewData,
    .breaks = MountBreakNewData,
    .stars = MountStarNewData,
    .awakens = MountAwakenNewData,
    .souls = MountSublimateNewData,
    .reincarnations = MountReincarnationData,
    .expItems = MountExpItemNewData,
    .spirit = {.levels = MountSoulLvNewData,
               .pills = MountPillNewData,
               .pillAttributes = MountPillAttrNewData,
               .expItems = MountExpItemNewData,
               .percentage = 107,
               .functionId = 163},
    .slots = 5,
    .skillPlaces = MountSkillOpenNewData,
    .functionId = 82,
    .awakenId = 113,
    .soulId = 210,
    .locks = {{1, 3, 113}, {1, 4, 210}, {2, 0, 163}, {2, 2, 211}},
    .firstBond = 191,
    .button = "MountBtn",
    .open = [] { OpenMainPanel(); },
    .changed = "CheckMountRedPoint",
    .unknown = "找不到坐骑 cfgId：",
    .spiritRisen = "兽灵升级成功",
    .showcase = ArrivedPanelEnum::Mount,
    .panel = MountDevelopPanel.name,
    .spiritPanel = MountSoulPanel.name,
    .collectedOnce = true,
    .fight = [](const msg::GrowthAsk& ask) { send(msg::U2GS_MountNewEquipOP{ask}); },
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
        },
}};

void GS2U_MountNewUpdate(const msg::GS2U_MountNewUpdate& news) { mounts.know(news); }
void GS2U_ShoulingUpdate(const msg::GS2U_ShoulingUpdate& news) { mounts.know(news); }
void GS2U_ShoulingSkillUpdate(const msg::GS2U_ShoulingSkillUpdate& news) { mounts.know(news); }
const Handlers updates{GS2U_MountNewUpdate, GS2U_ShoulingUpdate, GS2U_ShoulingSkillUpdate};

// There are two sets of handlers: the updates listed above, and those of the Growth object. UnReg
// has to drop both as well.
void Reg() {
  updates.reg();
  mounts.reg();
}
void UnReg() {
  updates.unreg();
  mounts.unreg();
}

// Where isOpen() refuses, no panel opens and back is dropped without being run.
void OpenMainPanel(int64_t id, int64_t page, int64_t tab, Callback<> back) {
  if (mounts.isOpen(page, tab)) panel.Open(page, std::move(back), id, tab);
}

// clang-format off
const HostedTab records{panel, 1, {
    .name = "GrowthPanel_Grow",
    .show = [](int64_t id, int64_t tab) { MountDevelopPanel({id, tab}); },
    .hide = [] { MountDevelopPanel.Hide(); },
    .redPoint = [] { return mounts.redPoint(); }}};
// Page 2 takes no id or tab: its show has no use for what OpenMainPanel passes on, while page 1
// hands both to its panel.
const HostedTab companion{panel, 2, {
    .name = "GrowthPanel_Spirit",
    .show = [] { MountSoulPanel(); },
    .hide = [] { MountSoulPanel.Close(); },
    .functionId = 163,
    .redPoint = [] { return mounts.spirit.redPoint(); }}};
// clang-format on

bool ReturnIsMaxStar(int64_t id) { return mounts.isMaxStar(id); }
int64_t ReturnCanLevelUpMountId() { return mounts.firstOwned(); }

}  // namespace MountManagerNew

MODULE("manager/MountManagerNew", MountManagerNew, Reg, UnReg, OpenMainPanel, ReturnIsMaxStar,
       ReturnCanLevelUpMountId)
