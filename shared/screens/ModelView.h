#pragma once
#include "screens/Page.h"
#include "shared/models/Models.h"

namespace layer {

// A 3D model on a screen, as tables list it: {id, size, x, y, z, rotation x, y, z}. Numbers may be missing at
// the end: the model then keeps its own.
//
//   ModelView model_{*this, "ModelNode", ModelPurpose::DeepHoly_Main};
//   model_.show(row.model);                       // whenever another one is chosen
class ModelView final : public Page {
 public:
  ModelView(
      Page& owner, std::string_view path, int64_t showType, int64_t layer = 0,
      const CommonUI::ModelShower& shower = CommonUI::showPatternModel)
      : Page(owner, path), showType_(showType), layer_(layer), shower_(&shower) {
    turnOn(true);
  }
  ~ModelView() override;
  void show(const List<int64_t>& model);  // an empty list changes nothing
  void clear();                           // shows none, until the next show()
  void show(const List<int64_t>& model, const CommonUI::ModelShower& shower) {
    shower_ = &shower;
    show(model);
  }
  ModelView& turnsByDragging(Node area) {  // by dragging across it
    area_ = area;
    return *this;
  }

 private:
  void enable() override;
  void disable() override;
  void takePanel();  // the panel behind its screen
  void draw();

  const int64_t showType_, layer_;
  const CommonUI::ModelShower* shower_;
  List<int64_t> model_;
  Node area_;
};

// A screen with one model, a name and a text, for what the player has won or unlocked. A feature opens it
// through a card of its own, with `.path = ModelPresentation::screen`.
struct ModelPresentation {
  static constexpr std::string_view screen = "ui/Common/ModelPanel";

  std::string title = {}, name = {}, text = {};
  List<int64_t> model = {};
  int64_t showType = ModelPurpose::Wing_Get;
  int64_t layer = 1;        // of the model and the picture behind it; that of the screen is higher
  std::string effect = {};  // behind the model
  const CommonUI::ModelShower* shower = &CommonUI::showPatternModel;
  Callback<> closed = {};  // runs when the player closes the screen
  Callback<> lost = {};    // runs if it closes without them, as it does with its map
};

}  // namespace layer
