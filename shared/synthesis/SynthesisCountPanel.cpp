/*
 * Lets the player set on a slider how many times to compose one recipe, then hands that number to
 * compose(). Show() stores the batch, which names the recipe and the upper limit. When the bag
 * changes, the limit is worked out again, and the panel closes once not even one is possible.
 */
#include "core/QuestionMoment.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "screens/SliderPad.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/screens/ItemCells.h"
#include "shared/synthesis/SynthesisManager/SynthesisManager.h"

namespace layer {

using namespace SynthesisManager;

namespace {

// How many times to compose.
class CountPanel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    return {
        {"bgBox/Btn_Quit", press(&CountPanel::Close)},
        {"bgBox/Icon", itemCells([this] { return product(); })},
        {"bgBox/Btn_Sure", press(&CountPanel::composeChosen)},
        {"bgBox/Btn_Sure/Text", label("SyntheticMainPanel_Compose")},
    };
  }
  void awake() override {  // the materials may change meanwhile
    on(ItemBags::itemsChanged, [this] {
      const int64_t most = mostTimes(*findRecipe(batch_.path));
      if (most < 1) return Close();
      // The present value goes in with the new limit, to carry the player's choice over.
      pad_.setLimits(1, most, pad_.value());
      redraw();
    });
  }
  List<ItemCellData> product() const {
    auto recipe = findRecipe(batch_.path);
    return {{.m_itemId = recipe->product, .m_itemNum = recipe->made * pad_.value()}};
  }
  void composeChosen() {
    const message::Agreeing agreeing(asked_);
    // This may open a question instead of sending at once. The question keeps its own copies of
    // recipe and order, so the panel can close right after.
    compose(*findRecipe(batch_.path), {.times = pad_.value()});
    Close();
  }

  Batch batch_;
  message::QuestionMoment asked_;
  SliderPad pad_{*this, "SliderPad", [this](int64_t) { redraw(); }};

 public:
  void Show(const Batch& batch) {
    batch_ = batch;
    asked_ = {};
    pad_.setLimits(1, batch.most);
  }
};

}  // namespace

SCREEN(SynthesisCountPanel, CountPanel)

}  // namespace layer
