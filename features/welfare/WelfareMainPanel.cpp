/*
 * Shows the registered welfare pages as tabs, with the rewards and special controls of the open
 * one. Turning a tab sets page_, from which the controls and the reward list read what to show.
 * Claims go to the page's own function if it has one, otherwise to the server, and news comes back
 * through the changed event, which redraws the panel.
 */
#include "core/message.h"
#include "features/recharge/RechargeManager/RechargeManager.h"
#include "features/welfare/WelfareManager.h"
#include "host/Texts.h"
#include "schema/WelfareManager.h"
#include "screens/PanelScript.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using namespace WelfareManager;

namespace {

// A tab for each page, and below the tabs the rewards of the open page.
class Panel final : public PanelScript {
  // Conditions test page_ first, because there is no page until a tab has been turned for the
  // first time.
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Back)},
        {"Title", label("LoginGiftMainPanel_Title")},
        {"Note", showsWhile([this] { return page_ && page_->definition.note; }),
         says([this] { return page_->definition.note(); })},
        {"Btn_Recharge", label("DayRechargePanel_Recharge"),
         showsWhile([this] { return page_ && page_->definition.leadsToRecharge; }), press([this] {
           const WayBack way = wayBack();
           way.leave();
           RechargeManager::showRechargePanel(way.back);
         })},
        {"Code", showsWhile([this] { return page_ && page_->definition.kind == code; })},
        {"Code/Field", typed([this] { redraw(); })},
        {"Code/Btn_Send", label("LoginGiftMainPanel_Send"),
         enabledWhile([this] { return !typedCode().empty(); }),
         press([this] { send(msg::U2GS_PlatActiveCode{typedCode()}); })},
    };
  }
  // Show uses a page's kind as the number of its tab, so the pages must come in the order of their
  // kinds and without a gap.
  void awake() override {
    for (const WelfarePage* page : WelfarePage::all())
      tabs_.addTab(
          {.name = ScriptCallHost::phrase(page->definition.name),
           .turned =
               [this, page](bool on) {
                 if (on) turnTo(page);
               },
           .shows = [page] { return page->isOpen(); },
           .redPoint = [page] { return page->isDue(); }});
  }
  void enable() override {
    on(changed, &Panel::follow);
    send(msg::U2GS_getRegisterData{});
  }
  // Unlike turnTo, this calls looked without tellChange, which would raise the very event that
  // runs this method, again and again.
  void follow() {
    if (page_ && !page_->isOpen()) tabs_.switchTo(1);  // the server has closed the page
    else if (page_ && page_->definition.looked) page_->definition.looked();
    redraw();
  }

  // page_ must be set before tellChange, since the event leads straight to follow, which looks at
  // the open page.
  void turnTo(const WelfarePage* page) {
    page_ = page;
    if (page->definition.looked) {
      page->definition.looked();
      tellChange();
    }
    redraw();
  }
  static int64_t firstDue() {
    for (const WelfarePage* page : WelfarePage::all())
      if (page->isDue()) return page->definition.kind;
    return login;
  }
  std::string typedCode() const { return child("Code/Field").text(); }
  void take(int64_t id) {
    if (page_->definition.take) page_->definition.take(id, wayBack());
    else WelfareManager::take(page_->definition.kind, id);
  }

  const WelfarePage* page_ = nullptr;
  TabStrip tabs_{*this, "Tabs", "Awards/List"};
  TaskList rewards_{
      *this, "Awards", [this] { return page_ ? page_->rewards() : List<TaskShown>(); },
      [this](int64_t id) { take(id); }};

 public:
  // A kind outside 1 to 10, such as the default 0, opens the first page with a red dot, or the
  // logins if none has one.
  void Show(const WelfareVisit& opened) {
    comesBackTo(opened.back);
    const bool isKnown = login <= opened.kind && opened.kind <= phone;
    tabs_.switchTo(isKnown ? opened.kind : firstDue());
  }
};

}  // namespace

SCREEN(WelfareMainPanel, Panel)

}  // namespace layer
