/*
 * Builds the texts of a trophy's tips and opens the panel with them. showTips() has card()
 * describe the trophy in question and, if the player wears a different one, that one too, so both
 * reach the panel together. card() keeps the grade and stage it is given, takes level and stamps
 * from the player's own trophy, and only then has the sections built, because these read all four
 * values from the same Trophy.
 */
#include "config/columns.h"
#include "features/ladder/trophies/LadderTrophyManagerPrivate.h"

#include "core/textAndNumbers.h"
#include "host/Skills.h"
#include "host/Texts.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/ItemDisplay/Skills.h"
#include "shared/cells/Markup.h"
#include "shared/cells/Prefabs/Attributes.h"

namespace layer {

using ScriptCallHost::phrase;

// Tells all about a trophy, section by section.
namespace LadderTrophyManager {
namespace {

// Skills of type 2 have their description under another lookup than the rest, though both take the
// same number and level.
std::string skillText(const SkillOffer& skill) {
  constexpr int64_t correction = 2;
  return skill.type == correction ? ScriptCallHost::GetSkillCorrSkillInfoString(skill.skill, skill.level)
                                  : ScriptCallHost::GetSkillSkillInfoString(skill.skill, skill.level);
}
// Zero gives an empty text, so the attribute line ends after its main value. Fractions are cut:
// 12.7 is shown as 12.
std::string bonus(double value) {
  return value ? Markup::inGreen(phrase("1v1Cup_Doc71", math::floor(value))) : std::string();
}
Section::Line attributeLine(int64_t id, double value, std::string_view more = {}) {
  return {phrase(
      "1v1Cup_Doc70", ItemDisplay::attributeName(id), Prefabs::attributeValueText(id, math::floor(value)),
      more)};
}

// Adds two lines for each skill: its name with a note, then its description. The note depends on
// ownership first, so a trophy the player lacks never counts as being at the top. The limit for
// the top is read from the row of grade 1, whatever grade is shown.
void addSkills(const Trophy& shown, Section& skills, Section& soul) {
  const bool isTop = shown.grade >= gradeRow(shown.cup, 1).RareTypeLimit;
  for (const Skill& skill : skillsOf(shown.cup, shown.grade)) {
    const std::string level = !owned(shown.cup) ? phrase("1v1Cup_Doc65")
                              : isTop           ? phrase("1v1Cup_Doc66")
                                                : phrase("1v1Cup_Doc67", skill.now.level);
    const int64_t quality = ItemDisplay::lookOf(skill.now.type, skill.now.skill).quality;
    auto& lines = (skill.isSoul ? soul : skills).lines;
    lines.push_back(
        {.text = Markup::inColourOf(quality, skillName(skill.now)) + level,
         .skillKind = skill.now.type,
         .skill = skill.now.skill});
    lines.push_back({skillText(skill.now)});
  }
}
// The stage gives the base value, the grade's addition is summed into it, and the level's stands
// apart in green. With 100 from the stage, 20 from the grade and 5 from the level, the line has
// 120 and a bonus of 5. Only attributes listed for the stage get a line.
Section baseSection(const Trophy& shown) {
  const bool isOwned = bool(owned(shown.cup));
  Section base{phrase("1v1Cup_Doc68"), isOwned ? phrase("1v1Cup_Doc69") : std::string()};
  PropertyList grades, levels;
  grades.addRows(gradeRow(shown.cup, shown.grade).AttrAdd);
  if (isOwned) levels.addRows(LMatch1v1CupLevelData.Get(shown.level).orEmpty().AttrAdd);
  for (const auto& [id, value] :
       rowsOf<2>(LMatch1v1CupData.Get(key(shown.cup, shown.stage)).orEmpty().AttrBase))
    base.lines.push_back(attributeLine(id, double(value) + grades[id], bonus(levels[id])));
  return base;
}
// Stamps become active in the order of their numbers: with 2 stamps, sections 1 and 2 are active,
// while 3 and later ones are grey and locked.
Section stampSection(const Trophy& shown, int64_t number) {
  const bool isActive = number <= shown.stamps;
  Section section{
      isActive ? stampName(number) : Markup::inTipGrey(stampName(number) + phrase("1v1Cup_Doc78")),
      isActive ? phrase("1v1Cup_Doc77") : std::string()};
  for (const auto& [id, value] :
       rowsOf<2>(LMatch1v1CupMarkData.Get(key(shown.cup, number)).orEmpty().AttrAdd)) {
    Section::Line line = attributeLine(id, double(value));
    if (!isActive) line = {.text = Markup::inTipGrey(line.text), .mark = Section::locked};
    section.lines.push_back(line);
  }
  return section;
}

// A trophy of that grade and stage, with the level and the stamps of the player's own.
PieceCard card(Trophy shown) {
  const Trophy own = trophy(shown.cup);
  const bool isOwned = bool(owned(shown.cup));
  shown.level = own.level;
  shown.stamps = own.stamps;

  Section skills{phrase("1v1Cup_Doc59"), phrase("1v1Cup_Doc60")},
      soul{phrase("1v1Cup_Doc61"), phrase("1v1Cup_Doc62")};
  addSkills(shown, skills, soul);
  PieceCard card{
      .cell = {.m_itemId = gradeRow(shown.cup, shown.grade).ShowID},
      .name = colouredName(shown),
      .facts =
          {phrase(isOwned ? "1v1Cup_Doc55" : "1v1Cup_Doc56"),
           phrase("1v1Cup_Doc58", gradeName(shown.grade), shown.stage), phrase("1v1Cup_Doc57", shown.level)},
      .battleValue = battleValue(shown),
      .isWorn = worn() == shown.cup && isOwned,
      .sections = {skills, soul, baseSection(shown), {.title = phrase("1v1Cup_Doc72")}},
      .foot = phrase("1v1Cup_Doc79", shown.cup, cupName(shown.cup))};
  for (int64_t number = 1; number <= stamps; ++number) card.sections.push_back(stampSection(shown, number));
  return card;
}

}  // namespace

void showTips(const Trophy& trophy) {
  PieceTips tips{.piece = card(trophy)};
  // The second card is left out when the player wears this very trophy or owns none under the worn
  // number. The namespace is spelt out because the parameter hides the function trophy().
  if (worn() != trophy.cup && owned(worn())) tips.worn = card(LadderTrophyManager::trophy(worn()));
  LadderTrophyTipsPanel.Open(tips);
}

}  // namespace LadderTrophyManager
}  // namespace layer
