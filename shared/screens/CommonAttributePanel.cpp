/*
 * Lists the attributes it is given, with a title and the battle value they make together. Show()
 * keeps the data, and the controls read it whenever they are drawn. An empty list brings up the
 * text for that case.
 */
#include "core/textAndNumbers.h"
#include "screens/PanelScript.h"
#include "shared/attributes/BattleValueManager.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/Prefabs/Attributes.h"
#include "shared/screens/CommonUI/Screens.h"

namespace layer {
namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"bgBox/quitBtn", press(&Panel::Close)},
        {"bgBox/title/Text", says([this] { return shown_.title; })},
        {"bgBox/BgTip", showsWhile([this] { return shown_.attributes.empty(); })},
        {"bgBox/BgTip/Text", says([this] { return shown_.noneText; })},
        {"bgBox/ScrollView", arrows("bgBox/ScrollView/Up/Ts_ArrowUp", "bgBox/ScrollView/Down/Ts_ArrowDown")},
        {"bgBox/ScrollView/Ts_Grid",
         copies(
             "bgBox/ScrollView/Ts_Item", [this] { return shown_.attributes; }, &Panel::drawAttribute)},
        {"bgBox/PowerBg/ComUI_battleValue/Value", says(&Panel::battleValue)},
    };
  }
  void drawAttribute(Node row, PropertyList::Property attribute) {
    row.child("AttributeText").setText(ItemDisplay::attributeName(attribute.id));
    // Rounded down for display only: 12.7 is passed on as 12, while battleValue() counts the full
    // 12.7.
    row.child("NumText").setText(Prefabs::attributeValueText(attribute.id, math::floor(attribute.value)));
  }
  // Counts just the attributes on show, not the player's total. They are gathered into a
  // PropertyList because BattleValueManager weighs them as a whole.
  int64_t battleValue() const {
    PropertyList all;
    for (const auto& attribute : shown_.attributes) all.add(attribute.id, attribute.value);
    return BattleValueManager::battleValue(all);
  }

  CommonUI::AttributesShown shown_;

 public:
  void Show(const CommonUI::AttributesShown& shown) { shown_ = shown; }
};

}  // namespace

SCREEN(CommonUI::CommonAttributePanel, Panel)

}  // namespace layer
