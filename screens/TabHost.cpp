/*
 * Lets many TabHost descriptions share one panel, each opened under its own name, chain and layer.
 * Open() hands the panel a Visit; Show() adds the toggles the first time, then switches, and a
 * toggle calls turned(), which shows or hides what its tab stands for. While a tab's show runs,
 * the shared state names the host, so that opens() can note which host a screen belongs to. Later
 * quits() looks that up and passes Escape on to the host.
 */
#include "screens/TabHost.h"

#include "core/ModuleState.h"
#include "features/guides/GuideManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/TogToggleGroup.h"

namespace {

struct Visit {
  const TabHost* host = nullptr;
  int64_t tab = 1;
  Callback<> back = {};
  int64_t first = 0, second = 0;
};

struct State {
  const TabHost* turning = nullptr;                          // one of its tabs is shown right now
  std::map<std::string, const TabHost*, std::less<>> hosts;  // by the names of the tabs' screens
};
ModuleState<State> state;

Screen<Visit> card(const TabHost& host) {
  return {.path = "CommonClass/TabHost", .name = host.name, .chain = host.chain, .layer = host.layer};
}

const HostedTab* find(const TabHost& host, int64_t number) {
  const HostedTab* tab = host.tabs;
  while (tab && tab->number != number) tab = tab->next;
  return tab;
}

class TabHostPanel final : public PanelScript {
  Controls controls() override { return {{"Btn_Quit", press(&TabHostPanel::quit)}}; }
  void enable() override {
    // Before the first Show() there is no host yet; Show() then follows the events itself.
    if (!visit_.host) return;
    follow();
    turned(tabs_.GetOnIndex(), true);
  }
  void disable() override { turned(tabs_.GetOnIndex(), false); }
  void follow() {
    if (!visit_.host->leaves.empty()) on(visit_.host->leaves, &TabHostPanel::Close);
    if (!visit_.host->redPoints.empty())
      on(visit_.host->redPoints, [this](const Value& tab) {
        if (tab.isWhole()) tabs_.CheckRedPoint(tab.whole());
        else tabs_.CheckRedPoint();
      });
  }

  void addTabs() {
    // Toggles go by position, so gaps are filled: with tabs 1 and 3, toggle 2 has no name and
    // doesn't show.
    int64_t last = 0;
    for (auto tab = visit_.host->tabs; tab; tab = tab->next) last = std::max(last, tab->number);
    for (int64_t number = 1; number <= last; ++number) {
      const HostedTab* tab = find(*visit_.host, number);
      tabs_.AddToggle(
          {.name = tab ? ScriptCallHost::String(tab->told.name) : std::string(),
           .func = [this, number](bool on) { turned(number, on); },
           .shows = [tab] { return tab && tab->isOpen(); },
           .redPoint = tab ? tab->told.redPoint : nullptr});
    }
  }
  void turned(int64_t number, bool on) {
    const HostedTab* tab = visit_.host ? find(*visit_.host, number) : nullptr;
    if (!tab) return;
    if (!on) return tab->told.hide();
    if (!tab->isOpen()) return;  // none is
    // Only the tab that was asked for gets the two arguments, and only once: after Open(2, back,
    // 7, 5) its first show gets 7 and 5, the next one 0 and 0.
    bool asked = number == visit_.tab;
    state->turning = visit_.host;
    // A failing show mustn't leave `turning` set, or screens that open later would count as this
    // host's.
    guarded([&] {
      tab->told.show(asked ? std::exchange(visit_.first, 0) : 0, asked ? std::exchange(visit_.second, 0) : 0);
    });
    state->turning = nullptr;
  }

  bool onEscKeyDown() override {
    quit();
    return true;
  }
  void quit() {
    // Taken out before Close(), so that it runs once and needs nothing of the panel afterwards.
    auto back = std::exchange(visit_.back, {});
    Close();
    back();
  }

  Visit visit_;
  TogToggleGroup tabs_{*this, "Tabs"};

 public:
  void Show(const Visit& visit) {
    bool isNew = !visit_.host;
    visit_ = visit;
    if (isNew) {
      follow();
      addTabs();
    }
    tabs_.SwitchToggle(visit.tab);
  }
};

const Screen<Visit> anyCard{.path = "CommonClass/TabHost"};

}  // namespace

SCREEN(anyCard, TabHostPanel)

void TabHost::Open(int64_t tab, Callback<> back, int64_t first, int64_t second) const {
  card(*this).Open({this, std::max<int64_t>(tab, 1), std::move(back), first, second});
}
void TabHost::Close() const { card(*this).Close(); }
bool TabHost::isOpen() const { return card(*this).isOpen(); }

bool TabHost::redPoint() const {
  for (auto tab = tabs; tab; tab = tab->next)
    if (tab->told.redPoint && tab->isOpen() && guarded(tab->told.redPoint)) return true;
  return false;
}

void TabHost::opens(UIScene screen) {
  if (state->turning) state->hosts[str(screen.name())] = state->turning;
}
// False if no host has opened the screen or that host isn't active; otherwise the host's script
// answers.
bool TabHost::quits(UIScene screen) {
  auto found = state->hosts.find(screen.name());
  if (found == state->hosts.end()) return false;
  UIScene host = ScriptCallHost::OnlyFindActiveUIScene(found->second->name);
  return host && host.script()->run(SceneStep::onEscKeyDown, 0);
}

// Puts itself at the head of the host's list, which holds a bare pointer: the tab must stay at its
// address.
HostedTab::HostedTab(TabHost& host, int64_t number, Told told)
    : number(number), told(std::move(told)), next(std::exchange(host.tabs, this)) {}

bool HostedTab::isOpen() const {
  return (!told.functionId || !GuideManager::IsLock(told.functionId)) && (!told.shows || guarded(told.shows));
}
