/*
 * Shows a group of the hub as a row of tabs and opens the page of the chosen one as a separate
 * screen. Show takes a visit, reads the entries and builds the tabs; switching a tab leads to
 * choose(), which swaps the page through turnTo(). When activities change, renew() reads the
 * entries again but touches the tabs only if it must. The group reported through setShownGroup
 * tells openHub what is on view.
 */
#include "core/lookUp.h"
#include "features/promotions/PromotionCenterManagerPrivate.h"
#include "screens/PanelScript.h"
#include "screens/VisitListener.h"
#include "screens/detours.h"
#include "screens/tabs.h"
#include "shared/screens/Backdrop.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using namespace PromotionCenterManager;

namespace {

constexpr Screen<> PromotionHubBackdrop{
    .path = "ui/PromotionNew/PromotionNewBG", .chain = Chains::promotionScreens};

// The hub: the activities of a group, and beside them the page of the one that is chosen.
class Panel final : public PanelScript, public VisitListener {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Back)},
        {"Name", says([this] {
           const auto named = std::ranges::find_if(
               entries_, [](const PromotionHubEntry& entry) { return !entry.groupName.empty(); });
           return named == entries_.end() ? std::string() : named->groupName;
         })},
        {"Nothing", label("PromotionCenter_Nothing"), showsWhile([this] { return entries_.empty(); })},
        {"Rules", showsWhile([this] { return !page_; }),
         says([this] { return rulesOf(activity(chosen_).orEmpty()); })},
    };
  }
  void enable() override {
    keep(opened(PromotionHubBackdrop));
    on(changed, &Panel::renew);
    if (!visit_.group) return;
    // Passes chosen_ instead of the id first asked for, so the player finds the tab that was last
    // chosen.
    if (!isPause()) return Show(HubVisit{visit_.group, chosen_, visit_.closed});
    setShownGroup(visit_.group);
    askForActivities(visit_.group);
  }
  void lookAgain() override { renew(); }  // activities begin and end, and dots go once something was seen
  void disable() override {
    if (!isCovered()) setShownGroup(0);  // a covered hub may still wait for another group
  }
  void gone() override { turnTo(nullptr); }

  void renew() {
    // entries_ is replaced even if the tabs can stay, because their red dots are read from it.
    // Only other ids, titles or another order call for new tabs.
    const List<PromotionHubEntry> before = std::exchange(entries_, hubEntries(visit_.group));
    if (std::ranges::equal(before, entries_, [](const PromotionHubEntry& a, const PromotionHubEntry& b) {
          return a.id == b.id && a.title == b.title;
        }))
      return tabs_.checkRed();
    addTabs(chosen_);  // the page of one that has ended stays until the player chooses another
  }
  void addTabs(int64_t chosen) {
    tabs_.clear();
    for (const PromotionHubEntry& entry : entries_)
      tabs_.addTab(
          {.name = entry.title,
           .turned =
               [this, id = entry.id](bool on) {
                 if (on) choose(id);
               },
           .redPoint = [this, id = entry.id] { return find(id) && find(id)->red; }});
    // Tabs count from 1, so the entry at position 2 has tab 3. An id that is no longer listed
    // switches to none.
    if (!chosen) tabs_.switchTo(1);
    else if (find(chosen)) tabs_.switchTo(find(chosen) - entries_.begin() + 1);
    redraw();
  }
  const PromotionHubEntry* find(int64_t id) const { return lookUp(entries_, id, &PromotionHubEntry::id); }

  void choose(int64_t id) {
    // Choosing the same activity again does nothing while its page is open. One without a page
    // goes on.
    if (std::exchange(chosen_, id) == id && page_) return;
    turnTo(find(id)->page);
    if (page_) {
      tabs::setHost(page_->name, PromotionHubPanel.name);
      page_->Open(id);
    } else {
      // Without a page of its own the activity shows its rules here, so choosing it is what counts
      // as having seen it.
      markSeen(activity(id).orEmpty());
    }
    redraw();
  }
  void turnTo(const Screen<int64_t>* page) {
    // Several activities can share a screen; then it stays open and choose() hands it the new id.
    if (page_ && page_ != page) page_->Close();
    page_ = page;
  }

  HubVisit visit_;
  List<PromotionHubEntry> entries_;
  // May name an activity that has left entries_, while its page is still open.
  int64_t chosen_ = 0;
  const Screen<int64_t>* page_ = nullptr;
  TabStrip tabs_{*this, "Tabs"};

 public:
  void Show(const HubVisit& visit) {
    visit_ = visit;
    comesBackTo(visit.closed);
    setShownGroup(visit.group);
    entries_ = hubEntries(visit.group);
    // With no entries there is no tab to replace the old page, so it has to be closed here.
    if (entries_.empty()) {
      chosen_ = 0;
      turnTo(nullptr);
    }
    // An id that isn't in this group becomes 0, which stands for the first tab.
    addTabs(find(visit.id) ? visit.id : 0);
  }
};

}  // namespace

SCREEN(PromotionHubBackdrop, Backdrop)
SCREEN(PromotionHubPanel, Panel)

}  // namespace layer
