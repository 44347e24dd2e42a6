/*
 * Shows the texts from countDownTexts, the first on start and then one per update while the
 * manager counts. A tap ends the counting and leads on to the settlement.
 */
#include "host/GameSceneManager.h"
#include "screens/PanelScript.h"
#include "shared/notices/CountDownManager.h"
#include "shared/notices/NoticeQueue.h"

namespace layer {
namespace {

class Panel final : public PanelScript {
  Controls controls() override { return {{"btn_img_alhpa_bg", quits(&Panel::skip)}}; }
  void awake() override { scene().moveBack(); }
  void start() override {
    if (!showNext()) Close();
  }
  void update(double) override {
    if (CountDownManager::isCounting()) showNext();
  }

  // False for an empty text too, though that still blanks the label; only start() closes the panel
  // on it.
  bool showNext() {
    const auto text = countDownTexts.take();
    if (text) child("panel/Text").setText(*text);
    return text && !text->empty();
  }
  void skip() {
    CountDownManager::setCounting(false);
    Hide();
    GameSceneManager::OpenSettlement();
  }
};

}  // namespace

SCREEN(CountDownManager::CountDownPanel, Panel)

}  // namespace layer
