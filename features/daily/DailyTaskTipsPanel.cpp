/*
 * Shows the details of one activity in a window of its own. Show() looks the activity up, keeps a
 * copy and redraws, and the controls read their texts and rewards from that copy. When
 * activitiesChanged is raised, Show() runs again with the same id, so the open window follows the
 * server. Two lists of rewards are worked out here: those the activity may give, filtered by level
 * and career, and those it gives for certain by the table, including experience.
 */
#include "config/columns.h"
#include "config/lastReached.h"
#include "core/textAndNumbers.h"
#include "features/daily/ActivityTexts.h"
#include "features/daily/DailyScreenManager.h"
#include "features/daily/LevelShare.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/activities/Schedule.h"
#include "shared/cells/Markup.h"
#include "shared/guides/GuideManager.h"
#include "shared/player/CurrencyItem.h"
#include "shared/player/Me.h"
#include "shared/player/forMe.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace DailyTaskManager;
using ScriptCallHost::phrase;

namespace {

// Describes one activity: its hours, what it needs and its rewards.
class Panel final : public PanelScript {
  Controls controls() override {
    // The items of both lists get the same way back to this window.
    auto way = [this] { return wayBack(); };
    return {
        {"Mask", press(&Panel::Close)},
        {"Btn_Quit", press(&Panel::Close)},
        {"Icon", texture([this] { return ActivityTexts::picture(row()); })},
        {"Name", says([this] { return row().Name; })},
        {"Count", says([this] { return ActivityTexts::count(activity_); })},
        {"Points", says([this] { return ActivityTexts::points(activity_); })},
        {"Time", says(&Panel::time)},
        {"Condition", says(&Panel::condition)},
        {"DescriptionTitle", label("AutoExport698")},
        {"Description", says([this] { return phrase(row().Des); })},
        {"Rewards",
         Trait{
             .draw =
                 [this](Node rewards) {
                   // The rewards hang below a description of varying length, so its height must be
                   // known before they are placed.
                   child("Description").layOut();  // it has just got its text
                   rewards.hangBelow(child("Description"));
                 }}},
        {"Rewards/Shown", showsWhile([this] { return !shownRewards().empty(); })},
        {"Rewards/Shown/Title", label("AutoExport699")},
        {"Rewards/Shown/Items", itemCells([this] { return shownRewards(); }, way)},
        {"Rewards/Given", showsWhile([this] { return !rewards().empty(); })},
        {"Rewards/Given/Title", label("AutoExport701")},
        {"Rewards/Given/Text", label("AutoExport700")},
        {"Rewards/Given/Items", itemCells([this] { return rewards(); }, way)},
        {"Btn_Go", press([this] { goToActivity(row()); }), showsWhile(&Panel::mayGo)},
        {"Btn_Go/Text", says([this] {
           return phrase(row().ID == ActivityTexts::offlinePlay ? "Xianmeng_team21" : "AutoExport640");
         })},
    };
  }
  void awake() override {
    on(activitiesChanged, [this] { Show(activity_.row->ID); });
  }
  // An activity without a row gives an empty one, so the controls can be drawn before the first
  // Show().
  const DailyActivityNewRow& row() const { return activity_.row.orEmpty(); }

  std::string time() const {
    // With TimeType 0 a fixed text stands in place of the hours.
    return phrase("AutoExport695") + (row().TimeType ? hoursText(row().ID, true) : phrase("AutoExport742"));
  }
  // An opening condition goes before the level: NeedLevel is compared only if Openaction is 0.
  // With NeedLevel 30, level 29 may not go and level 30 may. Hours and attempts aren't considered,
  // so the button can show when the activity is already done.
  bool mayGo() const {
    return row().Openaction ? !GuideManager::isLocked(row().Openaction)
                            : PlayerInfo::me().level >= row().NeedLevel;
  }
  // Chooses between Openaction and NeedLevel just as mayGo() does, so that the text names the
  // condition which decides its colour and the button. Change both together.
  std::string condition() const {
    const std::string text = row().Openaction ? CommonUI::openingOf(row().Openaction, true).text
                                              : str(row().NeedLevel, phrase("AutoExport697"));
    return phrase("AutoExport696") + (mayGo() ? Markup::inGreen : Markup::inRed)(text);
  }

  // What the activity may give to players of this level and career.
  List<ItemCellData> shownRewards() const {
    // May hold no band. Then it equals none of the table's, and the list stays empty.
    const auto band = lastReached(row().ShowLv, PlayerInfo::me().level);
    List<ItemCellData> items;
    auto take = [&](const List<int64_t>& each) {
      const auto [ofBand, career, item, isBound] = columns<4>(each);
      if (band == ofBand && isForMe(career)) items.push_back({.m_itemId = item, .m_bind = isBound == 1});
    };
    // Each entry is guarded by itself, not the loop as a whole.
    for (const auto& each : row().ShowAward) guarded([&] { take(each); });
    return items;
  }
  List<ItemCellData> rewards() const {
    List<ItemCellData> items;
    for (const auto& each : row().AwardItem)
      guarded([&] {
        const auto [item, count, isBound] = columns<3>(each);
        items.push_back({.m_itemId = item, .m_itemNum = count, .m_bind = isBound == 1});
      });
    // The entries for experience are pairs of a kind and a value, and they are added up into a
    // single cell. At a level whose standard experience is 1000, {1, 500} and {2, 3} give 500 +
    // 3000 = 3500.
    int64_t amount = 0;
    for (const auto& each : row().AwardEXP)
      guarded([&] {
        amount = math::sum(amount, levelShare::experience(each[0], levelShare::standard, 0, each[1]));
      });
    // Depends on the table's entries and not on the sum, so the cell shows even if the amount is
    // 0.
    if (!row().AwardEXP.empty()) items.push_back({.m_itemId = CurrencyItem::experience, .m_itemNum = amount});
    return items;
  }

  // As it was at the last Show(). It doesn't change by itself.
  Activity activity_;

 public:
  void Show(int64_t id) {
    activity_ = activity(id);
    redraw();
  }
};

}  // namespace

SCREEN(DailyScreenManager::DailyTaskTipsPanel, Panel)

}  // namespace layer
