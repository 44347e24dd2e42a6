/*
 * Shows the text for the map's AI code, looked up as Teach_map7 for code 7, and goes on to the
 * guide when the player quits.
 */
#include "shared/dungeons/MapLessonPanel.h"

#include "host/Texts.h"
#include "screens/PanelScript.h"

namespace layer {
namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Text", says([this] { return ScriptCallHost::phrase("Teach_map" + std::to_string(mapAi_)); })},
        {"Btn_Quit", quits(&Panel::goOn)},
    };
  }
  void goOn() {
    // Copied before Close(), so that the call below doesn't depend on the panel's own field.
    const auto guide = guide_;
    Close();
    guide(true);
  }

  int64_t mapAi_ = 0;
  Callback<bool> guide_;

 public:
  void Show(const MapLesson& teaching) {
    mapAi_ = teaching.mapAi;
    guide_ = teaching.guide;
  }
};

}  // namespace

SCREEN(MapLessonPanel, Panel)

}  // namespace layer
