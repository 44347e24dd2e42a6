/*
 * Sends each request for the gods' screen to the right panel with its arguments bundled. Equipment
 * branches off to OpenDragonGodEquipPanel, which gets no tab; a card from the bag picks its own
 * page.
 */
#include "manager/DragonGodPanelManager.h"
#include "schema/Host.h"

// The ways to the gods' screen.

namespace DragonGodPanelManager {

void OpenDragonGodHeroPanel(int64_t type, int64_t tab, int64_t id, Callback<> back, bool raises,
                            int64_t /*extra*/, Callback<> opened) {
  if (type == DRAGON_EQUIP) return OpenDragonGodEquipPanel(id, std::move(back), raises, std::move(opened));
  DragonGodHeroPanel({.type = type,
                      .tab = tab,
                      .id = id,
                      .back = std::move(back),
                      .raises = raises,
                      .opened = std::move(opened)});
}

void UseActivationCard(const msg::BagItemRecord& card, Callback<> leave) {
  constexpr int64_t ofSecondGod = 41;
  // With the screen already open the card isn't passed on, and leave doesn't run either.
  if (DragonGodHeroPanel.isOpen()) return;
  const ItemRow& item = ItemData.Get(card.m_cfg_id).orEmpty();
  // UseType 41 selects LUE_HERO; any other value falls to MAIN_HERO.
  DragonGodHeroPanel({.type = item.UseType == ofSecondGod ? LUE_HERO : MAIN_HERO,
                      .tab = 1,
                      .id = item.UseParam1,
                      .raises = true,
                      .card = card.m_id});
  leave();
}

}  // namespace DragonGodPanelManager
