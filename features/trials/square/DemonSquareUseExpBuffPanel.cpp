/*
 * Offers the experience potions listed for the current map and uses the chosen one. A potion in
 * the bag goes straight to use, which picks a stack and may ask for a number. A bought potion is
 * remembered in bought_ until the bag holds it, and both the purchase answer and bag changes lead
 * to useWhatCame.
 */
#include "config/columns.h"
#include "core/print.h"
#include "features/trials/square/DemonSquareManager.h"
#include "host/BattleManager.h"
#include "host/GameSceneManager.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "schema/Host.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/buying/QuickUsePanel.h"
#include "shared/cells/Markup.h"
#include "shared/screens/SharedScreens.h"

namespace layer {
namespace {

// The potions that give more experience in this map.
class UseExpBuffPanel final : public QuickUsePanel {
  // A map without a settings row gives an empty list.
  List<Potion> potions() const override {
    List<Potion> potions;
    auto setting = MapsettingData.Get(GameSceneManager::mapId());
    for (const auto& row : setting.orEmpty().UseExpWater)
      guarded([&] {
        const auto [number, item, isSold] = columns<3>(row);
        potions.push_back({item, isSold == 1});
      });
    return potions;
  }
  std::string describe(int64_t itemId) const override {
    const int64_t adds = DemonSquareManager::expAddition(ScriptCallHost::GetItemUseParam1(itemId));
    return ScriptCallHost::phrase("DemonSquare_Desc37", str(" ", Markup::inGreen(str(adds, "%"))));
  }

  // A single potion is used at once, while a larger stack opens the panel that asks how many. With
  // no stack in the bag nothing is used, but the panel still closes.
  void use(int64_t itemId) override {
    const auto stack = ItemBags::largestStack(itemId);
    if (!ScriptCallHost::ExistItem(itemId)) printError(str("no item ", itemId));
    else if (stack && stack->m_amount == 1) ItemBags::useItem(*stack);
    else if (stack) useSome(stack->m_id, itemId);
    Close();
  }
  static void useSome(int64_t id, int64_t itemId) {
    CommonNotice::BatchUseItemPanel.Open(
        {.id = id, .sure = [itemId](int64_t id, int64_t count) {
           ItemBags::askForBuff(itemId, count, [id, count] { ItemBags::useStack(id, count); });
         }});
  }
  void awake() override { on(ItemBags::itemsChanged, &UseExpBuffPanel::useWhatCame); }
  void disable() override {
    // Being covered by another screen keeps the pending purchase; otherwise it is forgotten, so a
    // potion that arrives later isn't used unasked.
    if (!isCovered()) bought_ = 0;
  }
  void bought(int64_t itemId) override {
    bought_ = itemId;
    useWhatCame();
  }
  // A bought potion may come into the bag before or after the answer to the purchase. It is used then.
  void useWhatCame() {
    if (!bought_ || !ItemBags::countOf(bought_)) return;
    // bought_ is cleared before the potion is used, so a bag change caused by that use finds
    // nothing pending and doesn't use a second one.
    const int64_t itemId = std::exchange(bought_, 0);
    if (BattleManager::ExpMedicineBuffAddition() > 0) redraw();  // another one works already
    else use(itemId);
  }

  int64_t bought_ = 0;

 public:
  UseExpBuffPanel() : QuickUsePanel("DemonSquare_Desc70", "DemonSquare_Desc73") {}
};

}  // namespace

SCREEN(CommonNotice::DemonSquareUseExpBuffPanel, UseExpBuffPanel)

}  // namespace layer
