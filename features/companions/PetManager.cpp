/*
 * Binds the shared growth rules to pets through one Growth object with their tables, ids, texts,
 * screens and messages, and adds what their grades need: two previews and a search for a pet that
 * can rise. The previews leave the player's record alone: they raise the grade on a copy and ask
 * `pets` what that copy would have. A wish to fight goes out as a message, while the server's
 * value, heard near the end, sets which pet is in battle.
 */
#include "features/companions/PetManager.h"

#include "config/ItemType.h"
#include "core/Module.h"
#include "host/Texts.h"
#include "schema/PetManager.h"
#include "shared/player/HearsServerValue.h"
#include "shared/ways/JumpTarget.h"

namespace layer {
namespace PetManager {

using enum GrowthStep;

// The ids of rows in Openaction that open further steps of growth.
constexpr int64_t awakeningFunction = 215, soulsFunction = 216, spiritGearFunction = 217;
// The table below uses this twice: whole, as the gate of the last step, and by its functionId
// alone, as the lock on that step's tab.
constexpr Gate grades{.functionId = 376, .switchId = 475};

// Pets set grades and have no forgePlaces, so their spirit's screen has no forge tab and its skill
// places skip the check for type. isListed leaves out 1293000 to 1293999 with both ends, so
// 1292999 and 1294000 still count. The order of the fields must stay that of the struct.
Growth pets{{
    .base = PetBaseData,
    .levels = PetLevelData,
    .breaks = PetBreakData,
    .stars = PetStarData,
    .awakens = PetAwakenData,
    .souls = PetSublimateData,
    .reincarnations = PetReincarnationData,
    .expItems = PetExpItemData,
    .basicFood = 1290000,
    .bonds = PetJiBan2Data,
    .grades = &PetGradeUpData,
    .spirit =
        {.levels = PetSoulLvData,
         .pills = PetPillData,
         .pillAttributes = PetPillAttrData,
         .expItems = PetExpItemData,
         .percentage = 105,
         .functionId = functionOfSpirit},
    .gear =
        {.store = 11,
         .worn = 12,
         .functionId = spiritGearFunction,
         .pieces = PetEquipData,
         .places = PetEqpOpenData,
         .levels = PetEqpStrData,
         .breaks = PetEqpStrBreData},
    .slots = 6,
    .skillPlaces = PetSkillOpenData,
    .functionId = functionId,
    .awakenId = awakeningFunction,
    .soulId = soulsFunction,
    .lastStep = grades,
    .locks = {{recordsPage, lastStepTab, grades.functionId}},
    .firstBond = 195,
    .button = "PetBtn",
    .badges = "Atlas05/05_ic_",
    .panel = panel,
    .records = PetGrowthPanel,
    .companion = PetSpiritPanel,
    .skillMark = "PetSkillOpen",
    .changed = changed,
    .unknown = "找不到魔宠 cfgId：",
    .spiritRisen = "魔灵升级成功",
    .number = WhatGrows::Pet,
    .figure = Pattern::pet,
    .speaks = true,
    .starSkills = {"必杀技", "自动技"},
    .placeOpened = "恭喜你解锁了新的魔灵技技能槽，可以装备更多的魔灵技能",
    .itemType = ItemType::pet,
    .pieceType = ItemType::petFragment,
    .givers = 39,
    .cards = 57,
    .reward = 3,
    .push = PushedKind::PushType::Pet,
    .hints = {.group = 4, .level = 14, .star = 15, .awaken = 16, .soul = 17, .spirit = 18, .pills = 53},
    // Rows with these ids don't count as pets.
    .isListed = [](const GrowthBaseRow& row) { return row.ID < 1293000 || row.ID > 1293999; },
    .fight = [](const msg::GrowthAsk& ask) { send(msg::U2GS_PetEquipOP{ask}); },
    .story = Story::pet,
    .news = tells<
        pets, msg::GS2U_PetUpdate, msg::GS2U_MolingUpdate, msg::GS2U_MolingSkillUpdate,
        msg::GS2U_PetFetterUpdate, msg::GS2U_MolingEqUpdate, msg::GS2U_MLEqUpdate>(),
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
            asks<pets, grade, msg::U2GS_PetAddGrade, msg::GS2U_PetAddGradeRet>(),
            asks<pets, reincarnate, msg::U2GS_PetReincarnation, msg::GS2U_PetReincarnationRet>(),
            asks<pets, bond, msg::U2GS_PetFetterActive, msg::GS2U_PetFetterActiveRet>(),
            asks<pets, wear, msg::U2GS_MolingEqOp, msg::GS2U_MolingEqOpRet>(),
            asks<pets, wearBest, msg::U2GS_MolingEqOneKeyOp, msg::GS2U_MolingEqOneKeyOpRet>(),
            asks<pets, gear, msg::U2GS_MolingEqAddLv, msg::GS2U_MolingEqAddLvRet>(),
            asks<pets, gearBreak, msg::U2GS_MolingEqBreak, msg::GS2U_MolingEqBreakRet>(),
        },
}};

void reg() { pets.reg(); }
void unreg() { pets.unreg(); }

void openScreen(int64_t id, int64_t page, int64_t tab, Callback<> back, bool toGrades) {
  // The flag overrides the tab that was passed in. On a page other than recordsPage it changes
  // nothing.
  if (toGrades && page == recordsPage) tab = lastStepTab;
  pets.open(id, page, tab, std::move(back));
}

namespace {

const Screen<Sections> PetGradeUpPreviewPanel{
    .path = Sections::screen, .name = "PetGradeUpPreviewPanel", .chain = 141, .layer = 2, .later = true},
    PetSkillBreakPreviewPanel{
        .path = Sections::screen,
        .name = "PetSkillBreakPreviewPanel",
        .chain = 150,
        .layer = 1,
        .later = true};
// showNextLook finds the open scene by this name, so the two must stay the same.
const Screen<> backdrop{.path = {}, .name = "PetGradeUpPreviewBGPanel", .chain = 150, .layer = 1};

// Behind the preview stands the pet as it will look at its next grade.
void showNextLook(GrowthRecord pet) {
  // `pet` is passed by value, so this raises a copy. A pet at its last grade keeps its present
  // look.
  if (!pets.nextRaise(grade, pet).isFull()) ++pet.m_grade;
  const UIScene behind = ScriptCallHost::FindUISceneByName(backdrop.name);
  // Without the scene no figure is drawn, but the caller still opens the preview with its texts.
  if (!behind) return;
  const Node place = behind.child("ModelNode");
  for (Node before : place.children()) behind.releasePattern(before);  // the backdrop was open already
  behind.createPattern({.kind = Pattern::pet, .configId = pets.lookId(pet), .ownPlace = true}, place);
}

// Grade 3 gives the key "GrowthPanel_Grade3", so a text must exist for each grade that the
// previews can reach.
std::string nameOf(int64_t grade) { return ScriptCallHost::phrase(str("GrowthPanel_Grade", grade)); }

}  // namespace

void openGradePreview(const GrowthRecord& pet) {
  Sections card{.title = ScriptCallHost::phrase("GrowthPanel_GradeUp"), .closed = [] { backdrop.Close(); }};
  GrowthRecord later = pet;
  // The end of the range is taken once, from the pet as it is now, while `later` walks through it.
  // A pet at grade 2 with a `most` of 5 gets sections for 2, 3, 4 and 5, the present grade
  // included.
  for (const Raise next = pets.nextRaise(grade, pet); later.m_grade <= next.most; ++later.m_grade)
    card.sections.push_back(
        {.title = nameOf(later.m_grade), .lines = Section::attributes(pets.attributes(grade, later), "+")});
  // The backdrop has to be open before showNextLook searches for its scene. It closes again
  // through `closed` of the card.
  backdrop.Open();
  showNextLook(pet);
  PetGradeUpPreviewPanel.Open(card);
}

void openSkillPreview(const GrowthRecord& pet) {
  Sections card{.title = ScriptCallHost::phrase("GrowthPanel_Skills")};
  GrowthRecord later = pet;
  for (const Raise next = pets.nextRaise(grade, pet); later.m_grade <= next.most; ++later.m_grade) {
    SkillOffer skill = pets.awakenedSkill(later);
    // A grade that gives no skill yet shows the one that comes next. If there is none either, the
    // grade gets no section.
    if (!skill.skill) skill = pets.nextAwakenedSkill(later);
    if (skill.skill)
      card.sections.push_back(
          {.title = nameOf(later.m_grade), .lines = {{skillName(skill), str("Lv.", skill.level)}}});
  }
  PetSkillBreakPreviewPanel.Open(card);
}

void rejoinBattle() {
  // This calls the kind's own `fight` and so repeats the message that a press sends. If no record
  // is marked as in battle, nothing goes out.
  for (const GrowthRecord& pet : pets.all())
    if (pet.m_isBattle) pets.kind.fight({.m_id = pet.m_cfgId});
}

bool isMaxStar(int64_t id) { return pets.isMaxStar(id); }
int64_t firstOwned() { return pets.firstOwned(); }
int64_t firstToRiseFrom(int64_t grade) {  // the player needn't have the items for the next grade
  // The level of a raise is the grade it starts from: asked for 3, this finds an owned pet that
  // can go from 3 to 4, and passes over one for which 3 is the last. Among several, the order of
  // listed() decides. The parameter hides the enumerator of the same name, hence GrowthStep::grade
  // in full.
  for (int64_t id : pets.listed())
    if (Raise next = pets.nextRaise(GrowthStep::grade, *pets.find(id));
        pets.isOwned(id) && next.level == grade && !next.isFull())
      return id;
  return 0;
}

const JumpTarget jump{
    {functionId, functionOfSpirit}, [](const JumpRequest& to) { openScreen(0, to.p1, to.p2, to.back); }};

// Unlike for mounts, the record is all that has to follow the value.
const HearsServerValue battle{valueOfPlayer, 134, [](int64_t pet) { pets.setInBattle(pet); }};

}  // namespace PetManager

MODULE(
    "manager/PetManager", PetManager, reg, knownAs("UnReg", unreg), knownAs("OpenMainPanel", openScreen),
    knownAs("ReturnIsMaxStar", isMaxStar), knownAs("ReturnCanLevelUpPetId", orNothing<firstOwned>),
    knownAs("ReturnCanGradeUpPetId", orNothing<firstToRiseFrom>), knownAs("ReSetBattle", rejoinBattle))

}  // namespace layer
