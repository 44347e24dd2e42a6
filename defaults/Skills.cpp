/*
 * Looks up the names, icons and descriptions of skills, corrections, buffs and attributes by id,
 * in config tables or among the named texts. Overloads that take more numbers drop them and pass
 * the id on. Calls between these functions go through weak symbols, so an engine that replaces one
 * of them changes the answers of those that forward to it.
 */
#include "host/Skills.h"
#include "host/Texts.h"
#include "schema/Prefabs.h"
#include "schema/Skill.h"
#include "schema/SkillManager.h"

namespace layer::ScriptCallHost {

[[gnu::weak]] std::string GetSkillSkillIcon(int64_t skillId, std::string_view fallback) {
  // Only a missing row gives the fallback. A row whose icon is empty gives the empty icon.
  auto row = SkillBaseData.Get(skillId);
  return row ? row->Icon : std::string(fallback);
}
[[gnu::weak]] std::string GetSkillSkillNameString(int64_t skillId) {
  return phrase(SkillBaseData.Get(skillId).orEmpty().Name);
}
[[gnu::weak]] std::string GetSkillSkillInfoString(int64_t skillId, std::string_view fallback) {
  auto row = SkillData.Get(skillId);
  return row ? row->SkillInfo : std::string(fallback);
}
[[gnu::weak]] std::string GetSkillSkillInfoString(int64_t skillId, int64_t) {
  return GetSkillSkillInfoString(skillId);
}
[[gnu::weak]] std::string GetSkillCorrSkillInfoString(int64_t correctionId, int64_t) {
  return GetSkillCorrSkillInfoString_SkillShowPanel(correctionId);
}
[[gnu::weak]] std::string GetSkillSkillInfoString_SkillShowPanel(int64_t skillId, int64_t, int64_t, int64_t) {
  return GetSkillSkillInfoString(skillId);
}
[[gnu::weak]] std::string GetSkillCorrSkillNameString(int64_t correctionId) {
  return phrase(SkillCorrData.Get(correctionId).orEmpty().Name);
}
[[gnu::weak]] std::string GetSkillCorrSkillInfoString_SkillShowPanel(int64_t correctionId, int64_t) {
  // The name is put together from the prefix and the id, as "SkillCorrInfo12" for correction 12.
  return GetStringByName(str("SkillCorrInfo", correctionId));
}
[[gnu::weak]] std::string GetAttributeInfoInfoStringWithInfoCorr(int64_t attributeId) {
  auto row = AttributeInfoData.Get(attributeId);
  return row ? row->InfoString : "";
}
[[gnu::weak]] int64_t GetBuffCorrSkillCharacter(int64_t) { return {}; }
[[gnu::weak]] std::string GetBuffInfoString(int64_t buffId) {
  return GetStringByName(str("BuffInfo", buffId));
}
// The attribute is ignored, so the value comes out as a plain number.
[[gnu::weak]] std::string GetAttrStr(int64_t, int64_t value) { return str(value); }

}  // namespace layer::ScriptCallHost
