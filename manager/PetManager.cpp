/*
 * Feeds pets into the shared growth code: the pets object holds their tables, ids and messages,
 * and the functions here are thin ways into it. Updates from the server enter through know() once
 * Reg has run, and the tabs and queries read the same object. OpenMainPanel asks it whether a page
 * is open before showing anything, and ReSetBattle goes through its records to send requests.
 */
#include "manager/PetManager.h"

#include "core/Module.h"
#include "schema/PetManager.h"

namespace PetManager {

using enum GrowthStep;

// isListed leaves out the ids from 1293000 to 1293999, both ends included: 1292999 and 1294000 are
// listed. In locks, 215 and 216 are awakenId and soulId again, and 161 is the spirit's functionId,
// so these have to stay equal.
Growth pets{{
    .base = PetBaseData,
    .levels = PetLevelData,
    .breaks = PetBreakData,
    .stars = PetStarData,
    .awakens = PetAwakenData,
    .souls = PetSublimateData,
    .reincarnations = PetReincarnationData,
    .expItems = PetExpItemData,
    .spirit = {.levels = PetSoulLvData,
               .pills = PetPillData,
               .pillAttributes = PetPillAttrData,
               .expItems = PetExpItemData,
               .percentage = 105,
               .functionId = 161},
    .slots = 6,
    .skillPlaces = PetSkillOpenData,
    .functionId = 48,
    .awakenId = 215,
    .soulId = 216,
    .locks = {{1, 3, 215}, {1, 4, 216}, {2, 0, 161}, {2, 2, 217}},
    .firstBond = 195,
    .button = "PetBtn",
    .open = [] { OpenMainPanel(); },
    .changed = "CheckPetRedPoint",
    .unknown = "找不到魔宠 cfgId：",
    .spiritRisen = "魔灵升级成功",
    .showcase = ArrivedPanelEnum::Pet,
    .panel = PetDevelopPanel.name,
    .spiritPanel = PetSoulPanel.name,
    .hasGrades = true,
    .isListed = [](const GrowthBaseRow& row) { return row.ID < 1293000 || row.ID > 1293999; },
    .fight = [](const msg::GrowthAsk& ask) { send(msg::U2GS_PetEquipOP{ask}); },
    .requests =
        {
            asks<pets, level, msg::U2GS_PetAddLv, msg::GS2U_PetAddLvRet>(),
            asks<pets, breaks, msg::U2GS_PetAddBreak, msg::GS2U_PetAddBreakRet>(),
            asks<pets, star, msg::U2GS_PetAddStar, msg::GS2U_PetAddStarRet>(),
            asks<pets, awaken, msg::U2GS_PetAddAwaken, msg::GS2U_PetAddAwakenRet>(),
            asks<pets, soul, msg::U2GS_PetAddAwakenPotential, msg::GS2U_PetAddAwakenPotentialRet>(),
            asks<pets, spirit, msg::U2GS_MolingAddLv, msg::GS2U_MolingAddLvRet>(),
            asks<pets, pill, msg::U2GS_MolingEatPill, msg::GS2U_MolingEatPillRet>(),
            asks<pets, place, msg::U2GS_MolingSkillBoxOpenReq, msg::GS2U_MolingSkillBoxOpenRet>(),
            asks<pets, skill, msg::U2GS_MolingSkillOp, msg::GS2U_MolingSkillOpRet>(),
        },
}};

void GS2U_PetUpdate(const msg::GS2U_PetUpdate& news) { pets.know(news); }
void GS2U_MolingUpdate(const msg::GS2U_MolingUpdate& news) { pets.know(news); }
void GS2U_MolingSkillUpdate(const msg::GS2U_MolingSkillUpdate& news) { pets.know(news); }
const Handlers updates{GS2U_PetUpdate, GS2U_MolingUpdate, GS2U_MolingSkillUpdate};

// The pets object registers apart from the three updates; UnReg must name both again, or one set
// would stay registered.
void Reg() {
  updates.reg();
  pets.reg();
}
void UnReg() {
  updates.unreg();
  pets.unreg();
}

// back is handed on only when the page is open; otherwise it is never run, and the caller gets no
// result that says so.
void OpenMainPanel(int64_t id, int64_t page, int64_t tab, Callback<> back) {
  if (pets.isOpen(page, tab)) panel.Open(page, std::move(back), id, tab);
}

// Sends the fight request for each pet that is marked as in battle, with only its id set and the
// other fields at their defaults. The loop itself changes no marks, and with no such pet nothing
// is sent.
void ReSetBattle() {
  for (const GrowthRecord& pet : pets.all())
    if (pet.m_isBattle) pets.kind.fight({.m_id = pet.m_cfgId});
}

// clang-format off
const HostedTab records{panel, 1, {
    .name = "GrowthPanel_Grow",
    .show = [](int64_t id, int64_t tab) { PetDevelopPanel({id, tab}); },
    .hide = [] { PetDevelopPanel.Hide(); },
    .redPoint = [] { return pets.redPoint(); }}};
const HostedTab companion{panel, 2, {
    .name = "GrowthPanel_Spirit",
    .show = [] { PetSoulPanel(); },
    .hide = [] { PetSoulPanel.Close(); },
    .functionId = 161,
    .redPoint = [] { return pets.spirit.redPoint(); }}};
// clang-format on

bool ReturnIsMaxStar(int64_t id) { return pets.isMaxStar(id); }
int64_t ReturnCanLevelUpPetId() { return pets.firstOwned(); }

}  // namespace PetManager

MODULE("manager/PetManager", PetManager, Reg, UnReg, OpenMainPanel, ReturnIsMaxStar, ReturnCanLevelUpPetId,
       ReSetBattle)
