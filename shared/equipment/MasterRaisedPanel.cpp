#include "screens/PanelScript.h"
#include "shared/equipment/EquipScreens.h"
#include "shared/notices/PopupManager.h"

namespace layer {

using namespace EquipScreens;

namespace {

// Tells that a master has a new level (EquipScreens.h). Other popups wait until the player taps.
class MasterRaisedPanelScript final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", label("MasterUpShow_Title")},
        {"Name", says([this] { return masterName(raised_.master); })},
        {"Before", says([this] { return raised_.before; })},
        {"Level", says([this] { return raised_.level; })},
        {"Btn_Close", quits(&MasterRaisedPanelScript::quit)},
    };
  }
  void quit() {
    Close();
    PopupManager::openNextIfFree();
  }

  MasterRaised raised_;

 public:
  void Show(const MasterRaised& raised) {
    raised_ = raised;
    PopupManager::makeOthersWaitBehind(scene());
  }
};

}  // namespace

SCREEN(MasterRaisedPanel, MasterRaisedPanelScript)

}  // namespace layer
