/*
 * Shows how many won items are waiting in a wheel's store and takes them all with one press.
 */
#include "features/wheels/WheelManagerPrivate.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"

namespace layer {

using namespace WheelManager;

namespace {

// What was won lies here until the player takes it.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Count", says([this] { return ScriptCallHost::phrase("RotaryPanel_Store", count()); })},
        {"Btn_Take", label("RotaryPanel_TakeAll"), enabledWhile([this] { return count() > 0; }),
         press([this] { takeFrom(id_, store, 0, count()); })},
    };
  }
  void enable() override { redrawsOn(changed); }
  // Text, button and request all use this count, so a press asks for the number known at that
  // moment, and none can be sent at 0.
  int64_t count() const { return standing(id_).m_itemCount; }

  int64_t id_ = 0;

 public:
  void Show(int64_t id) { id_ = id; }
};

}  // namespace

SCREEN(WheelStorePanel, Panel)

}  // namespace layer
