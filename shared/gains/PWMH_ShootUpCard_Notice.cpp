/*
 * Asks the player to confirm the use of a card that makes something grow, and lists what the card
 * would return. Show() has effectOf() work out the effect, which the controls then display.
 * Commit() closes the notice, opens the panel of what will grow if its level or star rises, and
 * sends the use of the card afterwards.
 */
#include "core/timer.h"
#include "features/bag/ItemBagBaseClass.h"
#include "features/companions/MountManagerNew.h"
#include "features/companions/PetManager.h"
#include "features/companions/WingManager.h"
#include "features/deepholies/HolyManager.h"
#include "features/gods/DragonGodPanelManager.h"
#include "host/Texts.h"
#include "screens/ItemCells.h"
#include "screens/PanelScript.h"
#include "shared/gains/CardEffect.h"
#include "shared/gains/CommonArrivedManager.h"

using namespace CommonUI;

namespace {

class CardNotice final : public PanelScript {
  Controls controls() override {
    const std::string box = "Box/bgBox/";
    return {
        {box + "title/Text", label("AstrolabeText59")},
        {box + "PanelSite/Text1", says([this] {
           return ScriptCallHost::String(
               "Sjsx_text1", GetIconSprite::GetItemName(told_.card.m_itemId),
               GetIconSprite::GetItemName(item().UseParam1));
         })},
        {box + "PanelSite/Text2", says([this] { return effect_.text; })},
        {box + "PanelSite/List", releasesCellsOfRows("IconTrans"),
         rows([this] { return effect_.returned.size(); }, &CardNotice::drawItem)},
        {box + "PanelSite/Commit", press(&CardNotice::Commit)},
        {box + "PanelSite/Commit/Text", label("AstrolabeText62")},
        {box + "PanelSite/Close", press(&CardNotice::Close)},
        {box + "PanelSite/Close/Text", label("AstrolabeText51")},
    };
  }
  void drawItem(Node row, int64_t index) {
    const ItemCellData& item = effect_.returned[index];
    row.child("Text").setText(GetIconSprite::GetItemName(item.m_itemId));
    // The cells go on the same child that releasesCellsOfRows() names above; the two names must
    // stay equal for the cells to be released.
    showItemCells(row.child("IconTrans"), {item});
  }

  const ItemRow& item() const { return ItemData.Get(told_.card.m_itemId).orEmpty(); }

  // What grows shows first, so that the player sees it happen.
  void Commit() {
    // Everything needed later is copied before Close(), because the rest of the method and the
    // delayed use run after the notice has closed.
    const GrowthCard told = told_;
    const CardEffect effect = effect_;
    const int64_t target = item().UseParam1;
    Close();
    auto use = [id = told.card.m_id, effect] {
      // This comes before the message, so that gains which arrive with the answer already find a
      // showcase expected and wait for it.
      if (effect.returnsStars) CommonArrivedManager::expectShowcase();
      ItemBagBaseClass::SendUseItemMessage(id, 1);
    };
    // If neither level nor star rises there is nothing to watch: the card is used at once, no
    // other panel opens and leave() isn't called.
    if (!effect.raisesLevel && !effect.raisesStar) return use();

    told.leave();
    // A card that raises both opens tab 2, as the star takes precedence.
    const int64_t tab = effect.raisesStar ? 2 : 1;
    switch (told.kind) {
      case GrownByCard::pet: PetManager::OpenMainPanel(target, 1, tab, told.back); break;
      case GrownByCard::wing: WingManager::OpenMainPanel(target, 1, tab, told.back); break;
      case GrownByCard::mount: MountManagerNew::OpenMainPanel(target, 1, tab, told.back); break;
      case GrownByCard::holy: HolyManager::JumpToPanelByCfgId(target, tab, told.back); break;
      case GrownByCard::dragonGod:
        DragonGodPanelManager::OpenDragonGodHeroPanel(
            DragonGodPanelManager::typeOf(target), 2, target, told.back);
        break;
    }
    constexpr double untilItShows = 0.5;
    // A plain timer rather than one bound to this panel, which is already closed by now and would
    // take the call with it.
    timer::Delay(untilItShows, use);
  }

  GrowthCard told_;
  CardEffect effect_;

 public:
  void Show(const GrowthCard& told) {
    told_ = told;
    // item() reads told_, so told_ has to be set first.
    effect_ = effectOf(told.kind, item());
  }
};

}  // namespace

SCREEN(Show_PWMH_ShootUpCard_Notice, CardNotice)
