/*
 * Shows the battle of the current festival with its hours, dungeons, rewards and milestones. The
 * panel keeps almost nothing itself: its controls call currentFestival(), standing() and
 * milestones() anew for a drawing, so fresh data needs only a redraw. That comes with the event
 * `changed`, or from lookAgain() when the festival begins or ends while the panel is open. Claims
 * and the way to the rooms go out through functions of the festivalBattle namespace.
 */
#include "features/promotions/ActivityPage.h"
#include "features/promotions/FestivalBattle.h"
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "screens/PanelScript.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace PromotionCenterManager::festivalBattle;
using ScriptCallHost::phrase;

namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Name", says([] { return currentFestival().orEmpty().m_teamName; })},
        {"Rules", says([] { return currentFestival().orEmpty().m_describe; })},
        {"Over", label("PromotionPage_Over"), showsWhile([this] { return isOver_; })},
        {"Hours", says([] { return openingHours(true); })},
        {"Dungeons",
         copies(
             "Dungeon", [] { return currentFestival().orEmpty().m_dungeon_list; },
             [](Node row, int64_t id) { row.setText(DungeonBaseNewData.Get(id).orEmpty().DungeonName); })},
        {"Entries", says([] { return phrase("TimedBattle_Entries", standing().m_enterCount); })},
        {"Fights", says([] { return phrase("TimedBattle_Fights", standing().m_fightCount); })},
        {"Rewards", itemCells([] { return cells(standing().m_item_list); })},
        {"Drops", itemCells([] { return cells(standing().m_dropItem); })},
        {"Milestones", copies("Milestone", milestones, &Panel::draw)},
        {"Btn_Rooms", label("TimedBattle_Rooms"), enabledWhile([] { return bool(currentFestival()); }),
         press(goToRooms)},
    };
  }
  void enable() override {
    speak();
    redrawsOn(changed);
  }
  void lookAgain() override {
    // exchange() stores the new value and hands back the old one, so the panel redraws only when
    // the festival has appeared or gone since the last look, not at each look.
    const bool wasOver = std::exchange(isOver_, !currentFestival());
    if (isOver_ != wasOver) redraw();
  }

  static List<ItemCellData> cells(const List<msg::ActivityItem>& items) {
    List<ItemCellData> cells;
    for (const auto& item : items) cells.push_back(cellOf(item));
    return cells;
  }
  void draw(Node row, const Milestone& milestone) {
    // With 10 fights needed and 12 fought, the button works until the milestone's number is in the
    // list of those taken.
    const bool canTake = milestone.isReached() && !milestone.isTaken();
    row.child("Text").setText(phrase("TimedBattle_Milestone", milestone.fights));
    showItemCells(row.child("Items"), milestone.items, wayBack());
    const Node button = row.child("Btn_Take");
    button.setText(phrase(milestone.isTaken() ? "TimedBattle_Taken" : "TimedBattle_Take"));
    button.setEnabled(canTake);
    button.setRedPoint(canTake);
    // The handler copies the number, because `milestone` refers to a list made for this drawing,
    // which need not exist when the button is pressed.
    button.onPress([number = milestone.number] { claim(number); });
  }

  bool isOver_ = false;
};

}  // namespace

SCREEN(FestivalBattlePanel, Panel)

}  // namespace layer
