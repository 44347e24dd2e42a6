/*
 * Shows the emblem slots of an artifact and a card for the slot that is selected. slot_ holds the
 * selection, and a negative value means none, which brings up the hint in place of the card.
 * Tapping a filled slot selects it, while tapping an empty, open one goes straight to choosing an
 * emblem. The choice is only sent to the server; nothing here changes the slots itself.
 */
#include "host/Items.h"
#include "host/Texts.h"
#include "manager/GetIconSprite/Icons.h"
#include "manager/ItemBagBaseClass.h"
#include "ui/ArtifactPanel/pages.h"
#include "ui/ColorWrap/CW.h"
#include "ui/Common/CommonNotice.h"

using ScriptCallHost::String;

namespace {
constexpr int64_t slots = 3;
}

Controls EmblemArtifact::controls() {
  // Falls back to an empty Emblem when the selected slot holds nothing, so the card's controls can
  // be read at any time, also with slot_ at -1.
  auto shown = [this] { return slot_ >= 0 && idAt(slot_) ? emblemOf(artifact(), slot_) : Emblem(); };
  return {
      {"Slots", copies(
                    "EmblemSlot",
                    [this] {
                      // Draws no slots at all unless the artifact has exactly three, so drawSlot
                      // and tap see only 0, 1 and 2.
                      return artifact().m_armsList.size() == slots ? List<int64_t>{0, 1, 2} : List<int64_t>();
                    },
                    &EmblemArtifact::drawSlot)},
      {"Hint", label("ArtifactPanel_EmblemHint"), showsWhile([this] { return slot_ < 0; })},
      {"Card", showsWhile([this] { return slot_ >= 0; })},
      {"Card/Icon", sprite([=] { return GetIconSprite::GetSkillSprite(shown().skill); })},
      {"Card/Name", says([=] { return CW::WPZ(shown().quality, shown().name); })},
      {"Card/Text", says([=] { return shown().text; })},
      {"Card/Btn_Replace", press([this] { choose(slot_); })},
      {"Card/Btn_Replace/Text", label("ArtifactPanel_Replace")},
      {"Card/Btn_Hide", press([this] {
         slot_ = -1;
         redraw();
       })},
  };
}

// 0 stands both for an empty slot and for one past the end of the list. A negative slot isn't
// caught here, so callers check slot_ first.
int64_t EmblemArtifact::idAt(int64_t slot) const {
  const auto& all = artifact().m_armsList;
  return slot < all.size() ? all[slot].m_id : 0;
}

void EmblemArtifact::drawSlot(Node cell, int64_t slot) {
  const bool isFilled = idAt(slot) != 0;
  const Emblem emblem = isFilled ? emblemOf(artifact(), slot) : Emblem();
  cell.child("Icon").setActive(isFilled);
  cell.child("Icon").setSprite(GetIconSprite::GetSkillSprite(emblem.skill));
  cell.child("Lock").setActive(!isFilled && isClosed(slot));
  cell.child("Name").setText(isFilled         ? CW::WPZ(emblem.quality, emblem.name)
                             : isClosed(slot) ? ""
                                              : "点击镶嵌纹章");
  cell.child("Text").setText(emblem.text);
  cell.onPress(whileHere([=, this] { tap(slot); }));
}
void EmblemArtifact::tap(int64_t slot) {
  if (!idAt(slot)) {
    if (!isClosed(slot)) choose(slot);
    return;
  }
  slot_ = slot;
  redraw();
}

// Emblems are made for a slot, and some for one kind of artifact alone.
void EmblemArtifact::choose(int64_t slot) {
  // An emblem's detailed type counts slots from 1, so slot 0 takes type 1 and slot 2 takes type 3.
  // A madeFor of 0 fits each kind of artifact.
  constexpr int64_t emblems = 9;
  const int64_t kind = ScriptCallHost::GetItemUseParam2(artifact().m_cfgID);
  Pick pick;
  for (const auto& item : ItemBagBaseClass::GetItemList(BagType::BagNormal)) {
    const int64_t madeFor = ScriptCallHost::GetItemUseParam2(item.m_cfg_id);
    if (ScriptCallHost::GetItemBagType(item.m_cfg_id) == emblems &&
        ScriptCallHost::GetItemDetailedType(item.m_cfg_id) == slot + 1 && (madeFor == kind || madeFor == 0))
      pick.rows.push_back({GetIconSprite::cell(item), {ScriptCallHost::GetItemSDesc(item.m_cfg_id)}});
  }
  if (pick.rows.empty()) return CommonNotice::UpFloatText("没有可镶嵌纹章");
  // An id of 0 sends nothing and leaves the slot as it is.
  pick.chosen = whileHere([=, this](int64_t id) {
    if (id) send(msg::U2GS_ChangeArtiArms{id_, slot, id});
  });
  ArtifactFilterPanel(std::move(pick));
}
