/*
 * Draws two pages about the gear of one god: a page with its weapon slots, and a page with its
 * holy places and their suits. On both, choose stores the god and redraws, and the drawing
 * functions then ask the manager for the current state. Presses change nothing here but the chosen
 * place: they open another screen or hand the request to the manager.
 */
#include "features/gods/GearPages.h"

#include "features/gods/DragonGodManager.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "screens/Children.h"
#include "shared/attributes/BattleValueManager.h"
#include "shared/attributes/EarnedAttributeManager.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/buying/PurchaseOffers.h"
#include "shared/growth/drawSkill.h"
#include "shared/screens/Sections.h"

namespace layer {

using namespace DragonGodManager;
using ScriptCallHost::phrase;

// The child Skill is the pattern: it is hidden, and a copy of it is drawn for each row. A row must
// hold at least one number, as its first is taken as the skill's id. The skill is always drawn at
// level 1.
void showSkills(Node parent, const Rows& skills) {
  Node pattern = parent.child("Skill");
  pattern.setActive(false);
  copyForEach(parent, pattern, skills, [](Node cell, const List<int64_t>& skill) {
    drawSkill(cell, {.skill = skill[0], .level = 1});
  });
}

Controls WeaponPage::controls() {
  return {
      {"Locked", says([] { return CommonNotice::unlockText(weaponsGate.functionId, true); }),
       showsWhile([] { return !weaponsAreOpen(); })},
      {"Btn_Preview", press(&WeaponPage::showPreview)},
      {"Btn_Preview/Text", label("DragonGodPanel_AllWeapons")},
      {"Slots", showsWhile(weaponsAreOpen),
       copies(
           "Slot", [] { return List<int64_t>{1, weaponTypes}; }, &WeaponPage::draw)},
  };
}
void WeaponPage::enable() {
  markWeaponsSeen(god_);
  on(&WeaponPage::GS2U_GrowthAttrSync);
  on(&WeaponPage::GS2U_GrowthAttrUpdate);
}
void WeaponPage::choose(int64_t god) {
  god_ = god;
  // While the page is hidden the player hasn't seen the new weapons, so their red dot must stay.
  // enable then marks them for the god chosen last.
  if (isShown()) markWeaponsSeen(god);
  redraw();
}
void WeaponPage::showPreview() {
  // Static, so the screen's definition outlives this call, while the screen may still be open.
  static const Screen<Sections> DragonGodWeaponPreviewPanel{
      .path = Sections::screen,
      .name = "DragonGodNewWeaponPrePanel",
      .chain = Chains::dragonGodScreens,
      .layer = 1,
      .later = true};
  List<Section> all;
  for (int64_t type = 1; type <= weaponTypes; ++type)
    for (int64_t itemId : weaponsOf(god_, type)) {
      // The record carries nothing but the item's id, because the preview also lists weapons that
      // the player doesn't have.
      Section weapon{
          .title = ScriptCallHost::GetItemName(itemId),
          .lines = Section::attributes(weaponAttributes({.m_cfg_id = itemId}), "+")};
      for (const auto& skill : DragonWeaponData.Get(itemId).orEmpty().Skill1)
        weapon.lines.push_back({skillName({.skill = skill[0], .level = 1})});
      all.push_back(std::move(weapon));
    }
  DragonGodWeaponPreviewPanel.Open(
      {.title = phrase("DragonGodPanel_AllWeapons"),
       .sections = std::move(all),
       .none = phrase("DragonGodPanel_NoWeapon")});
}
void WeaponPage::draw(Node slot, int64_t type) {
  const auto weapon = ItemBags::findStack(wornWeapon(god_, type));
  slot.child("Empty").setActive(!weapon);
  slot.child("Empty").setText(phrase("DragonGodPanel_NoWeapon"));
  slot.child("Worn").setActive(bool(weapon));
  if (weapon) {
    const auto& row = DragonWeaponData.Get(weapon->m_cfg_id).orEmpty();
    const WeaponSuit suit = suitOf(*weapon);
    slot.child("Worn/Name").setText(ScriptCallHost::GetItemName(weapon->m_cfg_id));
    slot.child("Worn/Score").setText(weaponScore(weapon->m_cfg_id));
    const PropertyList attributes = weaponAttributes(*weapon);
    slot.child("Worn/BattleValue").setText(BattleValueManager::battleValue(attributes));
    List<Section> sections{{.lines = Section::attributes(attributes, "+")}};
    // The weapon drawn here is itself worn, so a suit that isn't active counts as 1/2, never as
    // 0/2.
    if (!suit.attributes.empty())
      sections.push_back(
          {.title = phrase(suit.isBlessed ? "DragonGodPanel_BlessedSuit" : "DragonGodPanel_Suit", suit.name),
           .note = suit.isActive ? "2/2" : "1/2",
           .lines = Section::attributes(suit.attributes, "+")});
    // With a GrowID of 0 the section is left out. Otherwise the uid goes along, to tell this
    // weapon from others with the same item id.
    if (row.GrowID)
      sections.push_back(
          {.title = EarnedAttributeManager::nameOf(row.GrowID, weapon->m_id),
           .note = EarnedAttributeManager::conditionOf(row.GrowID, weapon->m_id)});
    showSections(slot.child("Worn/Sections"), sections);
    showSkills(slot.child("Worn/Skills"), row.Skill1);
  }
  slot.setRedPoint(isWeaponRed(god_, type));
  slot.onPress(whileHere([=, this] { DragonGodWeaponPanel.Open({god_, type}); }));
}

Controls HolyEquipPage::controls() {
  return {
      {"Places",
       copies(
           "Place", [] { return List<int64_t>{1, 2, 3, 4, 5, 6, 7, 8}; }, &HolyEquipPage::drawPlace)},
      {"BattleValue", says([this] { return BattleValueManager::battleValue(holyAttributes(god_, place_)); })},
      {"Suits", copies("Suit", &HolyEquipPage::suits, &HolyEquipPage::drawSuit)},
  };
}
List<int64_t> HolyEquipPage::suits() const {
  List<int64_t> sizes(holySuits.begin(), holySuits.end());
  // A size without a row for this god is left out. The others keep their order, on which the reply
  // to learning a skill relies.
  erase_if(sizes, [this](int64_t places) { return !DragonComboData.Get(key(god_, places)); });
  return sizes;
}
void HolyEquipPage::choose(int64_t god) {
  // Another god begins at place 1, while choosing the same god again keeps the place: with place 5
  // chosen, it stays 5.
  if (std::exchange(god_, god) != god) place_ = 1;
  redraw();
  activation_.redraw();
}
// The effect plays on the cell of the suit whose skill was learnt, found by its position in
// suits(): with sizes 2, 4 and 8, a reply for 8 picks child 2, counted from 0. Nothing plays after
// an error, for a god that is no longer chosen, or for a size that isn't listed.
void HolyEquipPage::GS2U_dg_eq_pos_skill_active_ret(const msg::GS2U_dg_eq_pos_skill_active_ret& reply) {
  const auto sizes = suits();
  const auto suit = std::ranges::find(sizes, reply.m_num);
  if (!reply.m_err_code && reply.m_dg_id == god_ && suit != sizes.end())
    learnt_.play("Prefabs/VFX/UI/Fx_UI_shengji_success", child("Suits").children().at(suit - sizes.begin()));
}
void HolyEquipPage::drawPlace(Node cell, int64_t place) {
  const Raise next = nextHoly(god_, place);
  cell.child("Name").setText(phrase(str("lssz_bw_", place)));
  cell.child("Active").setActive(next.level == 1);
  cell.child("Chosen").setActive(place == place_);
  cell.setRedPoint(next.can());
  cell.onPress(whileHere([=, this] {
    // Set before both redraws, since the cells and activation_ read it.
    place_ = place;
    redraw();
    activation_.redraw();
  }));
}
void HolyEquipPage::drawSuit(Node cell, int64_t places) {
  const Raise next = nextHolySkill(god_, places);
  const auto& row = DragonComboData.Get(key(god_, places)).orEmpty();
  PropertyList attributes;
  attributes.addRows(row.Attribute);
  cell.child("Name").setText(str(places, "/", holyPlaces));
  cell.child("Active").setActive(next.allowed);
  showSections(
      cell.child("Sections"), {{.title = row.ComboName, .lines = Section::attributes(attributes, "+")}});
  showSkills(cell.child("Skills"), row.Skill);
  Node learn = cell.child("Btn_Learn");
  // Once the skill is learnt the button goes, while the Active mark above stays, as it depends on
  // `allowed` alone.
  learn.setActive(!next.isFull() && next.allowed);
  learn.child("Text").setText(phrase("DragonGodPanel_Learn"));
  learn.setRedPoint(next.can());
  learn.onPress(whileHere([=, this] { activateHolySkill(god_, places); }));
}
RaisePage::Definition HolyEquipPage::raiseDefinition() {
  return {
      .button = "DragonGodPanel_Activate",
      .next = [this] { return nextHoly(god_, place_); },
      .ask = [this](const Raise&) { activateHoly(god_, place_); },
      .brings =
          [this] {
            // Before activation the pair is nothing and all, so everything that the place adds
            // shows as gain. Afterwards both are the same, and no gain is left.
            const PropertyList all = holyAttributes(god_, place_);
            return RaisePage::Gain{nextHoly(god_, place_).isFull() ? all : PropertyList(), all};
          }};
}

}  // namespace layer
