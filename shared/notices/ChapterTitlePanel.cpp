/*
 * Plays the title of a chapter as a timed sequence. Show() makes other popups wait, starts the
 * effect and the sound, and sets two timers: one reveals the texts, the other closes the screen.
 * disable() removes the effect and tells listeners that the sequence is over.
 */
#include "host/SFXManager.h"
#include "host/Setup.h"
#include "screens/PanelScript.h"
#include "shared/cells/ConfigTexts.h"
#include "shared/models/ModelManager.h"
#include "shared/notices/PopupManager.h"
#include "shared/tasks/TaskManager.h"

namespace layer {
namespace {

// A chapter of the story begins: its name and its motto.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Image", sprite("ZJ_dikuang001/ZJ_dikuang001")},
        {"text_Title", says([this] { return showsText_ ? ConfigTexts::textOfKey(row().chaptername) : ""; })},
        {"text_Describe",
         says([this] { return showsText_ ? ConfigTexts::textOfKey(row().chapterslogan) : ""; })},
    };
  }
  void disable() override {
    ModelManager::destroyVFXModel(std::exchange(effect_, {}));
    eventHub::emit("OnTaskChapterAnimEnd");
  }

  // A chapter without a row gives an empty one, so the texts can be asked for without a check.
  const TaskChapterRow& row() const { return TaskChapterData.Get(chapter_).orEmpty(); }
  void showText() {
    // controls() reads this flag, so it must be set before the redraw.
    showsText_ = true;
    redraw();
    if (const auto& sound = row().describer_sfx; !sound.empty()) SFXManager::Play2DSound(sound);
  }

  int64_t chapter_ = 0;
  bool showsText_ = false;
  Node effect_;

 public:
  void Show(int64_t chapter) {
    chapter_ = chapter;
    PopupManager::makeOthersWaitBehind(scene());
    constexpr int64_t front = 7;
    effect_ =
        ModelManager::showVFXModel("Prefabs/VFX/UI/Fx_UI_zhangjie_open", 100, child("vfx_Title"), front);
    for (auto voices : {"yd_", "jq_"}) SFXManager::StopSoundsFrom(voices);
    SFXManager::Play2DSound("*zhangjiekaishi");
    // The settings are in milliseconds and after() takes seconds: 500 becomes 0.5.
    auto seconds = [](std::string_view key, int64_t fallback) {
      return double(ScriptCallHost::GetGlobalSetupParam(key, fallback)) / 1000;
    };
    // Both timers start now, so with the fallbacks the texts stand for 3.5 of the 4 seconds. A
    // closing time shorter than the delay would end the screen before they appear.
    after(seconds("UIChapterSTRShowDelay", 500), &Panel::showText);
    after(seconds("UIChapterCloseTime", 4000), &Panel::Close);
  }
};

}  // namespace

SCREEN(TaskManager::ChapterTitlePanel, Panel)

}  // namespace layer
