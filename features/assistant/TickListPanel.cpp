/*
 * Shows a list of rows with tick boxes and hands the places of the ticked ones to the list's
 * `sure` callback. Ticks are kept in the panel's own copy of the list, so quitting drops them and
 * calls nobody.
 */
#include "features/assistant/AssistantWindow.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"

namespace layer {

using namespace AssistantManager;

namespace {

class ListPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", says([this] { return ScriptCallHost::phrase(list_.title); })},
        {"Row", hidden()},
        {"Rows", copies(
                     "Row", [this] { return list_.rows; }, &ListPanel::drawRow)},
        {"Btn_Clear", label("AssistantPlay_Text069"), press([this] {
           for (auto& row : list_.rows) row.isTicked = false;
           redraw();
         })},
        {"Btn_Sure", label("AssistantPlay_Text056"), press(&ListPanel::agree)},
        {"Btn_Quit", press(&ListPanel::Close)},
    };
  }
  void drawRow(Node node, const TickList::Row& row, int64_t place) {
    node.child("Text").setText(row.text);
    drawToggle(
        node.child("Toggle"), row.isTicked, [this, place](bool on) { list_.rows[place].isTicked = on; });
  }
  void agree() {
    List<int64_t> ticked;
    for (int64_t place = 0; place < list_.rows.size(); ++place)
      if (list_.rows[place].isTicked) ticked.push_back(place);
    // Copied out before closing, so that the last call needs nothing of the panel. With rows 0 and
    // 2 ticked, `sure` gets {0, 2}; with none ticked it gets an empty list.
    const auto sure = list_.sure;
    Close();
    sure(ticked);
  }

  TickList list_;

 public:
  void Show(const TickList& list) { list_ = list; }
};

}  // namespace

SCREEN(TickListPanel, ListPanel)

}  // namespace layer
