#pragma once
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "shared/cells/ItemCellData.h"

namespace layer {

// A screen that lists potions of one kind. The player can use those that they have, and buy others.
class QuickUsePanel : public PanelScript, public QuickTapGuard {
 protected:
  struct Potion {
    int64_t itemId = 0;
    bool sold = false;
  };
  QuickUsePanel(std::string_view titleKey, std::string_view noneKey)
      : titleKey_(titleKey), noneKey_(noneKey) {}

  Controls controls() final;
  virtual List<Potion> potions() const = 0;
  virtual std::string describe(int64_t itemId) const = 0;
  virtual void use(int64_t itemId) = 0;
  virtual void bought(int64_t /*itemId*/) { redraw(); }

 private:
  List<ItemCellData> shownPotions() const;  // first those that the player has
  void draw(Node row, const ItemCellData& potion);
  void buy(int64_t itemId);

  const std::string_view titleKey_, noneKey_;
  WayBack way_;

 public:
  void Show(const WayBack& way) { way_ = way; }
};

}  // namespace layer
