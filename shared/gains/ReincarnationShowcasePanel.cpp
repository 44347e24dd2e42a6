/*
 * Presents the model after a reincarnation beside up to five attributes that it adds. Show()
 * fetches the attributes and then the model, and the rows made in changes() look into adds_ each
 * time they are drawn.
 */
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/Prefabs/Attributes.h"
#include "shared/growth/Growable.h"
#include "shared/models/Showcase.h"

namespace layer {

using namespace GrowthShowcaseManager;

namespace {

// Shows a pet, a mount and the like after its reincarnation, with the attributes that this adds.
class ShowcasePanel final : public Showcase {
 public:
  ShowcasePanel() : Showcase({.rises = false}) {}

 private:
  Controls changes() override {
    Controls all{
        {"Notice", label("AutoExport1200")},
        {"Title", label("ZSPY_text8")},
        {"titleText", label("ZSPY_text9")},
        {"PropertyNode", showsWhile(true)},
    };
    // The five rows are fixed in the prefab. With two attributes, ProItem1 and ProItem2 show and
    // the other three are hidden; a sixth attribute would have no row.
    for (int64_t i = 0; i < 5; ++i) {
      auto row = str("PropertyNode/PropertyGrid/ProItem", i + 1);
      all.push_back({row, showsWhile([this, i] { return i < adds_.size(); })});
      all.push_back(
          {row + "/NowValue_Text", says([this, i] { return ItemDisplay::attributeName(adds_[i][0]); })});
      all.push_back({row + "/NewValue_Text", says([this, i] {
                       return "+" + Prefabs::attributeValueText(adds_[i][0], adds_[i][1]);
                     })});
    }
    return all;
  }

  Rows adds_;

 public:
  void Show(const Reincarnated& reborn) {
    const Growable::Definition& kind = Growable::of(reborn.kind);
    // Fetched outside the guarded call, so the attributes don't depend on whether a model can be
    // presented.
    adds_ = kind.reincarnationAttributes(reborn.cfgId);
    guarded([&] { present(kind.model(reborn.cfgId, Growable::grows)); });
  }
};

}  // namespace

SCREEN(ReincarnationShowcasePanel, ShowcasePanel)

}  // namespace layer
