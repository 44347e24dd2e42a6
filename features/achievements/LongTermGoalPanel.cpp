/*
 * Shows the long-term goals in two levels of tabs, categories and their classes, with a list of
 * the goals in the chosen class and a home page with points. Choosing a category rebuilds the
 * class tabs, choosing a class sets what inOrder() is asked for, and the list then draws from the
 * ids it returned. Claims go to the manager, whose changed event redraws the panel. Show() has to
 * choose the home category, as this starts the first drawing.
 */
#include "features/achievements/LongTermGoalManager/LongTermGoalManager.h"
#include "host/PlayerPrefs.h"
#include "host/Scrolling.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/cells/Markup.h"
#include "shared/player/Me.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/screens/CommonUI/CurrencyBars.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/TabStrip.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

namespace layer {

using namespace LongTermGoalManager;
using ScriptCallHost::phrase;

namespace {

constexpr int64_t homeCategory = 1;

// For a goal {200, 50} with progress 12 it gives "(12/50)", and once it is reached "(50/50)" in
// green, whatever progress is stored. An endless kind has no number to reach, so it shows its
// count while it is doing and nothing afterwards. Silent kinds show nothing at all.
std::string progressText(int64_t id, const List<int64_t>& condition) {
  constexpr int64_t silent[] = {132, 133}, endless[] = {178, 189, 192, 210};
  // Missing numbers count as 0, so a goal without a condition is of no listed kind.
  const int64_t kind = condition.empty() ? 0 : condition[0], most = condition.size() > 1 ? condition[1] : 0;
  const bool isDoing = statusOf(id) == doing, isEndless = contains(endless, kind);
  if (contains(silent, kind) || (isEndless && !isDoing)) return {};
  const int64_t now = progressOf(id);
  if (isEndless) return str("(", phrase("AutoExport954"), now, ")");
  return isDoing ? str("(", now, "/", most, ")") : Markup::inGreen(str("(", most, "/", most, ")"));
}

// All long-term goals by category and class. The first tab shows the points that the player has in each.
class Panel final : public PanelScript {
  Controls controls() override {
    Controls controls{
        {"Title", label("AutoExport826")},
        {"Btn_Quit", press(&Panel::Back)},
        {"ComUI_currencyBar", CommonUI::topCoinBar([this] { return wayBack(); })},
        {"Btn_GetAll", label("AutoExport835"), press(claimAll), redPoint(anyWaits),
         showsWhile([] { return PlayerInfo::me().vip >= ScriptCallHost::GetGlobalSetupParam("Cj_yjlq"); })},
        {"HideClaimed", onWhile([this] { return hidesClaimed_; }), toggles(&Panel::hideClaimed)},
        {"HideClaimed/Text", label("AutoExport834")},
        {"Home", showsWhile([this] { return category_ == homeCategory; })},
        {"Classes", showsWhile([this] { return category_ != homeCategory; })},
        {"List", arrows(),
         rows(
             [this] {
               // Kept in a field because draw() gets just an index and must find the same goal
               // that was counted here.
               ids_ = inOrder(category_, class_, hidesClaimed_);
               return ids_.size();
             },
             &Panel::draw)},
    };
    // The names of the bars have consecutive keys, the first belonging to category 1: bar 3 gets
    // 827 + 3 - 1, so "AutoExport829".
    constexpr int64_t bars = 7, firstName = 827;
    for (int64_t category = homeCategory; category <= bars; ++category) {
      const std::string bar = str("Home/Bar", category);
      controls.push_back({bar, filled([category] {
                            const Points all = points(category);
                            // Converted before dividing, as whole numbers would give 0 for 5 of 20
                            // instead of 0.25. A category without points shows an empty bar and
                            // avoids dividing by zero.
                            return all.all ? double(all.got) / double(all.all) : 0;
                          })});
      controls.push_back({bar + "/Name", label(str("AutoExport", firstName + category - homeCategory))});
      controls.push_back({bar + "/Points", says([category] {
                            const Points all = points(category);
                            return str(all.got, "/", all.all);
                          })});
    }
    return controls;
  }
  void awake() override {
    for (const auto& [category, classes] : categories())
      categories_.addTab(
          {.name = phrase(str("ChengJiuMenu", category)),
           .turned =
               [this, category](bool on) {
                 if (on) chooseCategory(category);
               },
           .redPoint = [category] { return waitsIn(category); }});
    // The index counts from 0 and the classes from 1. The dots on the arrows therefore fit only
    // while the class numbers have no gaps.
    setScrollArrows(child("Classes"), child("ClassesUp"), child("ClassesDown"), [this](int64_t index) {
      return waitsIn(category_, index + 1);
    });
  }
  void enable() override {
    if (isPause()) askAgain();
    redrawsOn(changed);
    on(&Panel::GS2U_getAttainmentRewardRet);
  }

  // Starts again at class 1, since the old class number may not exist in the new category. The old
  // tabs have to go before new ones are added.
  void chooseCategory(int64_t category) {
    category_ = category;
    class_ = 1;
    classes_.clear();
    if (category != homeCategory)
      for (const auto& [goalClass, ids] : categories().at(category))
        classes_.addTab(
            {.name = phrase(str("ChengJiuMenu", category, "_", goalClass)),
             .turned =
                 [this, goalClass](bool on) {
                   // Ignores being turned off, so that the tab being left doesn't set class_ back
                   // to its own number.
                   if (!on) return;
                   class_ = goalClass;
                   fromTop();
                 },
             .redPoint = [category, goalClass] { return waitsIn(category, goalClass); }});
    // The home page has no class tabs whose callback could redraw, so it does so itself. In other
    // categories switchTo(1) leads to fromTop() through the first tab.
    if (category == homeCategory) return fromTop();
    classes_.switchTo(1);
    child("Classes").scrollTo(0);
  }
  // A claimed goal moves to the end of the list or vanishes from it, so the player is taken back
  // to the top, where the next rewards wait.
  void GS2U_getAttainmentRewardRet(const msg::GS2U_getAttainmentRewardRet&) { fromTop(); }
  void fromTop() {
    child("List").scrollTo(0);
    redraw();
  }

  // The player's id is part of the key, so characters on the same device keep separate choices.
  static std::string hidesKey() { return str("HideAlreadyGetAchieve", PlayerInfo::me().id); }
  void hideClaimed(bool hides) {
    // An unchanged value neither writes the preferences nor scrolls the list away from where the
    // player is.
    if (hides == hidesClaimed_) return;
    hidesClaimed_ = hides;
    PlayerPrefs::SetInt(hidesKey(), hides);
    PlayerPrefs::Save();
    fromTop();
  }

  void draw(Node row, int64_t index) {
    const int64_t id = ids_[index];
    // The ids come from the rows of this table, by way of categories(), so the row exists.
    const auto& goal = *AttainmentsNewData.Get(id);
    const Status status = statusOf(id);
    row.child("Name").setText(phrase(goal.Name));
    row.child("Text").setText(describe(id));
    row.child("Progress").setText(progressText(id, goal.Param.empty() ? List<int64_t>() : goal.Param[0]));

    constexpr int64_t pointsItem = 1020;
    List<ItemCellData> rewards = CommonUI::rewards(goal.Award);
    // The goal's points are shown as one more item behind its real rewards.
    if (goal.AttaVal > 0) rewards.push_back({.m_itemId = pointsItem, .m_itemNum = goal.AttaVal});
    showItemCells(row.child("Rewards"), rewards, wayBack());

    const Node go = row.child("Btn_Go"), get = row.child("Btn_Get"), got = row.child("Claimed");
    // The three marks at the end of a row exclude one another by status. A goal that is still
    // doing and has no place to jump to shows none of them.
    go.setActive(status == doing && goal.Interface > 0);
    go.setText(phrase("YuyanNewDesc12"));
    // Copies the number of the jump, so that the press doesn't depend on the local reference to
    // the row.
    go.onPress([this, jump = goal.Interface] { UIJumpManager::jumpTo(jump, wayBack()); });
    get.setActive(status == reached);
    get.setText(phrase("YuyanNewDesc13"));
    get.onPress([id] { claim({id}); });
    got.setActive(status == claimed);
    got.setText(phrase("Lv_gift3"));
  }

  // Together these say which goals the list shows; class_ counts from 1 like the tabs.
  int64_t category_ = homeCategory, class_ = 1;
  bool hidesClaimed_ = false;
  List<int64_t> ids_;  // as the list shows them
  TabStrip categories_{*this, "Categories"}, classes_{*this, "Classes"};

 public:
  void Show(const Callback<>& back) {
    comesBackTo(back);
    // Read before the tab is switched, as that already draws the list. A player who has never
    // chosen sees the claimed goals too.
    hidesClaimed_ = PlayerPrefs::GetInt(hidesKey()) == 1;
    categories_.switchTo(homeCategory);
  }
};

}  // namespace

SCREEN(LongTermGoalManager::LongTermGoalPanel, Panel)

}  // namespace layer
