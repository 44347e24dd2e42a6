/*
 * The panel that shows a Sections value. Show() keeps a copy in shown_, and the controls read
 * their texts, sections and buttons from it when they are drawn, so it has to be filled first.
 */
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
        {"Title", says([this] { return shown_.title; })},
        {"Tip", says([this] { return shown_.none; }), showsWhile(&SectionsPanel::isEmpty)},
        {"BattleValue", says([this] { return shown_.battleValue; }),
         showsWhile([this] { return !shown_.battleValue.empty(); })},
        {"Sections", Trait{.draw = [this](Node node) { showSections(node, shown_.sections); }}},
        {"Buttons",
         Trait{
             .draw =
                 [this](Node node) {
                   // The buttons are given Close(), not quit(), so this way out doesn't run
                   // `closed`.
                   showTipsButtons(node, shown_.buttons, whileHere(&SectionsPanel::Close));
                 }}},
    };
  }
  // True without any sections too. A title alone is enough to count as content, but a note alone
  // isn't.
  bool isEmpty() const {
    return std::ranges::all_of(shown_.sections, [](const Section& section) {
      return section.title.empty() && section.lines.empty();
    });
  }
  void quit() {
    // The callback is taken out before closing and runs after it, so it may open this screen again
    // with new content. The exchange also keeps a second quit from running it twice.
    auto closed = std::exchange(shown_.closed, {});
    Close();
    closed();
  }

  Sections shown_;

 public:
  void Show(const Sections& shown) { shown_ = shown; }
};

}  // namespace

SCREEN(anyCard, SectionsPanel)

}  // namespace layer
