/*
 * Tells that the room is gone and offers two ways on: the sure button closes and then runs the
 * callback given to Show, the quit button only closes.
 */
#include "CommonClass/PanelScript.h"
#include "manager/SquardManager.h"

namespace {

// The room is gone; there are others.
class Warning final : public PanelScript {
  Controls controls() override {
    return {
        {"Text", label("Squard_Gone")},
        {"Btn_Sure", label("SURE"), press([this] {
           // Copied before Close, so that the call after it doesn't depend on this panel's member.
           const auto toRooms = toRooms_;
           Close();
           toRooms();
         })},
        {"Btn_Quit", press(&Warning::Close)},
    };
  }
  Callback<> toRooms_;

 public:
  void Show(const Callback<>& toRooms) { toRooms_ = toRooms; }
};

}  // namespace

SCREEN(SquardManager::LeaderGoneWarning, Warning)
