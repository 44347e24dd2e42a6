/*
 * Announces the function that opens next: Show() keeps one Notice from ReturnWillOpenFunId(), and
 * the controls read the icon, the name, the servers and what is still awaited from it.
 */
#include "core/timer.h"
#include "features/menu/FunOpenAdvanceNoticeManager.h"
#include "host/Texts.h"
#include "schema/GuideManager.h"
#include "screens/PanelScript.h"

using namespace FunOpenAdvanceNoticeManager;
using ScriptCallHost::String;

namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Back)},
        {"Function", showsWhile([this] { return next_.functionId != 0; })},
        {"Function/Icon", sprite([this] { return function().photo; })},
        {"Function/Name", says([this] { return function().Name; })},
        {"Function/When", live(says(&Panel::When))},
        {"Function/Servers", showsWhile([this] { return servers() != 0; }),
         says([this] { return String("MainMenu_NextServers", servers()); })},
    };
  }

  const OpenactionRow& function() const { return *OpenactionData.Get(next_.functionId); }
  int64_t servers() const { return IsMatchUnionServerStage(next_.functionId); }
  // For a day, needed counts days of 86400 seconds on the clock of timer::ServerTime(): 3 days at
  // server time 200000 leave 259200 - 200000 = 59200 seconds. Otherwise needed itself goes into
  // the text.
  std::string When() const {
    if (next_.awaits == day) return SetTime(double(next_.needed) * 86400 - timer::ServerTime());
    return String(
        next_.awaits == worldLevel ? "MainMenu_NextWorldLevel" : "MainMenu_NextLevel", next_.needed);
  }

  Notice next_;

 public:
  void Show(const Callback<>& closed) {
    comesBackTo(closed);
    next_ = ReturnWillOpenFunId();
  }
};

}  // namespace

SCREEN(FunOpenAdvanceNoticePanel, Panel)
