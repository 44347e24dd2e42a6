#pragma once
#include "schema/DragonGodManager.h"
#include "schema/EarnedAttributeManager.h"
#include "screens/Page.h"
#include "shared/screens/Effect.h"
#include "shared/screens/KeptChoice.h"
#include "shared/screens/RaisePage.h"

namespace layer {

// Two pages of the gods' screen: the weapons and the holy equipment of the chosen god.

void showSkills(Node parent, const Rows& skills);  // rows of a table: a skill's id comes first

struct WeaponPage final : Page {
  using Page::Page;
  void choose(int64_t god);

 private:
  Controls controls() override;
  void enable() override;
  void GS2U_GrowthAttrSync(const msg::GS2U_GrowthAttrSync& /*news*/) { redraw(); }
  void GS2U_GrowthAttrUpdate(const msg::GS2U_GrowthAttrUpdate& /*news*/) { redraw(); }
  void draw(Node slot, int64_t type);
  void showPreview();

  int64_t god_ = 0;
};

class HolyEquipPage final : public Page {
 public:
  using Page::Page;
  void choose(int64_t god);

 private:
  Controls controls() override;
  void awake() override { activation_.turnOn(true); }
  void enable() override { on(&HolyEquipPage::GS2U_dg_eq_pos_skill_active_ret); }
  void disable() override { learnt_.end(); }
  void GS2U_dg_eq_pos_skill_active_ret(const msg::GS2U_dg_eq_pos_skill_active_ret& reply);
  void drawPlace(Node cell, int64_t place);
  List<int64_t> suits() const;
  void drawSuit(Node cell, int64_t places);
  RaisePage::Definition raiseDefinition();

  int64_t god_ = 0, place_ = 1;
  Effect learnt_;
  KeptChoice kept_{*this, "Holy/Places", place_};
  RaisePage activation_{*this, "Activation", raiseDefinition()};
};

}  // namespace layer
