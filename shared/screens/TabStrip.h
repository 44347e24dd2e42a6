#pragma once
#include "screens/AnyChoice.h"
#include "screens/Page.h"

namespace layer {

// A strip of tabs, of which one is on. Tabs have numbers, from 1. Their nodes under the strip's root are
// "btn_1", "btn_2" and so on; those that the prefab lacks are copies of its template "btn2". Where the prefab
// gives its tabs names of their own, each tells its `node`, and there are no templates.
//
//   TabStrip tabs_{*this, "Tabs", "Goods"};  // each tab begins at the top of the list "Goods"
//   void awake() override { tabs_.addTab({.name = text, .page = &goods_}); }
//   void Show(int64_t tab) { tabs_.switchTo(tab); }
//
// Its locks, red dots and decorations are drawn with the screen, and a tab that turns is decorated at once. If
// the tab that is on is locked meanwhile, the first open one takes its place.
class TabStrip final : public Page, public AnyChoice {
 public:
  struct Tab {
    std::string name;             // may be empty where icons tell the tabs apart
    Callback<bool> turned = {};   // hears whether the tab is on
    Page* page = nullptr;         // shows while the tab is on, and already does when `turned` runs
    int64_t functionId = 0;       // the tab shows once this function is open
    Function<bool()> shows = {};  // in place of functionId: whether the tab shows
    Function<bool()> redPoint = {};
    Callback<Node> decorate = {};
    std::string_view node = {};  // the prefab's own name for it
  };

  TabStrip(Page& owner, std::string_view path, std::string_view list = {})
      : Page(owner, path), screen_(owner), list_(list) {
    turnOn(true);
  }

  void addTab(Tab tab);
  void clear();  // all tabs go; their nodes wait for new ones

  // Turns a tab on, or the first one that shows if that one is hidden. A number that no tab has changes
  // nothing, unless none is on yet. `turned` of a tab that is on already runs again.
  void switchTo(int64_t number);
  void turnAllOff();
  int64_t currentTab() const;         // 0 when none is on
  Node nodeOf(int64_t number) const;  // empty when there is none

  void refreshLocks();
  void checkRed();

 private:
  struct Entry {
    Tab tab;
    Node toggle;
    RedDot dot;
    bool isOpen() const;
  };

  Controls controls() override;
  Node place() const override { return root(); }
  ChosenEntry chosenNow() const override;
  void chooseAgain(const ChosenEntry& tab) override;
  void draw();
  void leaveClosedTab();
  bool isOutdated() const override;
  const Entry* entry(int64_t number) const;

  const Page& screen_;
  const std::string_view list_;
  std::vector<Entry> tabs_;
};

}  // namespace layer
