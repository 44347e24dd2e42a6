/*
 * Draws the page of an artifact's emblem slots and lets the player fill a slot or replace what is
 * in it. mode_, slot_ and chosen_ hold the choice: a tap sets slot_, then either shows the card of
 * the emblem there or goes on to choose(), which offers what emblems() finds in the bag. The
 * controls read this state when they are drawn, so a handler changes it first and calls redraw()
 * after. confirm() sends a request and leaves the artifact's record as it is.
 */
#include "host/Items.h"
#include "host/Texts.h"
#include "shared/artifacts/ArtifactPages.h"
#include "shared/cells/ItemDisplay/Icons.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/Markup.h"
#include "shared/notices/say.h"

namespace layer {
namespace {
constexpr int64_t slots = 3;
}

Controls ArtifactEmblemPage::controls() {
  auto in = [this](auto... modes) { return [=, this] { return ((mode_ == modes) || ...); }; };
  // emblemOf() indexes m_armsList without a check, so idAt() has to be asked first. An empty slot
  // gives an empty Emblem.
  auto shown = [this] { return idAt(slot_) ? emblemOf(artifact(), slot_) : Emblem(); };
  return {
      {"Slots",
       copies(
           "EmblemSlot",
           [this] {
             // No cell is drawn unless the record has exactly three slots.
             return artifact().m_armsList.size() == slots ? List<int64_t>{0, 1, 2} : List<int64_t>();
           },
           &ArtifactEmblemPage::drawSlot),
       showsWhile(in(overview, card))},
      {"Hint", label("ArtifactPanel_EmblemHint"), showsWhile(in(overview))},
      {"Card", showsWhile(in(card, select))},
      {"Card/Icon", showsWhile([this] { return idAt(slot_) != 0; }),
       texture([=] { return ItemDisplay::skillTexture(shown().skill); })},
      {"Card/Name", says([=, this] {
         return idAt(slot_) ? Markup::inColourOf(shown().quality, shown().name)
                            : ScriptCallHost::phrase("选择纹章镶嵌");
       })},
      {"Card/Text", says([=] { return shown().text; })},
      {"Card/Btn_Replace", press(&ArtifactEmblemPage::choose), showsWhile(in(card))},
      {"Card/Btn_Replace/Text", label("ArtifactPanel_Replace")},
      {"Card/Btn_Hide", press([this] { show(id_); }), showsWhile(in(card))},
      {"Select", showsWhile(in(select))},
      {"Select/Emblems",
       copies("LooseEmblem", &ArtifactEmblemPage::emblems, &ArtifactEmblemPage::drawEmblem)},
      {"Select/Btn_Confirm", press(&ArtifactEmblemPage::confirm),
       showsWhile([this] { return bool(ItemBags::findStack(chosen_)); })},
      {"Select/Btn_Confirm/Text", label("ArtifactPanel_PutIn")},
      {"Select/Btn_Cancel", quits([this] { show(id_); })},
      {"Select/Btn_Cancel/Text", label("CANCEL")},
  };
}

// A slot beyond the end of the list counts as empty too, so callers need to test for 0 alone.
int64_t ArtifactEmblemPage::idAt(int64_t slot) const {
  const auto& all = artifact().m_armsList;
  return slot < all.size() ? all[slot].m_id : 0;
}

void ArtifactEmblemPage::drawSlot(Node cell, int64_t slot) {
  const bool isFilled = idAt(slot) != 0;
  const Emblem emblem = isFilled ? emblemOf(artifact(), slot) : Emblem();
  cell.child("Icon").setActive(isFilled);
  cell.child("Icon").setTexture(ItemDisplay::skillTexture(emblem.skill));
  ItemDisplay::colourFrame(cell.child("Frame"), isFilled ? emblem.quality : -1);
  cell.child("Lock").setActive(!isFilled && isClosed(slot));
  cell.child("Name").setText(
      isFilled         ? Markup::inColourOf(emblem.quality, emblem.name)
      : isClosed(slot) ? ""
                       : ScriptCallHost::phrase("点击镶嵌纹章"));
  cell.child("Text").setText(emblem.text);
  cell.onPress(whileHere([=, this] { tap(slot); }));
}
void ArtifactEmblemPage::tap(int64_t slot) {
  // A closed slot that already holds an emblem still opens its card; the tap is ignored when the
  // slot is both closed and empty.
  if (!idAt(slot) && isClosed(slot)) return;
  slot_ = slot;
  // choose() leaves mode_ alone if nothing fits. An empty slot therefore sets overview first, or
  // the page would stay on the card of the slot tapped before.
  mode_ = idAt(slot) ? card : overview;
  if (mode_ == overview) choose();
  else redraw();
}

// The emblems in the bag that fit the chosen slot. Each is made for one slot, and some
// for one kind of artifact only.
List<BagItemRecord> ArtifactEmblemPage::emblems() const {
  constexpr int64_t bagOfEmblems = 9;
  const int64_t kind = ScriptCallHost::GetItemUseParam2(artifact().m_cfgID);
  List<BagItemRecord> fitting;
  for (const auto& item : ItemBags::itemsIn(BagType::BagNormal)) {
    const int64_t madeFor = ScriptCallHost::GetItemUseParam2(item.m_cfg_id);
    // Detailed types count from 1 and slots from 0: slot 2 takes emblems of type 3. A madeFor of 0
    // fits every kind of artifact.
    if (ScriptCallHost::GetItemBagType(item.m_cfg_id) == bagOfEmblems &&
        ScriptCallHost::GetItemDetailedType(item.m_cfg_id) == slot_ + 1 && (madeFor == kind || madeFor == 0))
      fitting.push_back(item);
  }
  return fitting;
}
void ArtifactEmblemPage::drawEmblem(Node row, const BagItemRecord& emblem) {
  const int64_t id = emblem.m_id, item = emblem.m_cfg_id;
  row.child("Icon").setItemIcon(item);
  row.child("Name").setText(ItemDisplay::itemName(item));
  row.child("Text").setText(ScriptCallHost::GetItemSDesc(item));
  row.child("Chosen").setActive(id == chosen_);
  row.onPress(whileHere([this, id] {
    chosen_ = id;
    redraw();
  }));
}
void ArtifactEmblemPage::choose() {
  // Otherwise an emblem picked earlier for another slot would still be chosen, and could be
  // confirmed for this one.
  chosen_ = 0;
  if (emblems().empty()) say("没有可镶嵌纹章");
  else mode_ = select;
  redraw();
}
void ArtifactEmblemPage::confirm() {
  // If send() returns false, the list and the choice stay on the screen.
  if (send(msg::U2GS_ChangeArtiArms{.m_equipmentID = id_, .m_armsIndex = slot_, .m_itemDBID = chosen_}))
    show(id_);
}

}  // namespace layer
