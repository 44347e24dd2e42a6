/*
 * Works out what casting brings to a worn piece's place: which lines are open, how good a rolled
 * value is, whether another cast or a higher dan is possible, and what all holies add together. A
 * WornPlace carries the input: its piece picks the unlock rows, while its holy, place number and
 * dan pick the config row of the rolls. Results are computed anew from config at each call, and
 * castOn() and raiseDanOf() just send a request without touching local data.
 */
#include "features/deepholies/cast.h"

#include <ranges>

#include "config/columns.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/Markup.h"
#include "shared/cells/Prefabs/Attributes.h"
#include "shared/player/DayMarks.h"

namespace layer::DeepHolyManager {
namespace {

// castIsRed() and markCastSeen() have to use the same key, or the dot would stay red after the
// player has seen it.
constexpr std::string_view dayMark = "DeepHolyMrg_CastOneRedPoint";

// Each row is read as line, open flag and rank. Without a piece the shared empty rows come back,
// so callers can loop without a check; they are static because the result is a reference.
const Rows& unlocks(const WornPlace& spot) {
  static const Rows none{};
  return spot.piece ? advanceRow(*spot.piece).TagUnlock : none;
}

// The dan is part of the key, so raising it switches the line to another row. A missing row gives
// an empty one, and then the lists read from it are empty too.
const DeepHolyBaptizeAtrrRow& rolls(const WornPlace& spot, int64_t line) {
  return DeepHolyBaptizeAtrrData.Get(key(spot.holy, spot.place.m_pos, line, spot.place.m_dan)).orEmpty();
}
// The quality serves as an index, so it must be 0 to 4; 5 or -1 gives no rows instead of reading
// past the array.
const Rows& column(const DeepHolyBaptizeAtrrRow& row, int64_t quality) {
  static const Rows none{};
  const Rows* const columns[]{&row.Attri0, &row.Attri1, &row.Attri2, &row.Attri3, &row.Attri4};
  return quality < 0 || quality >= std::ssize(columns) ? none : *columns[quality];
}
// Keeps the table's order, on which rangeOf() and fullRange() rely: they treat the first quality
// apart from the others.
List<int64_t> qualities(const DeepHolyBaptizeAtrrRow& row) {
  List<int64_t> all;
  for (const auto& entry : row.QualityRandom)
    if (!entry.empty()) all.push_back(entry[0]);
  return all;
}
// A list, because one column may name the same attribute more than once.
List<CastRange> ranges(const DeepHolyBaptizeAtrrRow& row, int64_t quality, int64_t attribute) {
  List<CastRange> all;
  for (const auto& [ofAttribute, least, most] : rowsOf<3>(column(row, quality)))
    if (ofAttribute == attribute) all.push_back({attribute, least, most, quality});
  return all;
}
// If the column doesn't have the attribute, the range is 0 to 0 but keeps attribute and quality,
// so a caller can still show name and colour.
CastRange firstRange(const DeepHolyBaptizeAtrrRow& row, int64_t quality, int64_t attribute) {
  const auto all = ranges(row, quality, attribute);
  return all.empty() ? CastRange{.attribute = attribute, .quality = quality} : all[0];
}

// Places count from 1. Spots without a piece are skipped, so a visitor may use spot.piece without
// checking it.
template <class Visit>
void forEachWorn(const Visit& visit) {
  for (int64_t holy : allHolies())
    for (int64_t place = 1; place <= places; ++place)
      if (const WornPlace spot = spotAt(holy, place); spot.piece) visit(spot);
}

}  // namespace

// The unlock rows of the worn piece decide which lines exist, and the rolled values are joined to
// them. Without a piece the list is empty, even if the place still has cast lines.
List<CastLine> castLines(const WornPlace& spot) {
  List<CastLine> lines;
  for (const auto& [line, isOpen, rank] : rowsOf<3>(unlocks(spot))) {
    lines.push_back({.number = line, .isOpen = isOpen != 0, .rank = rank});
    const auto& all = spot.place.m_cast_list;
    // Matched by the line's number, so the order of m_cast_list doesn't matter.
    const auto cast = lookUp(all, line, &msg::DeepHolyCastLine::m_pos);
    if (cast) lines.back().cast = *cast;
  }
  return lines;
}
// Closed means an unlock row with a flag of 0. A line without a row isn't closed, and
// castAttributes() counts it.
bool isLineClosed(const WornPlace& spot, int64_t line) {
  return std::ranges::any_of(unlocks(spot), [=](const auto& unlock) {
    return unlock.size() > 1 && unlock[0] == line && !unlock[1];
  });
}

// ---- the attributes that casting can bring ----

std::string CastRange::text() const {
  return str(
      Prefabs::attributeValueText(attribute, least), "~", Prefabs::attributeValueText(attribute, most));
}
// The line's quality is the one whose range has its value, or else the first.
CastRange rangeOf(const WornPlace& spot, const msg::DeepHolyCastLine& cast) {
  // The first listed quality is left out of the search because it can only be the fallback. Both
  // bounds belong to a range: with 10~20 in the second quality and 21~30 in the third, a value of
  // 21 gives the third. Where ranges overlap, the quality listed earlier wins.
  const auto& row = rolls(spot, cast.m_pos);
  for (int64_t quality : qualities(row) | std::views::drop(1))
    for (const CastRange& range : ranges(row, quality, cast.m_index))
      if (range.least <= cast.m_value && cast.m_value <= range.most) return range;
  return firstRange(row, 0, cast.m_index);
}
// Widens the first quality's range by those of the later ones: 10~20 and 15~40 give 10~40. The
// result keeps the first quality, so its `quality` says nothing about the rolled value.
CastRange fullRange(const WornPlace& spot, const msg::DeepHolyCastLine& cast) {
  const auto& row = rolls(spot, cast.m_pos);
  const auto listed = qualities(row);
  if (listed.empty()) return {.attribute = cast.m_index};
  CastRange all = firstRange(row, listed[0], cast.m_index);
  for (int64_t quality : listed | std::views::drop(1))
    for (const CastRange& range : ranges(row, quality, cast.m_index)) {
      all.least = std::min(all.least, range.least);
      all.most = std::max(all.most, range.most);
    }
  return all;
}
// The columns Attri0 to Attri4 are numbered by quality. Only here the column with the place's number counts.
bool canBeCast(const WornPlace& spot, int64_t line) {
  // A place number outside 0 to 4 has no column, so the answer there is false.
  return !column(rolls(spot, line), spot.place.m_pos).empty();
}
Section castPreview(const WornPlace& spot, int64_t line) {
  const auto& row = rolls(spot, line);
  List<CastRange> all;
  for (int64_t quality : qualities(row))
    for (const auto& roll : column(row, quality))
      if (roll.size() > 2 && (roll.size() == 3 || roll[3]))  // with a weight of 0 it never comes
        all.push_back({roll[0], roll[1], roll[2], quality});
  // The negative quality puts the best first, then the lower attribute number: quality 3 with
  // attribute 7 comes before quality 2 with attribute 1. Equal entries stay in table order.
  std::ranges::stable_sort(
      all, {}, [](const CastRange& range) { return std::pair(-range.quality, range.attribute); });
  Section section{.title = ScriptCallHost::phrase(str("DeepHoly_Text25_", line))};
  for (const CastRange& range : all)
    section.lines.push_back(
        {ItemDisplay::attributeName(range.attribute), Markup::inColourOf(range.quality, range.text())});
  return section;
}

// ---- the dan, a place's level of casting ----

double castScore(const List<msg::DeepHolyCastLine>& lines) {
  // Attri is the amount of the attribute that is worth Score points: a value of 50 with Attri 100
  // and Score 30 adds 15. Whole-number division would make that 0, hence the doubles. Attributes
  // without a row or with Attri 0 are skipped, which also avoids dividing by zero.
  double score = 0;
  for (const auto& line : lines)
    if (const auto& worth = DeepHolyBaptizeScoreData.Get(line.m_index).orEmpty(); worth.Attri)
      score += double(line.m_value) / double(worth.Attri) * double(worth.Score);
  return score;
}
LookupResult<DeepHolyBaptizeDanRow> danOf(const WornPlace& spot) {
  return DeepHolyBaptizeDanData.Get(key(spot.holy, spot.place.m_pos, spot.place.m_dan));
}

namespace {
// A condition is a kind and the least value for it. A kind that the dan doesn't list counts as not
// met, so nextDan() needs a rank condition and a score condition in the row.
bool isMet(const WornPlace& spot, DanNeeds kind, double has) {
  return std::ranges::any_of(danOf(spot).orEmpty().Condition, [=](const auto& need) {
    return need.size() > 1 && need[0] == kind && double(need[1]) <= has;
  });
}
}  // namespace

bool scoreSuffices(const WornPlace& spot) {
  return isMet(spot, scoreOfCast, castScore(spot.place.m_cast_list));
}
// Locking is refused just when everything comes together: the dan has a row, the worn piece
// reaches the rank from the first condition, and the attribute's score row has Lock 0. If one of
// these is missing, the player may lock.
bool canLock(const WornPlace& spot, int64_t attribute) {
  const auto dan = danOf(spot);
  const auto& needs = dan.orEmpty().Condition;
  const int64_t rank = needs.empty() || needs[0].size() < 2 ? 0 : needs[0][1];
  const bool isBound = dan && spot.piece && spot.piece->m_rank >= rank;
  const auto worth = DeepHolyBaptizeScoreData.Get(attribute);
  return !isBound || !worth || worth->Lock;
}

// A dan of 3 with conditions gives a `most` of 4; without conditions `most` equals `level`, so
// there is no step left. `piece` is tested first because its rank is read right after. No costs
// are set.
Raise nextDan(const WornPlace& spot) {
  const auto& [place, piece, holy] = spot;
  const bool isHighest = danOf(spot).orEmpty().Condition.empty();  // the highest dan has no conditions
  return {
      .level = place.m_dan,
      .most = isHighest ? place.m_dan : place.m_dan + 1,
      .allowed = piece && place.m_pos <= growingPlaces && isMet(spot, rankOfPiece, double(piece->m_rank)) &&
                 scoreSuffices(spot)};
}
// Casting has no level of its own, so `most` is simply 1. The price row depends on `locked` and
// the dan, and at least one line of the piece must be open.
Raise nextCast(const WornPlace& spot, int64_t locked) {
  const auto cost = DeepHolyBaptizeExpendData.Get(key(locked, spot.place.m_dan));
  return {
      .most = 1,
      .allowed = spot.place.m_pos <= growingPlaces &&
                 std::ranges::any_of(
                     unlocks(spot), [](const auto& unlock) { return unlock.size() > 2 && unlock[1]; }),
      .costs = firstCost(cost.orEmpty().RefineItem)};
}
// A possible dan raise takes precedence: as long as nextDan() can go ahead, casting shows no dot.
bool castIsRed(const WornPlace& spot) {
  return nextCast(spot).can() && ServerValueManager::isNewDayFor(dayMark) && !nextDan(spot).can();
}
// The mark is set before the event goes out, so listeners that ask castIsRed() again already get
// the new answer.
void markCastSeen() {
  ServerValueManager::markToday(dayMark);
  eventHub::emit(changed);
}

void castOn(int64_t holy, int64_t place, const List<int64_t>& locked) {
  send(msg::U2GS_DeepHolyEquipCast{.m_holy_id = holy, .m_pos = place, .m_lock_list = locked});
}
void raiseDanOf(const WornPlace& spot) { send(msg::U2GS_DeepHolyCastDanUp{{spot.holy, spot.place.m_pos}}); }

// ---- attributes of all holies together ----

PropertyList baseAttributes() {
  // Adds the row of each unlocked holy's present rank and grade, not the rows of earlier stages,
  // and then the worn pieces.
  PropertyList sum;
  for (int64_t id : allHolies()) {
    const Holy holy = holyOf(id);
    if (holy.isUnlocked)
      sum.addRows(DeepHolyAdvanceData.Get(key(id, holy.m_rank, holy.m_grade)).orEmpty().Attr);
  }
  forEachWorn([&](const WornPlace& spot) { sum.add(attributes(*spot.piece)); });
  return sum;
}
PropertyList castAttributes() {
  // A closed line keeps its rolled value but adds nothing while the piece is too low.
  PropertyList sum;
  forEachWorn([&](const WornPlace& spot) {
    for (const auto& line : spot.place.m_cast_list)
      if (!isLineClosed(spot, line.m_pos)) sum.add(line.m_index, double(line.m_value));
  });
  return sum;
}

void openAttributes() {
  using ScriptCallHost::phrase;
  Sections all{.title = phrase("DragonFire_AllAttributes")};
  // Returns whether a section was added, so that the caller can put a substitute text in its
  // place. Values of 0 or less are dropped before counting.
  auto add = [&](const PropertyList& sum, std::string_view title) {
    PropertyList some;
    for (const auto& [id, value] : sum)
      if (value > 0) some.add(id, value);
    if (some.size() < 2) return false;  // a single attribute gets no section
    all.sections.push_back({phrase(title), "", Section::attributes(some)});
    return true;
  };
  if (!add(baseAttributes(), "DeepHoly_Text65"))
    all.sections.push_back({.title = phrase("DragonFire_GivesNothing")});
  // The result is ignored here: without cast attributes the section is simply absent.
  add(castAttributes(), "DeepHoly_Text25");

  Section gathers{.title = phrase("DeepHoly_Text34")};
  forEachWorn([&](const WornPlace& spot) {
    // `places` is the number of places and so also the number of the last one, the one whose piece
    // can have gathering percentages.
    if (spot.place.m_pos != places) return;
    const std::string name =
        str(ScriptCallHost::GetItemName(spot.piece->m_cfg_id),
            phrase("Equip_StarLevle_Text26", spot.piece->m_star), phrase("："));
    for (const auto& gather : gathering(spot.piece->m_cfg_id))
      if (!gather.value.empty()) gathers.lines.push_back({name + gather.text, "+" + gather.value});
  });
  if (!gathers.lines.empty()) all.sections.push_back(gathers);
  DeepHolyAttributesPanel.Open(all);
}

}  // namespace layer::DeepHolyManager
