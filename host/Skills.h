#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace ScriptCallHost {

// What a skill, a buff or an attribute shows; the fallback without a row.
std::string GetSkillSkillIcon(int64_t skillId, std::string_view fallback = {});
std::string GetSkillSkillNameString(int64_t skillId);
std::string GetSkillSkillInfoString(int64_t skillId, std::string_view fallback = {});
std::string GetBuffInfoString(int64_t buffId);  // what it does
std::string GetAttributeInfoInfoStringWithInfoCorr(int64_t attributeId);
std::string GetAttrStr(int64_t attributeId, int64_t value);  // as values of that attribute are shown

}  // namespace ScriptCallHost
