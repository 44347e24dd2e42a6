/*
 * Lists the weapons that fit one slot of a god, and wears the one that the player presses. Show
 * stores the god and the weapon type, from which weapons() builds the list anew on each call.
 */
#include "features/gods/DragonGodManager.h"
#include "features/gods/GearPages.h"
#include "host/Items.h"
#include "screens/PanelScript.h"
#include "shared/screens/Sections.h"

namespace layer {

using namespace DragonGodManager;

namespace {

// The player chooses a weapon of one type for a god.
class WeaponPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&WeaponPanel::Close)},
        {"Title", label("DragonGodPanel_Weapons")},
        {"None", label("DragonGodPanel_NoWeapon"), showsWhile([this] { return weapons().empty(); })},
        {"List", copies("Weapon", &WeaponPanel::weapons, &WeaponPanel::draw)},
    };
  }
  void enable() override { redrawsOn(godsChanged); }

  List<msg::BagItemRecord> weapons() const {
    List<msg::BagItemRecord> all = weaponsFor(choice_.god, choice_.type);
    // Only the weapon in this very slot is dropped. If it is the single fitting one that the
    // player has, the list is empty and None shows.
    erase_if(
        all, [this](const auto& weapon) { return weapon.m_id == wornWeapon(choice_.god, choice_.type); });
    return all;
  }
  void draw(Node cell, const msg::BagItemRecord& weapon) {
    cell.child("Name").setText(ScriptCallHost::GetItemName(weapon.m_cfg_id));
    cell.child("Icon").setItemIcon(weapon.m_cfg_id);
    cell.child("Score").setText(weaponScore(weapon.m_cfg_id));
    showSections(cell.child("Sections"), {{.lines = Section::attributes(weaponAttributes(weapon), "+")}});
    showSkills(cell.child("Skills"), DragonWeaponData.Get(weapon.m_cfg_id).orEmpty().Skill1);
    // The uid is copied, since `weapon` is a reference that the press may outlive. The panel
    // closes whether or not the weapon could be worn.
    cell.onPress(whileHere([this, uid = weapon.m_id] {
      wear(uid);
      Close();
    }));
  }

  WeaponChoice choice_;

 public:
  void Show(const WeaponChoice& choice) { choice_ = choice; }
};

}  // namespace

SCREEN(DragonGodWeaponPanel, WeaponPanel)

}  // namespace layer
