/*
 * Refines one potency slot of the artifact with a second artifact as material. renew() picks a
 * slot and clears the material; the player can then tap another slot or pick a material, and each
 * choice redraws the page so that the colours of the offered potencies follow. refine() checks the
 * choice and sends the request but changes nothing itself: after the server's consent the panel
 * calls show(), which renews the page.
 */
#include "core/textAndNumbers.h"
#include "host/Texts.h"
#include "schema/teams_base.h"
#include "shared/artifacts/ArtifactPages.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/Markup.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/CurrencyItem.h"

namespace layer {

using namespace ArtifactManager;
using ScriptCallHost::phrase;
using Potency = msg::EquipmentRecord::PoteList;

Controls ArtifactPotencyPage::controls() {
  return {
      {"Own", copies(
                  "OwnPotency", [this] { return artifact().m_poteList; }, &ArtifactPotencyPage::drawOwn)},
      {"Btn_Material", press(&ArtifactPotencyPage::choose)},
      {"Btn_Material/Text",
       says([this] { return find(material_) ? nameOf(material()) : phrase("ArtifactPanel_PutIn"); })},
      {"Material", showsWhile([this] { return bool(find(material_)); })},
      {"Material/Icon", itemIcon([this] { return material().m_cfgID; })},
      {"Material/Frame",
       Trait{[this](Node frame) { ItemDisplay::colourFrame(frame, material().m_character); }}},
      {"Material/Potencies",
       copies(
           "GivenPotency", [this] { return material().m_poteList; }, &ArtifactPotencyPage::drawGiven)},
      {"Material/Cost",
       says([this] { return isAffordable() ? Markup::inGreen(str(cost())) : Markup::inRed(str(cost())); })},
      {"Material/Coins", itemIcon(CurrencyItem::coins)},
      {"Material/Btn_Cancel", quits([this] {
         material_ = 0;
         redraw();
       })},
      {"Material/Btn_Cancel/Text", label("CANCEL")},
      {"Btn_Refine", press(&ArtifactPotencyPage::refine)},
      {"Btn_Refine/Text", label("ArtifactPanel_Refine")},
  };
}

// Chooses the first empty slot, or slot 0 if none is empty: potencies 12, 0, 0 give slot 1, and
// 12, 7, 9 give slot 0.
void ArtifactPotencyPage::renew() {
  const auto& own = artifact().m_poteList;
  const auto free = std::ranges::find(own, 0, &Potency::m_num);
  slot_ = free == own.end() ? 0 : free - own.begin();
  material_ = 0;
}

// Level and factor are those of the artifact being refined, not of the material. A part of a coin
// costs a whole one, so 33 * 1.1 = 36.3 costs 37; rounding to two decimals must come first, or 50
// * 1.1 would cost 56.
int64_t ArtifactPotencyPage::cost() const {
  const double exact =
      teams_baseData.Get(artifact().m_level).orEmpty().ArtiCons * artifactRowOf(artifact()).Value;
  return math::ceil(rounded(exact, 2));  // 50 * 1.1 is a hair above 55
}
bool ArtifactPotencyPage::isAffordable() const { return Cost{CurrencyItem::coins, cost()}.enough(); }

void ArtifactPotencyPage::drawOwn(Node row, const Potency& potency, int64_t slot) {
  const Section::Line line =
      potency.m_num ? lineOf(potency) : Section::Line{Markup::inGrey(phrase("ArtiText6"))};
  row.child("Name").setText(line.text);
  row.child("Text").setText(line.value);
  row.child("Chosen").setActive(slot == slot_);
  row.onPress(whileHere([=, this] {
    slot_ = slot;
    redraw();
  }));
}
// The chosen slot is about to be replaced, so it doesn't count as a double: with own potencies 5,
// 8, 0 and slot 1 chosen, an offered 8 is green and an offered 5 is grey.
void ArtifactPotencyPage::drawGiven(Node row, const Potency& potency) {
  const auto& own = artifact().m_poteList;
  bool isDouble = false;  // the artifact has this potency in another slot, so it can't get it
  for (int64_t slot = 0; slot < own.size(); ++slot)
    isDouble |= slot != slot_ && own[slot].m_num == potency.m_num;
  const auto colour = isDouble ? Markup::inGrey : Markup::inGreen;
  const Section::Line line = potency.m_num ? lineOf(potency) : Section::Line();
  row.child("Name").setText(colour(line.text));
  row.child("Text").setText(colour(line.value));
}

void ArtifactPotencyPage::choose() {
  const ArtifactRecord& own = artifact();
  List<ArtifactRecord> fitting;
  // Material must be another artifact of the same type, without gems and at most one step of
  // m_character lower: for an artifact at 4, those at 3 and above fit.
  for (const auto& [id, other] : all()) {
    const bool holdsGem =
        std::ranges::any_of(other.m_gemList, [](const auto& gem) { return gem.m_itemDataID; });
    if (id != id_ && typeOf(other) == typeOf(own) && other.m_character >= own.m_character - 1 && !holdsGem)
      fitting.push_back(other);
  }
  openPicker(ArtifactPickPanel, fitting, whileHere([this](int64_t id) {
               // Closing the list without a choice keeps the material picked before.
               if (!id) return;
               material_ = id;
               redraw();
             }));
}
void ArtifactPotencyPage::refine() {
  if (!find(material_)) return say("请选择炼化的神器");
  if (!isAffordable()) return say("铜币不足");
  // The request takes its values now, so a confirmation sends the slot and material that the
  // question was about, even if the page's choice has changed since.
  const auto refines = [request = msg::U2GS_ArtiReplacePote{
                            .m_equipmentID = id_, .m_poteIndex = slot_, .m_removeEquipmentID = material_}] {
    send(request);
  };
  if (!placeOf(material_)) return refines();
  CommonNotice::askToConfirm(
      phrase("ArtifactPanel_UsesWorn", nameOf(material())),
      whileHere(unlessChanged([this] { return std::pair(id_, cost()); }, refines)));
}

}  // namespace layer
