/*
 * Shows a page of items the player got, revealing them on a timer. Show resets everything and
 * starts the timer, reveal then adds one item per tick, and redraw copies a row for each item
 * revealed so far. A tap, or the end of the countdown, goes through closeClicked, which first
 * completes the page and otherwise closes it. Both ways of ending, closing and being hidden by
 * another screen, lead to goOn, which runs the page's close event and lets the next popup open.
 */
#include "host/GotItems.h"
#include "host/SFXManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/activities/BenefitManager.h"
#include "shared/bag/ItemBagBaseClass/ItemBagBaseClass.h"
#include "shared/cells/GetIconSprite/GetIconSprite.h"
#include "shared/cells/GetIconSprite/Kinds.h"
#include "shared/gains/GotItems.h"
#include "shared/notices/Hosting.h"
#include "shared/notices/PopupManager.h"
#include "shared/player/CurrencyItem.h"
#include "shared/player/Me.h"
#include "shared/screens/Effect.h"
#include "shared/screens/ItemCells.h"
#include "shared/tips/Tips.h"

namespace layer {
namespace {

// What nobody has told about a thing: it is bound, unless the player has it already and can see that it isn't. It often
// comes into the bag only once this shows.
bool isBound(int64_t itemId) {
  const auto& stacks = ItemBagBaseClass::itemsIn(ItemBagBaseClass::looseBag(itemId));
  const auto isIt = [=](const auto& stack) { return stack.m_cfg_id == itemId; };
  // A bound and an unbound stack of the same item still count as bound; the answer is false only
  // if there are stacks and none of them is bound.
  return std::ranges::none_of(stacks, isIt) ||
         std::ranges::any_of(stacks, [=](const auto& stack) { return isIt(stack) && stack.m_bind == 1; });
}

// What the player got appears piece by piece. A tap shows all of it, the next one goes on.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"BG", quits(&Panel::closeClicked)},
        {"Text_Title", label("Else_add1")},
        {"Text", label("CLICKBLANKCONTINUE"), press(&Panel::closeClicked),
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
    // Ids 1000 to 1099 and experience are drawn as unbound whatever the page says. For other items
    // a mark that is already set stays, and only a missing one is looked up.
    if (isMoney || item.m_itemId == CurrencyItem::experience) item.m_bind = 0;
    else if (!item.m_bind) item.m_bind = isBound(item.m_itemId);
    // Equipment is judged by its own piece, found by m_id, and this overrides the result above. An
    // unknown piece counts as unbound.
    if (GetIconSprite::isEquip(item.m_itemId))
      item.m_bind = ItemBagBaseClass::isBound(item.m_id).value_or(false);
    item.m_noWay = true;
    Tips::reg(GetIconSprite::showItem(row.child("Cell"), item).frame, item, leavingAll({[] {}}));
    row.child("Name").setText(GetIconSprite::itemName(item.m_itemId, item.m_character));
  }

  // Takes the first revealed_ items, so revealed_ must never exceed the size of the page.
  List<ItemCellData> revealed() const { return {page_.items.begin(), page_.items.begin() + revealed_}; }
  bool all() const { return revealed_ >= page_.items.size(); }
  void reveal() {
    if (all()) return;
    revealUpTo(revealed_ + 1);
    // Each call plans the next one; the call that finds everything revealed returns early and ends
    // the chain.
    after(0.12, &Panel::reveal, revealing);
  }
  void revealUpTo(int64_t count) {
    constexpr int64_t flashing = 7;
    // The old count marks where the new rows begin. Only indexes 0 to 6 flash: going from 3 to 10
    // flashes rows 3 to 6. The redraw has to come first, since the effects are attached to rows
    // that it creates.
    int64_t next = std::exchange(revealed_, count);
    SFXManager::Play2DSound("Sounds/UI/wupinjiazai");
    redraw();
    for (; next < std::min(count, flashing); ++next)
      playOn(child(str("scrollview/view/itemInfo/", next)), "Prefabs/VFX/UI/UI_shanguang");
  }

  void secondUpdate() override {
    if (secondsLeft_ <= 0) return;
    --secondsLeft_;
    redraw();
    if (secondsLeft_ == 0) closeClicked();
  }
  void closeClicked() {
    if (!takesTaps_) return;
    // With several items the first tap only reveals the rest. A tap can come before the opening
    // delay is over, and cancelling also stops that timer, so shows_ has to be set here. A page
    // with one item closes at once.
    if (page_.items.size() > 1 && !all()) {
      cancel(revealing);
      shows_ = true;
      return revealUpTo(page_.items.size());
    }
    Close();
    offerToShare();
    goOn();
  }
  void offerToShare() const {  // with the player's friends elsewhere
    constexpr int64_t worthIt[] = {103003012, 103002016}, switchOfSharing = 34;
    int64_t shared = 0;
    // If both items are on the page, the later one is shared.
    for (const auto& item : page_.items)
      if (contains(worthIt, item.m_itemId)) shared = item.m_itemId;
    if (shared && BenefitManager::activityIsOpen(switchOfSharing)) ScriptCallHost::OpenSharePanel(shared);
  }
  void goOn() {
    page_.closeEvent();
    CommonNotice::commonAnimClosed();
    PopupManager::openNextIfFree();
  }
  // Whoever goes on from an item's tips hides this, and it doesn't come back.
  void disable() override {
    if (isCovered()) return;
    // After closeClicked, goOn is called there; returning here keeps the close event from running
    // twice.
    if (ScriptCallHost::FindUISceneByName(CommonNotice::CommonAnim.name) != scene()) return;  // it has closed
    Close();
    goOn();
  }

  static constexpr std::string_view revealing = "CommonAnim_ShowItem";
  CommonNotice::GotItemPage page_;
  Effect effect_;
  // A secondsLeft_ of 0 means that no countdown runs.
  int64_t revealed_ = 0, secondsLeft_ = 0;
  bool takesTaps_ = false;  // not in the first moments, when the player still taps at something else
  bool shows_ = false;

 public:
  void Show(const CommonNotice::GotItemPage& page) {
    page_ = page;
    revealed_ = secondsLeft_ = 0;
    takesTaps_ = shows_ = false;
    cancel(revealing);
    if (page.autoClose || AssistantManager::isHosted() || AssistantManager::isSweeping())
      secondsLeft_ = ScriptCallHost::GetGlobalSetupParam("Count_down", 5);
    effect_.playBehind(child("Text_Title"), child("icon"), scene().chain());
    scene().postCall(10, whileHere([this] { takesTaps_ = true; }));
    // The opening delay and the ticks share one name, so a single cancel stops whichever is
    // pending. The first item appears after about 0.52 seconds, the second after 0.64.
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

SCREEN(CommonNotice::CommonAnim, Panel)

}  // namespace layer
