#include "host/GotItems.h"
#include "host/SFXManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/ItemDisplay/ItemKinds.h"
#include "shared/gains/GotItems.h"
#include "shared/notices/AssistantActivity.h"
#include "shared/notices/PopupManager.h"
#include "shared/player/CurrencyItem.h"
#include "shared/player/Me.h"
#include "shared/screens/Effect.h"
#include "shared/screens/ItemCells.h"
#include "shared/tips/Tips.h"

namespace layer {
namespace {

// For an item of which the server hasn't told whether it is bound. It counts as bound, unless all that the
// player has of it are unbound. The new one itself often reaches the bag only after this popup has opened.
bool isBound(int64_t itemId) {
  const auto& stacks = ItemBags::itemsIn(ItemBags::looseBag(itemId));
  const auto isIt = [=](const auto& stack) { return stack.m_cfg_id == itemId; };
  return std::ranges::none_of(stacks, isIt) ||
         std::ranges::any_of(stacks, [=](const auto& stack) { return isIt(stack) && stack.m_bind == 1; });
}

// The items appear one by one. A tap shows all of them, and the next tap closes the popup.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"BG", quits(&Panel::pressClose)},
        {"Text_Title", label("Else_add1")},
        {"Text", label("CLICKBLANKCONTINUE"), press(&Panel::pressClose),
         showsWhile([this] { return shows_; })},
        {"name", showsWhile([this] { return shows_; }), says([this] {
           return page_.text.empty() ? ScriptCallHost::GetLoadingString(PlayerInfo::myLevel()) : page_.text;
         })},
        {"scrollview", showsWhile([this] { return shows_; })},
        {"scrollview/view/itemInfo", copies("scrollview/Icon", &Panel::revealed, &Panel::drawItem)},
        {"autoCloseText", says([this] {
           return secondsLeft_ > 0 ? ScriptCallHost::phrase("Task_optimization15", secondsLeft_) : "";
         })},
    };
  }

  void drawItem(Node row, ItemCellData item) {
    constexpr int64_t currencies = 1000, afterCurrencies = 1100;
    const bool isMoney = item.m_itemId >= currencies && item.m_itemId < afterCurrencies;
    if (isMoney || item.m_itemId == CurrencyItem::experience) item.m_bind = 0;
    else if (!item.m_bind) item.m_bind = isBound(item.m_itemId);
    if (ItemDisplay::isEquip(item.m_itemId)) item.m_bind = ItemBags::isBound(item.m_id).value_or(false);
    item.m_noWay = true;
    Tips::reg(ItemDisplay::showItem(row.child("Cell"), item).frame, item, leavingAll({[] {}}));
    row.child("Name").setText(ItemDisplay::itemName(item.m_itemId, item.quality));
  }

  List<ItemCellData> revealed() const { return {page_.items.begin(), page_.items.begin() + revealed_}; }
  bool areAllRevealed() const { return revealed_ >= page_.items.size(); }
  void reveal() {
    if (areAllRevealed()) return;
    revealUpTo(revealed_ + 1);
    after(0.12, &Panel::reveal, revealing);
  }
  void revealUpTo(int64_t count) {
    constexpr int64_t flashing = 7;
    int64_t next = std::exchange(revealed_, count);
    SFXManager::Play2DSound("Sounds/UI/wupinjiazai");
    redraw();
    for (; next < std::min(count, flashing); ++next)
      playOn(child(str("scrollview/view/itemInfo/", next, "/Cell")), "Prefabs/VFX/UI/UI_shanguang");
  }

  void secondUpdate() override {
    if (secondsLeft_ <= 0) return;
    --secondsLeft_;
    redraw();
    if (secondsLeft_ == 0) pressClose();
  }
  void pressClose() {
    if (!takesTaps_) return;
    if (page_.items.size() > 1 && !areAllRevealed()) {
      cancel(revealing);
      shows_ = true;
      return revealUpTo(page_.items.size());
    }
    Close();
    offerToShare();
    goOn();
  }
  void offerToShare() const {  // offers to tell friends outside the game about a rare item
    constexpr int64_t worthIt[] = {103003012, 103002016}, switchOfSharing = 34;
    int64_t shared = 0;
    for (const auto& item : page_.items)
      if (contains(worthIt, item.m_itemId)) shared = item.m_itemId;
    if (shared && ServerSwitchManager::activityIsOpen(switchOfSharing))
      ScriptCallHost::OpenSharePanel(shared);
  }
  void goOn() {
    page_.closeEvent();
    CommonNotice::runAfterPopups();
    PopupManager::openNextIfFree();
  }
  // The tips of an item can lead the player elsewhere, which hides the popup. It doesn't come back, so it
  // closes here.
  void disable() override {
    if (isCovered()) return;
    if (ScriptCallHost::FindUISceneByName(CommonNotice::GotItemsPanel.name) != scene())
      return;  // it has closed
    Close();
    goOn();
  }

  static constexpr std::string_view revealing = "CommonAnim_ShowItem";
  CommonNotice::GotItemsPopup page_;
  Effect effect_;
  int64_t revealed_ = 0, secondsLeft_ = 0;
  bool takesTaps_ = false;  // not in the first moments, when the player still taps at something else
  bool shows_ = false;      // the title's effect has begun, and the items follow

 public:
  void Show(const CommonNotice::GotItemsPopup& page) {
    page_ = page;
    revealed_ = secondsLeft_ = 0;
    takesTaps_ = shows_ = false;
    cancel(revealing);
    if (page.autoClose || AssistantManager::assistantIsPlaying() || AssistantManager::isSweeping())
      secondsLeft_ = ScriptCallHost::GetGlobalSetupParam("Count_down", 5);
    effect_.playBehind(child("Text_Title"), child("icon"), scene().chain());
    scene().postCall(10, whileHere([this] { takesTaps_ = true; }));
    after(
        0.4,
        [this] {
          shows_ = true;
          after(0.12, &Panel::reveal, revealing);
          redraw();
        },
        revealing);
  }
};

}  // namespace

SCREEN(CommonNotice::GotItemsPanel, Panel)

}  // namespace layer
