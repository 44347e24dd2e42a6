/*
 * Adds up what souls give and shows it: the attributes of one soul at its place, those of a whole
 * constellation, and the bonds between worn souls. The sum of a constellation takes its pieces
 * from wornBy, then adds the bonds, which bonds() collects by calling bondsOf once for each group
 * of equal order, quality and kind. sectionsOf turns bonds into lines of text, and openBonds shows
 * these together with the sum. Nothing is kept between calls, so each one reads the worn pieces
 * anew.
 */
#include "core/textAndNumbers.h"
#include "features/constellations/StarSouls.h"
#include "host/Texts.h"
#include "shared/attributes/BattleValueManager.h"
#include "shared/cells/Markup.h"
#include "shared/equipment/EquipManager/EquipManager.h"

namespace layer {

using EquipManager::asProperties, ScriptCallHost::phrase;

namespace ConstellationManager {
namespace {

auto groupOf(const LinePiece& piece) {
  return std::tuple(piece.m_order, piece.m_quality, kindOf(piece.m_part));
}

List<const LinePiece*> wornBy(int64_t constellationId) {
  List<const LinePiece*> pieces;
  if (const auto constellation = find(constellationId))
    for (const auto& slot : constellation->m_star_soul)
      if (const auto piece = worn({constellationId, slot.m_position})) pieces.push_back(&*piece);
  return pieces;
}

}  // namespace

// With constellationId 0 the levels are left out, so a soul that is worn nowhere counts with its
// base, random and beyond attributes alone.
PropertyList attributes(const LinePiece& piece, const WornAt& at) {
  PropertyList all;
  soulLine.add(all, soulLine.base(piece.m_cfg_id), piece.m_order);
  if (const Place place{at.constellationId, at.slot.m_position}; place.constellationId)
    for (Improvement improvement : growths)
      all.add(attributesFrom(improvement, place, levelOf(improvement, at.slot), &piece));
  PropertyList random;  // if several raise the same attribute, only the last one counts
  for (const auto& prop : soulLine.props(piece.m_rand_prop, piece.m_order))
    random.set(prop.m_index, double(prop.m_value));
  // The random ones were gathered in a list of their own because set() replaces a value: on `all`
  // it would wipe out the base and the levels of that attribute.
  all.add(random);
  all.add(asProperties(soulLine.props(piece.m_beyond_prop, piece.m_order)));
  return all;
}

PropertyList attributes(const Constellation& constellation) {
  PropertyList all;
  for (auto piece : wornBy(constellation.id)) all.add(attributes(*piece));
  // Just the star's attributes depend on isActive; souls and their bonds count in an inactive
  // constellation too.
  if (constellation.isActive)
    all.add(asProperties(
        ConstellationStarData.Get(key(constellation.id, constellation.m_star)).orEmpty().AttrAdd));
  for (const Bond& bond : bonds(constellation.id))
    if (bond.isActive()) all.add(bond.attributes);
  return all;
}

// The piece only names the group and needn't be worn, so `parts` may be empty. Every number that
// has a row gives a bond, active or not: with three such souls worn, those for 2 and 3 are active
// and both count, and the one for 5 isn't.
List<Bond> bondsOf(const LinePiece& piece, int64_t constellationId) {
  List<Bond> all;
  const int64_t kind = kindOf(piece.m_part);
  std::set<int64_t> parts;
  for (const LinePiece* other : wornBy(constellationId))
    if (groupOf(*other) == groupOf(piece)) parts.insert(other->m_part);
  for (int64_t number : {2, 3, 5})
    if (const auto row = ConstellationStrAwardData.Get(key(piece.m_order, piece.m_quality, kind, number)))
      all.push_back({piece.m_order, piece.m_quality, kind, number, parts, asProperties(row->Attribute)});
  return all;
}

List<Bond> bonds(int64_t constellationId) {
  List<Bond> all;
  // One soul stands for its whole group. Without this list, three souls of a group would add the
  // same bonds three times.
  List<decltype(groupOf({}))> known;
  for (auto piece : wornBy(constellationId)) {
    if (contains(known, groupOf(*piece))) continue;
    known.push_back(groupOf(*piece));
    for (const Bond& bond : bondsOf(*piece, constellationId)) all.push_back(bond);
  }
  return all;
}

// The names of all parts that the bond may have, with the worn ones in another colour.
static std::string partNames(const Bond& bond) {
  // kindOf leaves five of these ten: parts 1 to 5 for attack, 6 to 10 for defence.
  constexpr int64_t parts = 10;
  std::string names;
  for (int64_t part = 1; part <= parts; ++part)
    if (kindOf(part) == bond.kind)
      names +=
          str(names.empty() ? "" : "  ",
              (bond.worn.contains(part) ? Markup::inTipBrown : Markup::inTipGrey)(partName(part)));
  return names;
}

List<Section> sectionsOf(const List<Bond>& bonds) {
  List<Section> sections;
  for (const Bond& bond : bonds) {
    // The count stops at what the bond needs: with four souls worn, the bond for 3 reads 3/3 and
    // the one for 5 reads 4/5.
    Section section{
        .title =
            phrase("XZJibanPanel_Bond", bond.order, qualityText(bond.quality), attackOrDefence(bond.kind)),
        .note = str(std::min<int64_t>(std::ssize(bond.worn), bond.number), "/", bond.number),
        .lines = Section::attributes(bond.attributes, "+")};
    for (auto& line : section.lines) line.mark = bond.isActive() ? Section::shining : Section::locked;
    // Goes in after the loop, so the line of part names gets no mark.
    section.lines.insert(section.lines.begin(), {.text = partNames(bond)});
    sections.push_back(std::move(section));
  }
  return sections;
}

void openBonds(int64_t constellationId) {
  const auto constellation = find(constellationId);
  if (!constellation) return;
  const PropertyList all = attributes(*constellation);
  Sections shown{
      .title = phrase("XZJibanPanel_Title"),
      .sections = sectionsOf(bonds(constellationId)),
      .none = phrase("XZJibanPanel_None"),
      .battleValue = str(BattleValueManager::battleValue(all))};
  if (!all.empty())
    shown.sections.push_back({.title = phrase("XZJibanPanel_Sum"), .lines = Section::attributes(all, "+")});
  StarSoulBondPanel.Open(shown);
}

}  // namespace ConstellationManager
}  // namespace layer
