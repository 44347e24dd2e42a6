/*
 * Holds the player's skills and what lies in the bound slots, as the server tells them, and works
 * out from both what can be raised and what the skills are worth. Replies to studying and binding
 * change the state, tell the view and then run checkMainMenuTip(), which sets the menu's tag for
 * an open empty slot or a skill that can be raised. Slots refer to skills by index and not by
 * skill ID, so a skill can change its ID as it is raised without being bound again.
 */
#include "features/player/SkillManager.h"

#include "core/ModuleState.h"
#include "core/helper.h"
#include "core/message.h"
#include "features/guides/GuideManager.h"
#include "features/guides/GuideTask.h"
#include "features/menu/MainMenuTipManager.h"
#include "features/player/PlayerInfo.h"
#include "host/LocalPlayer.h"
#include "host/Setup.h"
#include "shared/notices/say.h"

namespace SkillManager {
namespace {

struct State {
  std::map<int64_t, msg::Skill> skills;
  // Slot to skill index, where 0 marks a slot with nothing in it.
  std::map<int64_t, int64_t> binded;
};
AccountState<State> state;

constexpr int64_t SkillFunction = 44;
constexpr int64_t Slots[] = {1, 2, 3};
constexpr int64_t LearningGuides[] = {1822, 2092};  // end with the first skill learned

void setSkillList(const List<msg::Skill>& skills) {
  state->skills.clear();
  for (const auto& skill : skills) state->skills[skill.m_index] = skill;
  view.tell(&View::refreshSkillList);
}

void setBindedSkillList(const List<msg::BindedSkill>& binded) {
  state->binded.clear();
  for (const auto& slot : binded) state->binded[slot.m_bind_index] = slot.m_skill_index;
  view.tell(&View::refreshBindedSkillList);
}

void GS2U_SyncPlayerSkillList(const msg::GS2U_SyncPlayerSkillList&) {}

void GS2U_StudySkillResult(const msg::GS2U_StudySkillResult& reply) {
  int64_t guide = ScriptCallHost::GetGuideId();
  if (contains(LearningGuides, guide)) {
    GuideTask::finishByGuide(guide);
    GuideManager::FinishiCur();
  }
  if (reply.m_result == 0) {
    setSkillList(reply.m_newSkillList);
    setBindedSkillList(reply.m_bindedSkillList);
  } else refused(reply.m_result);
  checkMainMenuTip();
}

void GS2U_BindPlayerSkillResult(const msg::GS2U_BindPlayerSkillResult& reply) {
  if (reply.m_result == 0) setBindedSkillList(reply.m_bindedSkillList);
  else refused(reply.m_result);
  checkMainMenuTip();
}

void GS2U_OneKeyStudySkillResult(const msg::GS2U_OneKeyStudySkillResult& reply) {
  if (reply.m_result == 0) {
    // The reply names the skills that changed, so the map is patched rather than replaced; an
    // index it doesn't hold is passed over, and the bound slots need no update.
    for (const auto& change : reply.m_skillChangeList)
      if (auto skill = state->skills.find(change.m_index); skill != state->skills.end()) {
        skill->second.m_skillID = change.m_newSkillID;
        skill->second.m_skillLevel = change.m_newSkillLevel;
      }
    view.tell(&View::refreshSkillList);
  } else refused(reply.m_result);
  checkMainMenuTip();
}

const Handlers handlers{
    GS2U_SyncPlayerSkillList, GS2U_StudySkillResult, GS2U_BindPlayerSkillResult, GS2U_OneKeyStudySkillResult};

bool canBeRaised(const msg::Skill& skill) {
  auto row = SkillData.Get(skill.m_skillID);
  auto upgrade = SkillUpgData.Get(key(skill.m_skillLevel, skill.m_index));
  if (!row || !upgrade || (row->SkillType != 2 && row->SkillType != 5)) return false;
  // The second entry of SkillMinMaxLv is the highest level, so a skill already there can't be
  // raised.
  if (skill.m_skillLevel >= row->SkillMinMaxLv[1] || PlayerInfo::me().level < upgrade->NeedLv) return false;
  // Each cost reads career, coin type, amount. One affordable entry for the player's career is
  // enough; entries for other careers don't count.
  return std::ranges::any_of(upgrade->CharaCons, [](const auto& cost) {
    return cost[0] == PlayerInfo::me().career && PlayerInfo::getCoinCountByType(cost[1]) >= cost[2];
  });
}

bool isEmpty(int64_t slot) {  // and open; one that the server never told of is neither
  auto binded = state->binded.find(slot);
  return binded != state->binded.end() && binded->second == 0 && PlayerInfo::me().level >= slotOpensAt(slot);
}

// A skill that grows evenly between the scores of its lowest and its highest level.
int64_t score(const msg::Skill& skill) {
  auto row = SkillData.Get(skill.m_skillID);
  if (!row) return 0;
  auto scores = std::ranges::find_if(row->SkillScore, [](const auto& score) { return score[0] == 1; });
  if (scores == row->SkillScore.end()) return 0;
  int64_t lowest = row->SkillMinMaxLv[0], highest = row->SkillMinMaxLv[1];
  int64_t first = (*scores)[1], last = (*scores)[2];
  // With a single level there is nothing to grow over, and the division below would be by zero.
  if (lowest == highest) return first;
  // Scores 100 and 400 for levels 1 and 11 give level 4 a score of 100 + floor(300 * 3 / 10) =
  // 190.
  double grown = static_cast<double>(last - first) * static_cast<double>(skill.m_skillLevel - lowest);
  return first + math::floor(grown / static_cast<double>(highest - lowest));
}

}  // namespace

const std::map<int64_t, msg::Skill>& getSkillListByCareer() { return state->skills; }
const std::map<int64_t, int64_t>& getBindedSkillListByCareer() { return state->binded; }
int64_t slotOpensAt(int64_t slot) { return ScriptCallHost::GetGlobalSetupParam(str("Skillposition", slot)); }

bool checkCondition(int64_t index) {
  auto skill = state->skills.find(index);
  return skill != state->skills.end() && guarded([&] { return canBeRaised(skill->second); });
}

bool checkCondition() {
  return std::ranges::any_of(state->skills, [](const auto& skill) { return checkCondition(skill.first); });
}

// A locked skill function keeps the tag off, whatever the slots and skills say.
void checkMainMenuTip() {
  MainMenuTipManager::setSkillTag(
      !GuideManager::IsLock(SkillFunction) && (std::ranges::any_of(Slots, isEmpty) || checkCondition()));
}

int64_t getSkillScore() {
  // Without an entry for slot 1 the score is 0, even if skills are known.
  if (!state->binded.contains(1)) return 0;
  int64_t total = 0;
  auto add = [&](const msg::Skill& skill) { total += guarded([&] { return score(skill); }); };
  for (int64_t slot : Slots)
    if (auto binded = state->binded.find(slot); binded != state->binded.end() && binded->second > 0)
      if (auto skill = state->skills.find(binded->second); skill != state->skills.end()) add(skill->second);
  // Learned skills of types 1 and 5 count without having to be bound.
  for (const auto& [index, skill] : state->skills)
    if (auto row = SkillData.Get(skill.m_skillID); row && (row->SkillType == 1 || row->SkillType == 5))
      add(skill);
  return total;
}

}  // namespace SkillManager

MODULE("manager/SkillManager", SkillManager)
