/*
 * Draws the talisman screen and turns its presses into requests. Nearly everything hangs on one
 * chosen id: a press in the list or a call of Show goes through choose, which marks the talisman
 * as seen and refreshes, and the controls and raise pages read that id when they run. The event
 * `changed` leads to the same refresh, so a change made elsewhere reaches the screen the same way.
 * The three soul pages depend on a type instead of the chosen talisman and aren't touched by the
 * choice.
 */
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/RowCells.h"
#include "screens/restingButtons.h"
#include "shared/artifacts/PickPanels.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/ItemDisplay/Names.h"
#include "shared/equipment/EquipScreens.h"
#include "shared/equipment/RedPoint/RedPoint.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/KeptChoice.h"
#include "shared/screens/RaisePage.h"
#include "shared/screens/Sections.h"
#include "shared/talismans/TalismanManager.h"

namespace layer {

using namespace TalismanManager;
using ScriptCallHost::phrase;

namespace {

// All talismans; the seats of the three types with their souls; and how the chosen talisman grows.
class Panel final : public PanelScript {
  using Step = TalismanManager::Step;

  Controls controls() override {
    const auto seats = [] { return List<int64_t>{1, 2, 3}; };
    return {
        {"Title", label("Talisman_Title")},
        {"Worth", says([] {
           const Worth worth = totalWorth();
           return worth.elements + worth.others;
         })},
        {"List", copies("Talisman", offeredTalismans, &Panel::drawTalisman)},
        {"Seats", copies("Seat", seats, &Panel::drawSeat)},
        {"Name", says([this] { return ItemDisplay::itemName(id_); })},
        {"BattleValue", says([this] { return talismanValue(id_); })},
        {"Btn_Wear", press(&Panel::wearOrTakeOff), showsWhile([this] { return bool(ownedTalisman(id_)); }),
         restsOnceChanged([this] { return isWorn(); })},
        {"Btn_Wear/Text", says([this] { return phrase(isWorn() ? "Talisman_TakeOff" : "Talisman_Wear"); })},
        {"RealmItems", itemCells([this] {
           List<ItemCellData> cells;
           // With a Raise whose level is 2, the items asked for are those of realm 3, the one to
           // be reached next.
           for (int64_t item : itemsForRealm(nextRaise(Step::realmStep, id_).level + 1))
             cells.push_back({.m_itemId = item});
           return cells;
         })},
        {"Fetters",
         Trait{
             .draw =
                 [this](Node node) {
                   List<Section> sections;
                   for (const auto& [number, attributes] : bondsOfTalisman(id_))
                     sections.push_back(
                         {.title = phrase("Talisman_ActiveFetter", number),
                          .lines = Section::attributes(attributes, "+")});
                   showSections(node, sections);
                 }}},
        {"Btn_Combine/Text", label("Talisman_Combine")},
        {"Btn_Combine", press([this] {
           // The way back is taken before this screen is left, because the recipes need its `back`
           // afterwards.
           const WayBack way = wayBack();
           way.leave();
           EquipScreens::openRecipes(EquipScreens::menuOfRealms, 0, way.back);
         })},
        {"Btn_Quit", press(&Panel::Back)},
    };
  }
  void awake() override {
    // Souls belong to the types, so they are turned on once here; refresh switches the other four
    // pages.
    for (RaisePage* soul : {&soul1_, &soul2_, &soul3_}) soul->turnOn(true);
    on(changed, &Panel::refresh);
  }

  void refresh() {
    // Activation and the three growth pages exclude each other: one shows until the talisman is
    // owned, the others from then on.
    const bool isOwned = bool(ownedTalisman(id_));
    activation_.turnOn(!isOwned);
    for (RaisePage* page : {&level_, &star_, &realm_}) page->turnOn(isOwned);
    redraw();
  }
  void choose(int64_t id) {
    id_ = id;
    // The marks are cleared before the refresh, or the list would be drawn once more with the old
    // dots.
    markOld(id);
    if (RedPoint::talismanLevelIsRed(id)) RedPoint::markTalismanLevelSeen(id);  // the player sees it now
    if (RedPoint::talismanRealmIsRed(id)) RedPoint::markTalismanRealmSeen(id);
    refresh();
  }

  void drawTalisman(Node cell, int64_t id) {
    cell.child("Name").setText(ItemDisplay::itemName(id));
    cell.child("Chosen").setActive(id == id_);
    cell.child("New").setActive(isNew(id));
    cell.setGrey(!ownedTalisman(id));
    cell.setRedPoint(
        RedPoint::canActivateTalisman(id) || RedPoint::talismanLevelIsRed(id) ||
        RedPoint::talismanStarsAreRed(id) || RedPoint::talismanRealmIsRed(id));
    cell.onPress(whileHere([=, this] { choose(id); }));
  }
  void drawSeat(Node cell, int64_t type) {
    const int64_t worn = wornOf(type);
    cell.child("Type").setText(phrase(str("Talisman_Type", type)));
    const Node icon = cell.child("Icon");
    // The seat may have been drawn before, so the former icon goes first. With none worn the seat
    // then stays empty.
    clearCells(icon);
    if (worn) ItemDisplay::showItem(icon, {.m_itemId = worn});
    // Red when one of the type is owned but none is worn, or when one hasn't been looked at yet. A
    // press settles the second reason, since it marks the whole type as old.
    cell.setRedPoint((!worn && !ownedOfType(type).empty()) || typesWithNew().contains(type));
    cell.onPress([=] {
      markAllOld(type);
      TalismanPickPanel.Open(
          {.rows = [=] { return rowsOf(type); },
           .chosen =
               [](int64_t id) {
                 // An id of 0 changes nothing; it doesn't take the worn one off.
                 if (id) wear(id);
               }});
    });
  }
  static List<Pick::Row> rowsOf(int64_t type) {
    List<Pick::Row> rows;
    // The order of ownedOfType is kept, with the worn one first. Both ids are the item's, the same
    // number that wear takes.
    for (const auto& talisman : ownedOfType(type))
      rows.push_back(
          {{.m_itemId = talisman.m_item_data_id, .m_id = talisman.m_item_data_id},
           {phrase("Talisman_Level", talisman.m_level), str(battleValue(talisman))}});
    return rows;
  }

  bool isWorn() const {
    const auto owned = ownedTalisman(id_);
    // Ownership has to be asked as well: wornOf gives 0 for an empty seat, which would equal an
    // id_ of 0.
    return owned && wornOf(TalismanBaseData.Get(id_).orEmpty().Type) == id_;
  }
  void wearOrTakeOff() {
    markOld(id_);
    if (isWorn()) takeOff(id_);
    else wear(id_);
  }

  // `grows` is the field to which one raise adds 1, and `brings` works out the gain from it: a
  // talisman at level 4 is compared with itself at level 5. The lambdas read id_ when they run, so
  // a new choice needs no new pages.
  RaisePage::Definition way(Step step, std::string_view button, int64_t msg::Talisman::* grows) {
    return {
        .button = std::string(button),
        .next = [=, this] { return nextRaise(step, id_); },
        .ask = [=, this](const Raise&) { askToRaise(step, id_); },
        .brings =
            [=, this] {
              msg::Talisman after = ownedTalisman(id_).orEmpty();
              // Taken before the record is altered, as this is the "before" side of the
              // comparison.
              const PropertyList now = attributes(after);
              // Activation starts from a new record at level 1; the increment below then adds the
              // star, since that page passes m_star.
              if (step == Step::activate) after = {.m_item_data_id = id_, .m_level = 1};
              ++(after.*grows);
              return RaisePage::Gain{now, attributes(after)};
            }};
  }
  static RaisePage::Definition soulWay(int64_t type) {
    return {
        .button = "Talisman_RaiseSoul",
        .next =
            [=] {
              Raise next = nextSoul(type);
              // A soul short of experience can't be raised, whatever nextSoul allowed: 40 of 100
              // is held back with a reason, while 100 of 100 keeps the answer of nextSoul.
              if (next.exp < next.fullExp) {
                next.allowed = false;
                next.why = phrase("Talisman_SoulWaits");
              }
              return next;
            },
        .ask = [=](const Raise&) { raiseSoul(type); }};
  }

  // Must stay ahead of kept_, which is given it on construction.
  int64_t id_ = 0;
  KeptChoice kept_{*this, "List", id_, [this](int64_t id) { choose(id); }};
  RaisePage activation_{
      *this, "Activation", way(Step::activate, "Talisman_Activate", &msg::Talisman::m_star)};
  RaisePage level_{*this, "Level", way(Step::level, "Talisman_RaiseLevel", &msg::Talisman::m_level)};
  RaisePage star_{*this, "Star", way(Step::star, "Talisman_RaiseStar", &msg::Talisman::m_star)};
  RaisePage realm_{*this, "Realm", way(Step::realmStep, "Talisman_RaiseRealm", &msg::Talisman::m_ambitLv)};
  RaisePage soul1_{*this, "Soul1", soulWay(1)}, soul2_{*this, "Soul2", soulWay(2)},
      soul3_{*this, "Soul3", soulWay(3)};

 public:
  void Show(const Visit& visit) {
    comesBackTo(visit.back);
    const auto& all = offeredTalismans();
    // A visit without an id falls back to the first offered talisman. If nothing is offered the id
    // stays 0, and all[0] isn't touched.
    choose(visit.cfgId || all.empty() ? visit.cfgId : all[0]);
  }
};

}  // namespace

SCREEN(TalismanPanel, Panel)

}  // namespace layer
