#pragma once
#include <string>

#include "core/lookUp.h"
#include "features/promotions/PromotionCenterManager.h"
#include "screens/PanelScript.h"
#include "shared/cells/ItemCellData.h"
#include "shared/notices/unlessChanged.h"
#include "shared/screens/Effect.h"

namespace layer {

// What an entry gives, as cells.
ItemCellData cellOf(const msg::ActivityItem& item);
ItemCellData cellOf(const msg::ActivityEquip& piece);
ItemCellData currencyCell(int64_t type, int64_t count);
List<ItemCellData> cellsOf(const msg::ActivityEntry& entry);
List<ItemCellData> cellsOf(const List<msg::ActivityItem>& items);
// The same of the reward that bears this id, for what a claim gave.
template <class Rewards, class Id>
List<ItemCellData> cellsOf(const Rewards& rewards, Id its, int64_t id) {
  const auto found = lookUp(rewards, id, its);
  return found ? cellsOf(found->m_itemList) : List<ItemCellData>();
}

// The page of an activity, beside the hub: what it is, until when it runs, and lines with cells and buttons.
// It is drawn anew whenever what it says has changed.
//
//   class Panel final : public ActivityPage {
//     List<Line> lines() override {
//       List<Line> lines;
//       for (const auto& entry : activity().m_activityList)
//         lines.push_back({.items = cellsOf(entry), .button = {"Take", does(Action::claim, entry.m_id)}});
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
    int64_t price = 0;  // once it is another, the button rests until the player can have read that
  };
  struct Line {
    std::string text = {}, progress = {};
    List<ItemCellData> items = {};
    Button button = {}, more = {};  // more: a second one, such as the way to where it is done
    List<ItemCellData> costs = {};  // what the player gives for it
    bool sparkles = false;
  };

  virtual List<Line> lines() = 0;
  virtual List<Button> buttons() { return {}; }        // below the lines
  virtual Controls others() { return {}; }             // what else stands on it
  virtual bool tellsChances() const { return false; }  // a button asks how likely its prizes are
  virtual int64_t ends() const { return activity().m_endTime; }
  virtual Gate opener() const { return PromotionCenterManager::gate; }
  virtual void hears() {}   // each time it shows: the place for on(...)
  virtual void looked() {}  // at what it says by now: the place for marks of the day that put out red dots

  int64_t id() const { return activity_.m_id; }
  const Activity& activity() const { return activity_; }  // one that is gone stays as it was
  const Player& player() const { return PromotionCenterManager::player(id()); }
  bool isOver() const;  // then it says so, and none of its buttons can be pressed

  void renew();  // after what the player has chosen on it

  // For a button: what it asks of the server, and what has to be paid before, in a currency or an item.
  Callback<> actionCallback(Action action, int64_t index, int64_t count = 1, int64_t list = 0) const;
  Callback<> afterPaying(int64_t currency, int64_t price, Callback<> then);
  // It goes on only while the activity still lists that at this price:
  // whileListed(&Activity::m_shop_list, bundle, does(Action::buy, bundle.m_shopID))
  template <class Entry, class Then>
  auto whileListed(List<Entry> Activity::* list, const Entry& entry, Then then) const {
    return unlessChanged(
        [id = id(), list, entry] {
          return contains(PromotionCenterManager::activity(id).orEmpty().*list, entry);
        },
        std::move(then));
  }
  static Button takeButton(bool isDue, bool isTaken, Callback<> take);  // a reward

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
  int64_t day_ = 0;  // on which the player has looked
  Content drawn_;
  Effects sparkles_;
};

}  // namespace layer
