/*
 * Turns an artifact's record and the config tables into the titled lines that screens show. Small
 * lookups name its grade, its row, its gem types and its emblems; on these the section builders
 * rest, and summaryOf() puts the sections in order. Nothing is stored here, but the suit depends
 * on what ArtifactManager knows of the wearer, so its text can change while the record stays the
 * same.
 */
#include "shared/artifacts/ArtifactPages.h"

#include "core/textAndNumbers.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "shared/attributes/PropertiesCalculator.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/Markup.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"

namespace layer {

using namespace ArtifactManager;
using ScriptCallHost::phrase;

std::string gradeOf(const ArtifactRecord& artifact) {
  // Ten levels make a grade, up to 10: level 37 gives 3 and level 120 gives 10. Below level 10 the
  // grade is 0, which has a name of its own.
  const int64_t grade = std::min<int64_t>(artifact.m_level / 10, 10);
  return grade > 0 ? phrase(str("ArtifactLevelName", grade)) : phrase("初阶");
}
std::string nameOf(const ArtifactRecord& artifact) {
  return ItemDisplay::itemName(artifact.m_cfgID, artifact.m_character);
}
// The row depends on quality as well as on the item. Without one the result is an empty row, so
// callers that must tell the difference look in the table themselves.
const ArtifactConfRow& artifactRowOf(const ArtifactRecord& artifact) {
  return ArtifactConfData.Get(key(artifact.m_cfgID, artifact.m_character)).orEmpty();
}

// What an artifact adds by itself, and with others of its suit

List<Section::Line> attributesOf(const ArtifactRecord& artifact) {
  struct Attribute {
    std::string_view name;
    GrowthAttribute growth;
  };
  constexpr Attribute attack[] =
      {{"AttributeName19", GrowthAttribute::Fire},
       {"AttributeName20", GrowthAttribute::Cold},
       {"AttributeName21", GrowthAttribute::Thunder}},
                      defence[] = {
                          {"AttributeName22", GrowthAttribute::DefFire},
                          {"AttributeName23", GrowthAttribute::DefCold},
                          {"AttributeName24", GrowthAttribute::DefThunder}};
  // By prefix from 1, then by type: prefix 2 on an artifact of defence reads [1][1],
  // "AttributeName28".
  constexpr std::string_view prefixes[][2] = {
      {"AttributeName25", "AttributeName26"},
      {"AttributeName29", "AttributeName28"},
      {"AttributeName15", "AttributeName16"}};
  const int64_t type = typeOf(artifact), prefix = artifact.m_prefixNum;
  // The types index the table above, so others must leave before it is read.
  if (type != 1 && type != 2) return {};
  List<Section::Line> lines;
  for (const Attribute& each : type == 1 ? attack : defence)
    lines.push_back(
        {phrase(each.name), str(math::floor(PropertiesCalculator::ofArtifact(artifact, each.growth)))});
  if (prefix >= 1 && prefix <= std::ssize(prefixes))
    if (std::string value = PropertiesCalculator::prefixText(artifact); !value.empty())
      lines.push_back({phrase(prefixes[prefix - 1][type - 1]), value});
  return lines;
}

std::optional<Section> suitOf(const ArtifactRecord& artifact, bool inSummary) {
  // The suit's level is the grade, here without its limit of 10, plus the quality in a summary or
  // else the row's ALevel. Level 37 with quality 4 gives 3 + 4 = 7; with an ALevel of 2 it gives
  // 5.
  const int64_t prefix = artifact.m_prefixNum,
                level = artifact.m_level / 10 +
                        (inSummary ? artifact.m_character : artifactRowOf(artifact).ALevel);
  // A suit starts at two pieces, so a missing row for two means that there is no suit to show. Its
  // name and MaxNum serve for the larger counts as well.
  const auto smallest = ArtifactSuitData.Get(key(prefix, level, 2));
  if (!prefix || !smallest) return {};
  Section suit{
      .title = Markup::inColourOf(
          artifact.m_character, inSummary ? phrase("{0}套装", phrase(smallest->Name))
                                          : phrase("{0}{1}套装", gradeOf(artifact), phrase(smallest->Name)))};
  const int64_t worn = suitPieces(artifact.m_equipmentID), most = std::min<int64_t>(smallest->MaxNum, slots);
  for (int64_t count = 2; count <= most; ++count) {
    const std::string caption = phrase(inSummary ? "{0}件套" : "{0}件套装激活", count),
                      bonus = phrase(ArtifactSuitData.Get(key(prefix, level, count)).orEmpty().Desc);
    // Bonuses that the wearer has reached are green. With three pieces on and a MaxNum of 4, the
    // lines for 2 and 3 are green and that for 4 is plain. An artifact that nobody wears has no
    // green lines.
    if (count <= worn) suit.lines.push_back({Markup::inGreen(caption), Markup::inGreen(bonus)});
    else suit.lines.push_back({caption, bonus});
  }
  return suit;
}

// What potencies, gems and emblems add

Section::Line lineOf(const msg::EquipmentRecord::PoteList& potency) {
  const auto& row = ArtifactPotencyData.Get(key(potency.m_num, potency.m_level)).orEmpty();
  return {phrase(row.Name), phrase(row.Desc)};
}
int64_t gemTypeOf(const ArtifactRecord& artifact, int64_t slot) {
  const auto& conf = artifactRowOf(artifact);
  // The table has three gem columns. Any other slot gives 0, which callers take for a slot without
  // gems.
  const int64_t types[] = {conf.GemType1, conf.GemType2, conf.GemType3};
  return slot >= 0 && slot < std::ssize(types) ? types[slot] : 0;
}
std::string gemText(int64_t type, int64_t item, int64_t level) {
  return str(GemTypes::attributeText(type), "+", math::floor(PropertiesCalculator::ofGem(type, item, level)));
}
Emblem emblemOf(const ArtifactRecord& artifact, int64_t slot) {
  // The slot isn't checked here: it must be within m_armsList.
  const auto& emblem = artifact.m_armsList[slot];
  const auto& row =
      ArmsData.Get(key(emblem.m_id, typeOf(artifact), std::min<int64_t>(slot, 1), emblem.m_level)).orEmpty();
  return {row.Param2, row.Character, phrase(row.Name), phrase(row.Desc)};
}

static Section propertiesOf(const ArtifactRecord& artifact) {
  constexpr int64_t elements = 3;  // the lines of attributesOf() before that of the prefix
  // On these items the line of the prefix has a label of its own.
  constexpr std::pair<int64_t, std::string_view> labels[] = {
      {108001001, "AttributeName25"}, {108001002, "AttributeName26"}, {108001003, "AttributeName27"},
      {108002001, "AttributeName28"}, {108002002, "AttributeName29"}, {108002003, "AttributeName30"}};
  Section properties{.title = phrase("ArtifactPanel_Properties"), .lines = attributesOf(artifact)};
  for (const auto& [item, label] : labels)
    if (item == artifact.m_cfgID) {
      // Cuts off the line that attributesOf() may have added for the prefix, or it would appear
      // twice under two labels.
      properties.lines.resize(elements);
      properties.lines.push_back({phrase(label), PropertiesCalculator::prefixText(artifact)});
    }
  return properties;
}
static Section potenciesOf(const ArtifactRecord& artifact) {
  Section potencies{.title = phrase("ArtifactPanel_Potencies")};
  // Potencies without a row are left out, since lineOf() would give them an empty line.
  for (const auto& potency : artifact.m_poteList)
    if (ArtifactPotencyData.Get(key(potency.m_num, potency.m_level)))
      potencies.lines.push_back(lineOf(potency));
  return potencies;
}
static Section gemsOf(const ArtifactRecord& artifact) {
  Section gems{.title = phrase("ArtifactPanel_Gems")};
  // The player is told of a missing row, and the section is still built from what gemTypeOf()
  // gives.
  if (!ArtifactConfData.Get(key(artifact.m_cfgID, artifact.m_character)))
    say("镶嵌配置为空:{0}", artifact.m_cfgID);
  for (int64_t slot = 0; slot < artifact.m_gemList.size(); ++slot) {
    const auto& gem = artifact.m_gemList[slot];
    const int64_t type = gemTypeOf(artifact, slot);
    // A slot of type 0 adds no line even if a gem is recorded in it. An empty slot with a type
    // names the gem that it takes.
    if (type && gem.m_itemDataID)
      gems.lines.push_back(
          {ItemDisplay::itemName(gem.m_itemDataID), gemText(type, gem.m_itemDataID, gem.m_level)});
    else if (type) gems.lines.push_back({GemTypes::gemName(type), phrase("ArtifactPanel_Empty")});
  }
  return gems;
}
static Section emblemsOf(const ArtifactRecord& artifact) {
  Section emblems{.title = phrase("ArtifactPanel_Emblems")};
  for (int64_t slot = 0; slot < artifact.m_armsList.size(); ++slot) {
    const Emblem emblem = emblemOf(artifact, slot);
    // An id of 0 is an empty slot. It still gets a line, so there are as many lines as slots.
    if (artifact.m_armsList[slot].m_id)
      emblems.lines.push_back({Markup::inColourOf(emblem.quality, emblem.name), emblem.text});
    else emblems.lines.push_back({phrase("没有镶嵌纹章")});
  }
  return emblems;
}
List<Section> summaryOf(const ArtifactRecord& artifact) {
  List<Section> all{propertiesOf(artifact)};
  if (auto suit = suitOf(artifact, true)) all.push_back(*suit);
  all.push_back(potenciesOf(artifact));
  // Gems and emblems are left out when they have no lines, while the potencies above keep their
  // title even with nothing under it.
  for (const Section& place : {gemsOf(artifact), emblemsOf(artifact)})
    if (!place.lines.empty()) all.push_back(place);
  return all;
}

}  // namespace layer
