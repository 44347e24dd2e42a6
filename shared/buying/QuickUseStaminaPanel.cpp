/*
 * Fills the quick-use list with the potions of the setup text Spirit_Water, and uses one from the
 * largest stack in the bag. The panel closes after each attempt, even a failed one.
 */
#include "config/columns.h"
#include "core/print.h"
#include "host/Items.h"
#include "host/Notices.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/buying/QuickUsePanel.h"
#include "shared/screens/SharedScreens.h"

namespace layer {
namespace {

// The potions that restore stamina.
class Panel final : public QuickUsePanel {
  List<Potion> potions() const override {
    List<Potion> potions;
    for (const auto& row : ScriptCallHost::GetGlobalSetupTextParam2("Spirit_Water"))
      guarded([&] {
        // Only a 1 in the second column marks a potion as sold. Others are listed just while the
        // player holds some.
        const auto [item, isSold] = columns<2>(row);
        potions.push_back({item, isSold == 1});
      });
    return potions;
  }
  std::string describe(int64_t itemId) const override { return ScriptCallHost::GetItemSDesc(itemId); }

  void use(int64_t itemId) override {
    const auto stack = ItemBags::largestStack(itemId);
    // The bag may have changed since the row was drawn. The log tells the two causes apart, while
    // the player reads the same text for both.
    if (!stack || !ScriptCallHost::ExistItem(itemId)) {
      print(stack ? "配置数据为空" : "体力药水不在背包");
      ScriptCallHost::ShowFloatText(ScriptCallHost::phrase("AutoString_Text5"));
    } else {
      ItemBags::useItem(*stack);
    }
    Close();
  }

 public:
  Panel() : QuickUsePanel("AutoString_Text1", "AutoString_Text2") {}
};

}  // namespace

SCREEN(CommonNotice::QuickUseStaminaPanel, Panel)

}  // namespace layer
