/*
 * Turns attributes, skills, heroes and mounts into the texts, numbers and icons that screens show,
 * from config tables and the host's texts. For attributes, a global setting assigns each id a way
 * of display, and both the text and the number of a value start from that way. The counts of
 * pieces are worked out from the star tables.
 */
#include "shared/cells/Prefabs/Attributes.h"

#include "config/columns.h"
#include "core/textAndNumbers.h"
#include "host/Setup.h"
#include "host/Skills.h"
#include "host/Texts.h"
#include "schema/Prefabs.h"
#include "shared/cells/ConfigTexts.h"

namespace layer::Prefabs {
namespace {
// How an attribute's value shows. shareOfItself: as value / (10000 + value).
enum Way { plain, percent, shareOfItself };
// An id that the setting doesn't list shows as a plain number.
int64_t displayWayOf(int64_t attributeId) {
  for (const auto& [id, way] : rowsOf<2>(ScriptCallHost::GetGlobalSetupTextParam2("AttributeShowWay")))
    if (id == attributeId) return way;
  return plain;
}
// What counts as 100%. A value of 2500 is 25% of 10000, but as a share of itself it is 2500 /
// 12500, or 20%.
int64_t wholeOf(int64_t way, int64_t value) { return way == shareOfItself ? math::sum(10000, value) : 10000; }
}  // namespace

std::string attributeValueText(int64_t attributeId, int64_t value) {
  int64_t way = displayWayOf(attributeId);
  return way == plain ? str(value) : ScriptCallHost::GetPercent(value, wholeOf(way, value));
}

double attributeNumber(int64_t attributeId, int64_t value) {
  switch (const int64_t way = displayWayOf(attributeId)) {
    case percent: return double(value) / 100;
    // Rounds down to whole percents, then gives a fraction: 5000 makes 33.33, then 33, then 0.33.
    case shareOfItself: return std::floor(100 * double(value) / double(wholeOf(way, value))) / 100;
    default: return double(value);
  }
}

// The type decides which table the id belongs to, as the same id may be in several. An unknown
// type or a missing row gives "".
std::string skillIcon(int64_t type, int64_t id) {
  if (type == skill) return ScriptCallHost::GetSkillSkillIcon(id);
  if (auto row = SkillFixData.Get(id); row && type == skillCorrection) return row->Icon;
  if (auto row = AttributeInfoData.Get(id); row && type == attribute) return row->Icon;
  return "";
}

std::string starsText(int64_t stars) {
  constexpr std::string_view texts[] = {"一星", "二星", "三星", "四星", "五星",
                                        "六星", "七星", "八星", "九星"};
  return stars >= 1 && stars <= std::ssize(texts) ? ScriptCallHost::phrase(texts[stars - 1]) : "";
}
std::string raceName(int64_t race) { return ConfigTexts::textOfKey(str("Hero_race", race)); }
std::string heroTypeName(int64_t type) { return ConfigTexts::textOfKey(str("Hero_type", type)); }
// Adds up the steps below the star that a hero starts with: for a StarIniti of 3 these are the
// rows of stars 0, 1 and 2.
int64_t heroPiecesNeeded(int64_t heroId) {
  const int64_t first = HeroStarsData.Get(key(heroId, 0)).orEmpty().StarIniti;
  int64_t pieces = 0;
  for (const auto& row : HeroStarsData.rows())
    if (row.ID == heroId && row.Star < first) pieces = math::sum(pieces, row.ItemNum);
  return pieces;
}
// The second number of the first needed item at star 0, or 0 if nothing is listed.
int64_t mountPiecesNeeded(int64_t mountId) {
  const auto& needs = MountStarData.Get(key(mountId, 0)).orEmpty().NeedItem;
  return needs.empty() ? 0 : needs[0][1];
}

}  // namespace layer::Prefabs
