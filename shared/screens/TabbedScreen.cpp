/*
 * Runs a screen whose tabs come from several features. Open() chooses what to tell the player and
 * hands a Visit to the panel through card(); the panel's Show() then builds the strip, whose
 * callbacks end in turnTab(), which calls the features' show and hide. The panel keeps the Visit,
 * the tab that shows and whether the two numbers were handed over. FeatureTab objects link
 * themselves into their host's list, so they must exist before the panel first shows.
 */
#include "shared/screens/TabbedScreen.h"

#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/VisitListener.h"
#include "screens/tabs.h"
#include "shared/guides/GuideManager.h"
#include "shared/notices/say.h"
#include "shared/screens/CommonUI/CurrencyBars.h"
#include "shared/screens/SharedScreens.h"
#include "shared/screens/TabStrip.h"
#include "shared/screens/gates.h"

namespace layer {

using ScriptCallHost::phrase;

namespace {

// One call of Open(), as the panel receives it. A null host means that Show() has not run yet.
struct Visit {
  const TabbedScreen* host = nullptr;
  int64_t tab = 1;
  Callback<> back = {};
  int64_t first = 0, second = 0;
};

Screen<Visit> card(const TabbedScreen& host) {
  return {.path = "CommonClass/TabHost", .name = host.name, .chain = host.chain, .layer = host.layer};
}

Screen<> backdrop(const TabbedScreen& host) {
  return {.path = {}, .name = host.backdrop, .chain = host.chain};
}

class TabbedScreenPanel final : public PanelScript, public VisitListener {
  Controls controls() override {
    return {
        {"Btn_Quit", quits(&TabbedScreenPanel::quit)},
        {"Title", showsWhile([this] { return !host().title.empty(); }),
         says([this] { return phrase(host().title); })},
        {"Btn_Help", showsWhile([this] { return !host().rules.empty(); }),
         press([this] { CommonNotice::showHelpText(phrase(host().rules)); })},
        {"ComUI_currencyBar", showsWhile([this] { return host().countsMoney; }),
         CommonUI::topCoinBar([this] { return wayBack(); }, [this] { return host().countsItem; })},
    };
  }
  // The controls may ask before Show() has set a host. They then read an empty one, whose blank
  // title and rules keep those controls hidden.
  const TabbedScreen& host() const {
    static const TabbedScreen none{};
    return visit_.host ? *visit_.host : none;
  }
  // Without a host there is nothing to begin yet: Show() calls begin() itself on the first visit.
  void enable() override {
    if (!visit_.host) return;
    begin();
    if (!isPause() && !shown_) tabs_.switchTo(tabs_.currentTab());  // otherwise the tab is as it was left
  }
  void disable() override {
    if (!visit_.host) return;
    if (!visit_.host->backdrop.empty()) backdrop(*visit_.host).Close();
  }
  // With no tab showing this does nothing, as tab numbers start at 1 and none is found for 0.
  void gone() override { turnTab(shown_, false); }
  // The tab that shows may have become locked in the meantime. If so, it is hidden and the whole
  // screen quits.
  void lookAgain() override {
    const FeatureTab* tab = host().tab(shown_);
    if (!tab || tab->isOpen()) return;
    turnTab(shown_, false);  // the strip has found no other open tab
    quit();
  }
  void begin() {  // each time it shows
    if (!visit_.host->backdrop.empty()) backdrop(*visit_.host).Open();
    if (visit_.host->shown && !shown_) visit_.host->shown();  // not after midnight or a detour
  }

  // The strip gets an entry for each number up to the highest, so that its positions equal the tab
  // numbers. With tabs 1 and 4 it has four entries, and 2 and 3 never show.
  void addTabs() {
    int64_t last = 0;
    for (auto tab = visit_.host->tabs; tab; tab = tab->next) last = std::max(last, tab->number);
    for (int64_t number = 1; number <= last; ++number) {
      const FeatureTab* tab = visit_.host->tab(number);
      tabs_.addTab(
          {.name = tab ? phrase(tab->definition.name) : std::string(),
           .turned = [this, number](bool on) { turnTab(number, on); },
           .shows = [tab] { return tab && tab->isOpen(); },
           .redPoint = tab ? tab->definition.redPoint : nullptr});
    }
  }
  // Keeps at most one tab shown: shown_ names it, and each show is matched by one hide, in
  // whatever order the strip reports its changes.
  void turnTab(int64_t number, bool on) {
    const FeatureTab* tab = visit_.host ? visit_.host->tab(number) : nullptr;
    if (!tab) return;
    if (!on) {
      // A tab that was already replaced is not hidden twice: with 3 showing, turning 2 off does
      // nothing.
      if (number != shown_) return;
      // Cleared before the call, so that a hide which leads back here finds no tab showing.
      shown_ = 0;
      return tab->definition.hide();
    }
    if (!tab->isOpen()) return;  // the strip turns such a tab on only if all are locked
    if (shown_ && shown_ != number) turnTab(shown_, false);
    shown_ = number;
    // The exchange runs only for the tab that was asked for. After Open(2, back, 7, 3) tab 2 gets
    // 7 and 3 once, and then 0 and 0. If another tab comes first, it gets zeros and the numbers
    // still wait for tab 2.
    const bool isAsked = number == visit_.tab && !std::exchange(hasTold_, true);
    tabs::openTab(visit_.host->name, [&] {
      tab->definition.show(isAsked ? visit_.first : 0, isAsked ? visit_.second : 0);
    });
  }

  // The callback is taken out first, so it no longer depends on the panel once that closes, and a
  // second quit finds it empty.
  void quit() {
    auto back = std::exchange(visit_.back, {});
    Close();
    back();
  }

  // The lambda holds a copy of the visit instead of the panel, which may be gone by the time the
  // player returns.
  WayBack wayBack() override {  // the tab that is on now, should it have to open anew
    Visit again = visit_;
    again.tab = tabs_.currentTab();
    // The two numbers were meant for the tab first asked for, so another tab must not receive
    // them.
    if (again.tab != visit_.tab) again.first = again.second = 0;
    return keeping({whileHere(&TabbedScreenPanel::Close), [again] {
                      again.host->Open(again.tab, again.back, again.first, again.second);
                    }});
  }

  Visit visit_;
  bool hasTold_ = false;  // the tab that was asked for has been handed its two numbers
  int64_t shown_ = 0;     // the tab whose screen shows
  TabStrip tabs_{*this, "Tabs"};

 public:
  const Callback<>& cameFrom() const { return visit_.back; }
  // Also serves a panel that is already open: the visit is replaced and the tab switched, but the
  // strip is built only once.
  void Show(const Visit& visit) {
    bool isNew = !visit_.host;
    visit_ = visit;
    hasTold_ = false;
    if (!visit.host->closingEvent.empty()) on(visit.host->closingEvent, &TabbedScreenPanel::Close);
    if (isNew) {
      begin();
      addTabs();
    }
    tabs_.switchTo(visit.tab);
  }
};

// Has only the path, which card() uses for each host too, so one registration covers them all.
const Screen<Visit> anyCard{.path = "CommonClass/TabHost"};

}  // namespace

SCREEN(anyCard, TabbedScreenPanel)

void TabbedScreen::Open(int64_t tab, Callback<> back, int64_t first, int64_t second) const {
  const FeatureTab* wanted = this->tab(tab);
  const bool hasAny = firstOpen() != 0;
  // A tab with a locked function has the gate say why. If the function is open but the tab's own
  // condition fails, the general text appears instead. An unknown number, such as the default 0,
  // is met with a text only if no tab is open.
  if (wanted ? !wanted->isOpen() && Gate{wanted->definition.functionId}.isOpenOrSays() : !hasAny)
    say("AutoExport613");
  if (!hasAny) return back();
  card(*this).Open({this, std::max<int64_t>(tab, 1), std::move(back), first, second});
}
void TabbedScreen::Close() const { card(*this).Close(); }
// Gives an empty callback if the screen isn't active or its script is of another class.
static Callback<> backFrom(const TabbedScreen& host) {  // to where the player had come from
  UIScene scene = ScriptCallHost::OnlyFindActiveUIScene(host.name);
  auto open = scene ? dynamic_cast<TabbedScreenPanel*>(scene.script()) : nullptr;
  return open ? open->cameFrom() : Callback<>();
}
// The callback is read now, while the panel is still there, and not when the player returns.
WayBack TabbedScreen::wayBackTo(int64_t tab, int64_t first, int64_t second) const {
  return keeping(
      {[this] { Close(); }, [=, this, back = backFrom(*this)] { Open(tab, back, first, second); }});
}
void TabbedScreen::turnTo(int64_t tab) const { Open(tab, backFrom(*this)); }
bool TabbedScreen::isOpen() const { return card(*this).isOpen(); }

const FeatureTab* TabbedScreen::tab(int64_t number) const {
  const FeatureTab* tab = tabs;
  while (tab && tab->number != number) tab = tab->next;
  return tab;
}

bool TabbedScreen::hasRedPoint() const {
  for (auto tab = tabs; tab; tab = tab->next)
    if (tab->definition.redPoint && tab->isOpen() && guarded(tab->definition.redPoint)) return true;
  return false;
}

// The list is not sorted by number, so all of it is searched. The number is compared first, which
// spares calling isOpen() on tabs that couldn't win.
int64_t TabbedScreen::firstOpen() const {
  int64_t first = 0;
  for (auto tab = tabs; tab; tab = tab->next)
    if ((!first || tab->number < first) && tab->isOpen()) first = tab->number;
  return first;
}

// Puts itself at the head of the host's list and is never taken out, so it must live as long as
// the host. The host needs constant initialization, since tabs in other sources may be constructed
// before any code here runs.
FeatureTab::FeatureTab(TabbedScreen& host, int64_t number, Definition definition)
    : number(number), definition(std::move(definition)), next(std::exchange(host.tabs, this)) {}

// A functionId of 0 sets no such condition. `shows` is not asked while the function is locked.
bool FeatureTab::isOpen() const {
  return (!definition.functionId || !GuideManager::isLocked(definition.functionId)) &&
         (!definition.shows || guarded(definition.shows));
}

}  // namespace layer
