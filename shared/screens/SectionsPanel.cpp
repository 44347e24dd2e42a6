#include "screens/PanelScript.h"
#include "shared/screens/Sections.h"
#include "shared/screens/TipsButton.h"

namespace layer {
namespace {

const Screen<Sections> anyCard{.path = Sections::screen};

class SectionsPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", quits(&SectionsPanel::quit)},
        {"Title", says([this] { return told_.title; })},
        {"Tip", says([this] { return told_.none; }), showsWhile(&SectionsPanel::isEmpty)},
        {"BattleValue", says([this] { return told_.battleValue.value_or(0); }),
         showsWhile([this] { return told_.battleValue.has_value(); })},
        {"Sections", Trait{.draw = [this](Node node) { showSections(node, told_.sections); }}},
        {"Buttons",
         Trait{
             .draw =
                 [this](Node node) {
                   showTipsButtons(node, told_.buttons, whileHere(&SectionsPanel::Close));
                 }}},
    };
  }
  bool isEmpty() const {
    return std::ranges::all_of(told_.sections, [](const Section& section) {
      return section.title.empty() && section.lines.empty();
    });
  }
  void quit() {
    auto closed = std::exchange(told_.closed, {});
    Close();
    closed();
  }

  Sections told_;

 public:
  void Show(const Sections& told) { told_ = told; }
};

}  // namespace

SCREEN(anyCard, SectionsPanel)

}  // namespace layer
