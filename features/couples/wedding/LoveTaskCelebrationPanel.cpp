#include "features/chat/ChatManager/ChatManager.h"
#include "features/couples/wedding/LoveTaskManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/screens/Effect.h"

namespace layer {

using namespace LoveTaskManager;

namespace {

// Plays the effect for a finished step. However it ends, celebration.end
// has to run: it leads on to the next step.
class CelebrationPanel final : public PanelScript {
  bool onEscKeyDown() override {
    end();
    return true;
  }
  void end() {
    const auto next = std::exchange(next_, {});
    Close();
    next();
  }

  Callback<> next_;

 public:
  void Show(const Celebration& celebration) {
    next_ = celebration.end;
    playOn(root(), celebration.effect);
    scene().postCall(celebration.frames, whileHere(&CelebrationPanel::end));
  }
};

}  // namespace

SCREEN(LoveTaskCelebrationPanel, CelebrationPanel)

}  // namespace layer
