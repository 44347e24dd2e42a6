/*
 * Draws the heroes of the shown profile: the fighting positions, the assistants under each, and
 * the bonds of every fighter who has some. All of it is read from shownProfile() at each drawing,
 * and nothing is kept in between. Positions and assistant places open at certain levels of that
 * player, and a locked one is treated as if nobody stood there. Since the nodes are used again for
 * the next player, each step also clears or hides what an earlier drawing left.
 */
#include "features/people/PlayerProfileManager.h"
#include "features/people/PlayerProfilePages.h"
#include "host/Items.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/RedPoint.h"
#include "shared/cells/Prefabs/Attributes.h"
#include "shared/cells/Prefabs/Cells.h"
#include "shared/cells/Prefabs/Colours.h"
#include "shared/cells/Prefabs/loadOnce.h"

namespace layer {

using PlayerProfileManager::shownProfile;
using ScriptCallHost::GetItemName, ScriptCallHost::phrase;

namespace {

// Together they make 12 assistant places, which are numbered throughout and not anew for each
// position.
constexpr int64_t positions = 4, assistantsOfEach = 3;

template <class All>
auto numbered(const All& all, int64_t number) {  // counted from 1; empty past the end
  // Only the upper end is checked, so the number must be at least 1. Past the end a default value
  // comes back; for a hero its item id is 0, which callers take as nobody.
  return number <= std::ssize(all) ? all[size_t(number - 1)] : typename All::value_type{};
}

// The text names the partner hero, Param2, with the quality or the stars that Param3 asks for. It
// is empty if that hero has no name or the bond is of another kind.
std::string bondText(const FetterRow& bond) {
  enum Kind : int64_t { quality = 1, stars };
  const std::string name = GetItemName(bond.Param2);
  if (name.empty()) return {};
  if (bond.Param1 == quality)
    return ScriptCallHost::GetStringWithParams(
        bond.Desc, Prefabs::inHeroColour(name, bond.Param2, bond.Param3));
  if (bond.Param1 == stars)
    return ScriptCallHost::GetStringWithParams(bond.Desc, Prefabs::starsText(bond.Param3) + name);
  return {};
}

std::set<int64_t> activeBonds(const msg::BattleHero& hero) {
  // A set, so a bond that is sent twice counts once, and the numbers come out in ascending order.
  std::set<int64_t> active;
  for (const auto& bond : hero.m_fetterIDList) active.insert(bond.m_numb);
  return active;
}

// Lines that tell the hero's bonds, the active ones first.
List<std::string> bondsOf(const msg::BattleHero& hero) {
  List<std::string> lines;
  auto add = [&](std::string_view colour, const FetterRow& bond) {
    lines.push_back(str("<color=", colour, ">", phrase("【{0}】{1}", bond.Name, bondText(bond)), "</color>"));
  };
  const auto active = activeBonds(hero);
  for (int64_t number : active)
    if (auto bond = FetterData.Get(key(hero.m_itemDataID, number))) add("#C32E03", *bond);
    else lines.push_back({});
  constexpr int64_t hiddenType = 9;
  // Bonds of a hero are numbered without gaps, so the first missing or hidden one ends the walk.
  // Active numbers are skipped before the lookup and can't end it. With rows 1 to 3 and only 2
  // active, the lines come in the order 2, 1, 3.
  for (int64_t number = 1; number <= 100; ++number) {
    if (active.contains(number)) continue;
    const auto bond = FetterData.Get(key(hero.m_itemDataID, number));
    if (!bond || bond->FetterType == hiddenType) break;
    add("#BCA98C", *bond);
  }
  return lines;
}

bool opensLater(std::string_view place, int64_t number) {
  // The place is open from the very level in the setup: for 30 it is locked at level 29 and open
  // at 30.
  return ScriptCallHost::GetGlobalSetupParam(str(place, number)) > shownProfile().m_battleInfo.m_level;
}

msg::BattleHero fighterAt(int64_t position) {  // nobody while the position is locked
  if (opensLater("BattleGrid", position)) return {};
  return numbered(shownProfile().m_battleInfo.m_heroList, position);
}

// A part of the page that has a prefab of its own.
Node part(Node place, std::string_view prefab) {
  return Prefabs::loadOnce(place, prefab, str("UI/Prefabs/CheckTeamPanel/", prefab));
}

void showHero(Node place, const msg::BattleHero& hero) {
  place.child("Level").setText(hero.m_itemDataID ? str(hero.m_level) : std::string());
  Node cell = place.child("Hero");
  // Without a hero the cell is emptied, or the one drawn before would stay.
  if (hero.m_itemDataID) Prefabs::addHeroCell(cell, hero.m_itemDataID, hero.m_star, hero.m_awaken);
  else trimChildren(cell, 0);
}

// Needs at least one bond, as the first line is read without a check; showBonds() skips heroes who
// have none.
void drawBonds(Node block, const msg::BattleHero& hero, const List<std::string>& bonds) {
  constexpr double height = 30;
  block.child("Text_HeroName")
      .setText(Prefabs::inHeroColour(GetItemName(hero.m_itemDataID), hero.m_itemDataID, hero.m_chara));
  const Node first = block.child("Text_Fetter");  // the others are copies of it
  first.setActive(true);
  first.setText(bonds[0]);
  int64_t number = 2;
  // Copies are named by their number, so a later drawing finds them again. The third line stands
  // at -90, and a block of three lines is 120 high.
  for (; number <= bonds.size(); ++number) {
    const Node line = childNamed(block, first, str(number));
    line.setActive(true);
    line.setText(bonds[number - 1]);
    line.setPosition({first.position().x, -height * double(number), 0});
  }
  // The count goes on from where the lines ended: after five lines a drawing with three hides 4
  // and 5.
  for (; block.hasChild(str(number)); ++number) block.child(str(number)).setActive(false);
  block.setSize({block.size().width, height * double(bonds.size() + 1)});
}
void showBonds(Node grid) {  // a block for each hero who has some
  int64_t blocks = 0;
  for (int64_t position = 1; position <= positions; ++position) {
    const auto hero = fighterAt(position);
    const auto bonds = hero.m_itemDataID ? bondsOf(hero) : List<std::string>();
    if (bonds.empty()) continue;
    // Blocks are named by how many came before and not by position. If only positions 1 and 3 have
    // bonds, they get blocks 0 and 1 with no gap, and the trimming below removes the rest.
    const Node block = Prefabs::loadOnce(grid, str(blocks), "UI/Prefabs/TeamPanels/TeamFetterItem");
    if (!block) continue;
    ++blocks;
    drawBonds(block, hero, bonds);
  }
  trimChildren(grid, blocks);
}

}  // namespace

Controls LineUpPage::controls() {
  return {
      {"Active", says([] {
         size_t active = 0;
         for (int64_t position = 1; position <= positions; ++position)
           if (const auto hero = fighterAt(position); hero.m_itemDataID) active += activeBonds(hero).size();
         return phrase("已激活{0}条羁绊", active);
       })},
      {"Positions", rows(positions, [this](Node row, int64_t index) { drawPosition(row, index + 1); })},
      {"Bonds", Trait{.draw = showBonds}},
  };
}

void LineUpPage::drawPosition(Node row, int64_t position) {
  const Node node = part(row, "CheckTeamBattle");
  const bool isLocked = opensLater("BattleGrid", position);
  const msg::BattleHero hero = fighterAt(position);
  node.child("Title").setText(phrase(str("Main_force", position)));
  node.child("Lock").setActive(isLocked);
  node.child("Text_NotUsed")
      .setText(
          isLocked ? phrase("{0}级激活", ScriptCallHost::GetGlobalSetupParam(str("BattleGrid", position)))
                   : std::string());
  node.child("Back").setSprite(
      hero.m_itemDataID ? "UniversalTextures/Half_YXliangkuang" : "UniversalTextures/Half_YXankuang");
  node.setGrey(isLocked);
  const Node place = node.child("Hero");
  if (hero.m_itemDataID) showHero(part(place, "CheckTeamBattleHero"), hero);
  else trimChildren(place, 0);

  // A locked position shows no assistants, whatever their own levels say.
  node.child("Assistants").setRows(isLocked ? 0 : assistantsOfEach, [=](Node cell, int64_t index) {
    const Node assistant = part(cell, "CheckTeamAssistHero");
    const auto& assists = shownProfile().m_battleInfo.m_assistData;
    // The first assistant of position 2 has number 4, and the last of position 4 has number 12.
    const int64_t number = (position - 1) * assistantsOfEach + index + 1;
    // This is the lock of the assistant's own place and hides the outer variable of that name,
    // which concerns the position.
    const bool isLocked = opensLater("Deputyhero", number);
    const int64_t level = isLocked ? 0 : numbered(assists.m_assistLevelList, number);
    assistant.child("Lock").setActive(isLocked);
    assistant.setGrey(isLocked);
    assistant.child("Title").setText(
        str(phrase(str("Bench_position", number)), level > 0 ? str("+", level) : std::string()));
    showHero(assistant, isLocked ? msg::BattleHero{} : numbered(assists.m_assistHeroList, number));
  });
}

}  // namespace layer
