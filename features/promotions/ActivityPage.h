#pragma once
#include <string>

#include "core/lookUp.h"
#include "features/promotions/PromotionCenterManager.h"
#include "screens/PanelScript.h"
#include "shared/cells/ItemCellData.h"
#include "shared/notices/unlessChanged.h"
#include "shared/screens/Effect.h"

namespace layer {

// Cells for what an activity gives or takes.
ItemCellData cellOf(const msg::ActivityItem& item);
ItemCellData cellOf(const msg::ActivityEquip& piece);
ItemCellData currencyCell(int64_t type, int64_t count);
List<ItemCellData> cellsOf(const msg::ActivityEntry& entry);
List<ItemCellData> cellsOf(const List<msg::ActivityItem>& items);
// The cells of the reward with this id, for an ActivityKind's `gives`. `idField` holds the id.
template <class Rewards, class Id>
List<ItemCellData> cellsOf(const Rewards& rewards, Id idField, int64_t id) {
  const auto found = lookUp(rewards, id, idField);
  return found ? cellsOf(found->m_itemList) : List<ItemCellData>();
}

// The page of an activity, which the hub shows: its name and rules, until when it runs, and lines with cells
// and buttons. It is drawn anew whenever something on it has changed.
//
//   class Panel final : public ActivityPage {
//     List<Line> lines() override {
//       List<Line> lines;
//       for (const auto& entry : activity().m_activityList)
//         lines.push_back(
//             {.items = cellsOf(entry), .button = {"Take", actionCallback(Action::claim, entry.m_id)}});
//       return lines;
//     }
//   };
//   SCREEN(PromotionListPanel, Panel)
class ActivityPage : public PanelScript {
 public:
  void Show(int64_t id);

 protected:
  using Activity = PromotionCenterManager::Activity;
  using Player = PromotionCenterManager::Player;
  using Action = PromotionCenterManager::Action;

  struct Button {
    std::string text = {};  // none: there is no button
    Callback<> press = {};  // none: it is grey
    bool red = false;
    int64_t price = 0;  // when it changes, the button rests until the player can have read the new one
  };
  struct Line {
    std::string text = {}, progress = {};
    List<ItemCellData> items = {};
    Button button = {}, more = {};  // `more` is a second one, such as the way to where a task is done
    List<ItemCellData> costs = {};  // what the player gives for it
    bool sparkles = false;
  };

  virtual List<Line> lines() = 0;
  virtual List<Button> buttons() { return {}; }        // below the lines
  virtual Controls others() { return {}; }             // further controls of the page
  virtual bool tellsChances() const { return false; }  // it has a button that tells how likely its prizes are
  virtual int64_t ends() const { return activity().m_endTime; }  // 0: never
  virtual Gate opener() const { return PromotionCenterManager::gate; }
  virtual void subscribeToEvents() {}  // runs each time the page shows, to subscribe to events with on(...)
  virtual void looked() {}  // the player sees the latest state: sets the marks that put out red dots today

  int64_t id() const { return activity_.m_id; }
  const Activity& activity() const { return activity_; }  // as it was last, if the server has dropped it
  const Player& player() const { return PromotionCenterManager::player(id()); }
  bool isOver() const;  // the page says so then, and none of its buttons can be pressed

  void renew();  // draws the page anew, such as after the player has chosen something on it

  // For the `press` of a button: the first sends an action to the server, the second lets the player pay with
  // a currency or an item before `then` runs.
  Callback<> actionCallback(Action action, int64_t index, int64_t count = 1, int64_t list = 0) const;
  Callback<> afterPaying(int64_t currency, int64_t price, Callback<> then);
  // Runs `then` only if that list of the activity still holds the entry unchanged, with the same price:
  // whileListed(&Activity::m_shop_list, bundle, actionCallback(Action::buy, bundle.m_shopID))
  template <class Entry, class Then>
  auto whileListed(List<Entry> Activity::* list, const Entry& entry, Then then) const {
    return unlessChanged(
        [id = id(), list, entry] {
          return contains(PromotionCenterManager::activity(id).orEmpty().*list, entry);
        },
        std::move(then));
  }
  static Button takeButton(bool isDue, bool isTaken, Callback<> take);  // for a reward; grey unless it is due

  static std::string partText(int64_t count, int64_t target);  // "2/5"

 private:
  struct Content {
    List<Line> lines;
    List<Button> buttons;
    bool isOver = false;
  };

  Controls controls() final;
  void enable() final;
  void lookAgain() final;
  Content currentContent();
  void draw(Node row, int64_t index);
  void draw(Node node, const Button& button, std::string_view offer, Function<const Button*()> pressed);

  Activity activity_;
  bool isThere_ = false;
  int64_t day_ = 0;  // on which the page was renewed last
  Content drawn_;
  Effects sparkles_;
};

}  // namespace layer
