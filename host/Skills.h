#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace layer::ScriptCallHost {

// What players read about a skill, a buff or an attribute; `fallback` if no table has it.
std::string GetSkillSkillIcon(int64_t skillId, std::string_view fallback = {});  // in "Textures/png/skill"
std::string GetSkillSkillNameString(int64_t skillId);
std::string GetSkillSkillInfoString(int64_t skillId, std::string_view fallback = {});
std::string GetSkillSkillInfoString(int64_t skillId, int64_t level);  // as it is at that level; 0: in general
std::string GetSkillCorrSkillInfoString(int64_t correctionId, int64_t level);
// The text of a skill, or of a change to a skill ("Corr"). What differs from the other one, if any, is
// marked.
std::string GetSkillSkillInfoString_SkillShowPanel(
    int64_t skillId, int64_t level, int64_t otherId = 0, int64_t otherLevel = 0);
std::string GetSkillCorrSkillNameString(int64_t correctionId);
std::string GetSkillCorrSkillInfoString_SkillShowPanel(int64_t correctionId, int64_t otherId = 0);
std::string GetBuffInfoString(int64_t buffId);      // what the buff does
int64_t GetBuffCorrSkillCharacter(int64_t buffId);  // its quality
std::string GetAttributeInfoInfoStringWithInfoCorr(int64_t attributeId);
// The value as players read it: some attributes are shares.
std::string GetAttrStr(int64_t attributeId, int64_t value);

}  // namespace layer::ScriptCallHost
