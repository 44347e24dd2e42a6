/*
 * Holds the learned skills and the slots they are bound to, and decides what can be raised, bound
 * or marked red. Requests only send a message; the maps change when the server's answer arrives,
 * after which the view is told and the red dot of the main menu is set again. Skills are keyed by
 * index, and slots store that index rather than the skill's id, so a binding stays valid when a
 * raise changes the id. Prices, limits and scores are worked out from the tables on each call.
 */
#include "shared/player/SkillManager.h"

#include "config/columns.h"
#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "host/LocalPlayer.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "shared/guides/GuideManager.h"
#include "shared/guides/GuideTask.h"
#include "shared/menu/MainMenuDotManager.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/player/Me.h"
#include "shared/player/Talents.h"
#include "shared/ways/JumpTarget.h"

namespace layer {
namespace SkillManager {
namespace {

struct State {
  std::map<int64_t, msg::Skill> skills;
  std::map<int64_t, int64_t> bound;
};
AccountState<State> state;

constexpr int64_t SkillFunction = 44;
constexpr int64_t LearningGuides[] = {1822, 2092};  // end with any answer to U2GS_StudySkill

void setSkillList(const List<msg::Skill>& skills) {
  // The list replaces what was known, so a skill that the server leaves out is gone. The view is
  // told last, once the map is complete.
  state->skills.clear();
  for (const auto& skill : skills) state->skills[skill.m_index] = skill;
  view.tell(&View::refreshSkillList);
}

void setBoundSkills(const List<msg::BindedSkill>& bound) {
  state->bound.clear();
  for (const auto& slot : bound) state->bound[slot.m_bind_index] = slot.m_skill_index;
  view.tell(&View::refreshBoundSkills);
}

void GS2U_SyncPlayerSkillList(const msg::GS2U_SyncPlayerSkillList&) {}

void GS2U_StudySkillResult(const msg::GS2U_StudySkillResult& reply) {
  // This comes before the result is looked at, so a refusal ends the guide too and the player is
  // not held in it.
  int64_t guide = ScriptCallHost::GetGuideId();
  if (contains(LearningGuides, guide)) {
    GuideTask::finishByGuide(guide);
    GuideManager::finishCurrent();
  }
  if (reply.m_result == 0) {
    setSkillList(reply.m_newSkillList);
    setBoundSkills(reply.m_bindedSkillList);
  } else refused(reply.m_result);
  updateMainMenuTip();
}

void GS2U_BindPlayerSkillResult(const msg::GS2U_BindPlayerSkillResult& reply) {
  if (reply.m_result == 0) setBoundSkills(reply.m_bindedSkillList);
  else refused(reply.m_result);
  updateMainMenuTip();
}

void GS2U_OneKeyStudySkillResult(const msg::GS2U_OneKeyStudySkillResult& reply) {
  if (reply.m_result == 0) {
    // The answer names only changes, so the map is patched in place and not cleared. An index that
    // is not among the learned skills is passed over. Slots need no update, as they hold indexes.
    for (const auto& change : reply.m_skillChangeList)
      if (auto skill = lookUp(state->skills, change.m_index)) {
        skill->m_skillID = change.m_newSkillID;
        skill->m_skillLevel = change.m_newSkillLevel;
      }
    view.tell(&View::refreshSkillList);
  } else refused(reply.m_result);
  updateMainMenuTip();
}

const Handlers handlers{
    GS2U_SyncPlayerSkillList, GS2U_StudySkillResult, GS2U_BindPlayerSkillResult, GS2U_OneKeyStudySkillResult};

enum SkillType : int64_t { worksByItself = 1, onButton = 2, doesBoth = 5 };
int64_t typeOf(const msg::Skill& skill) { return SkillData.Get(skill.m_skillID).orEmpty().SkillType; }
}  // namespace
// It stands outside the unnamed namespace because the header declares it for other files; the
// helpers around it stay private.
bool isActive(const msg::Skill& skill) { return typeOf(skill) == onButton || typeOf(skill) == doesBoth; }
namespace {
// A career may have several prices, of which the player pays one: the first that they can afford.
List<Cost> payableCosts(const SkillUpgRow& row) {
  List<Cost> costs;
  for (const auto& entry : row.CharaCons)
    if (const auto [career, currency, amount] = columns<3>(entry); career == PlayerInfo::me().career)
      costs.push_back({currency, amount});
  // With prices of 50 of one currency and 10 of another, and only the second affordable, the
  // second is returned. If none is affordable the first stays, so that there is still a price to
  // show. An empty list means that the table has no price for this career, and nextRaise() then
  // forbids the raise.
  const auto covered = lookUpIf(costs, &Cost::enough);
  if (covered) return {*covered};
  return costs.empty() ? costs : List<Cost>{costs[0]};
}
Raise nextRaise(const msg::Skill& skill) {
  const auto row = SkillData.Get(skill.m_skillID);
  const auto upgrade = SkillUpgData.Get(key(skill.m_skillLevel, skill.m_index));
  // Level and limit start out equal, which leaves nothing to raise. A skill without a row, without
  // an upgrade row for its present level, or that is not active keeps that state.
  Raise next{.level = skill.m_skillLevel, .most = skill.m_skillLevel};
  if (!row || !upgrade || !isActive(skill)) return next;
  next.most = row->SkillMinMaxLv[1];
  next.costs = payableCosts(*upgrade);
  next.allowed = PlayerInfo::me().level >= upgrade->NeedLv && !next.costs.empty();
  // Only a level that is too low gets a reason in words; a missing price leaves it unset.
  if (PlayerInfo::me().level < upgrade->NeedLv)
    next.why = ScriptCallHost::phrase("UpCareerPanel_NeedsLevel", upgrade->NeedLv);
  return next;
}

// Tables have the scores of a skill's lowest and highest level; in between it grows evenly.
int64_t score(const msg::Skill& skill) {
  auto row = SkillData.Get(skill.m_skillID);
  if (!row) return 0;
  // Of the pairs or triples in SkillScore, the entry that begins with 1 is used; without one the
  // skill scores 0.
  auto scores = lookUpIf(row->SkillScore, [](const auto& score) { return score[0] == 1; });
  if (!scores) return 0;
  const auto [lowest, highest] = columns<2>(row->SkillMinMaxLv);
  const auto [kind, first, last] = columns<3>(*scores);
  // Equal limits would make the division below one by zero.
  if (lowest == highest) return first;
  // With levels 1 to 11 and scores 100 to 200, level 4 gives 100 * 3 / 10 = 30, so 130. Fractions
  // are rounded down.
  double grown = static_cast<double>(last - first) * static_cast<double>(skill.m_skillLevel - lowest);
  return first + math::floor(grown / static_cast<double>(highest - lowest));
}

}  // namespace

const std::map<int64_t, msg::Skill>& learnedSkills() { return state->skills; }
const std::map<int64_t, int64_t>& skillsBySlot() { return state->bound; }
int64_t skillInSlot(int64_t slot) { return valueAt(state->bound, slot); }
int64_t slotOpensAt(int64_t slot) { return ScriptCallHost::GetGlobalSetupParam(str("Skillposition", slot)); }

bool isEmpty(int64_t slot) {  // the server names all slots that the player has
  // skillInSlot() gives 0 both for an empty slot and for one that was never told, so contains()
  // has to tell them apart.
  return state->bound.contains(slot) && !skillInSlot(slot) && PlayerInfo::me().level >= slotOpensAt(slot);
}

Raise nextRaise(int64_t index) {
  const auto skill = lookUp(state->skills, index);
  return skill ? nextRaise(*skill) : Raise();
}
void raiseSkill(int64_t index) { send(msg::U2GS_StudySkill{index}); }
void raiseAllSkills() { send(msg::U2GS_OneKeyStudySkill{}); }
// The checks run from the slot to the skill, so the player reads about a closed slot first. Only a
// binding that would change something is sent, and the slot keeps its old skill until the answer
// comes.
void bindSkill(int64_t slot, int64_t index) {
  const auto skill = lookUp(state->skills, index);
  if (PlayerInfo::me().level < slotOpensAt(slot)) return say("SkillPanel_OpensAt", slotOpensAt(slot));
  if (!skill || !isActive(*skill)) return say("SkillPanel_WorksByItself");
  if (skillInSlot(slot) == index) return say("SkillPanel_IsThere");
  send(msg::U2GS_BindPlayerSkill{slot, index});
}

bool canRaiseSkill(int64_t index) {
  return guarded([=] { return nextRaise(index).can(); });
}

bool canRaiseSkill() {
  return std::ranges::any_of(state->skills, [](const auto& skill) { return canRaiseSkill(skill.first); });
}

bool isRed() {
  // The lock is asked first: while the function is locked, neither an empty slot nor an affordable
  // raise shows red.
  return !GuideManager::isLocked(SkillFunction) && (std::ranges::any_of(places, isEmpty) || canRaiseSkill());
}
void updateMainMenuTip() { MainMenuDotManager::setSkillDot(isRed()); }

int64_t skillScore() {
  // Until the server has told of slot 1 the score counts as 0, even if skills are known already.
  if (!state->bound.contains(1)) return 0;
  int64_t total = 0;
  auto add = [&](const msg::Skill& skill) { total += guarded([&] { return score(skill); }); };
  // Active skills score through their slots, and those that work by themselves score without one.
  // A skill of type doesBoth that stands in a slot is added by both loops.
  for (int64_t slot : places)
    if (auto skill = lookUp(state->skills, skillInSlot(slot))) add(*skill);
  for (const auto& [index, skill] : state->skills)
    if (typeOf(skill) == worksByItself || typeOf(skill) == doesBoth) add(skill);
  return total;
}

// The page comes from p1 of the request. Talents::openPage() falls back to a career page, or to a
// message for page 2, when the talent feature is not there.
static const JumpTarget jump{
    {202, 203, 204, 205}, [](const JumpRequest& to) { Talents::openPage(to.p1, to.back); }};

}  // namespace SkillManager

MODULE("manager/SkillManager", SkillManager, knownAs("getBindedSkillListByCareer", skillsBySlot))

}  // namespace layer
