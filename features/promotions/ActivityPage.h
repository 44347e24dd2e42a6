#pragma once
#include <string>

#include "features/promotions/PromotionCenterManager.h"
#include "screens/PanelScript.h"
#include "shared/cells/GetIconSprite.h"

// What an entry gives, as cells.
ItemCellData cellOf(const msg::ActivityItem& item);
ItemCellData cellOf(const msg::ActivityEquip& piece);
ItemCellData currencyCell(int64_t type, int64_t count);
List<ItemCellData> cellsOf(const msg::ActivityEntry& entry);

// The page of an activity, beside the hub: its heading, the time left, and lines with cells and a button. It is
// drawn anew when the server tells something new, and when what it says changes by itself.
//
//   class Panel final : public ActivityPage {
//     List<Line> lines() override {
//       List<Line> lines;
//       for (const auto& entry : activity().m_activityList)
//         lines.push_back({.text = ..., .items = cellsOf(entry), .button = {"AwardItem_Get", claim(entry.m_id)}});
//       return lines;
//     }
//   };
//   SCREEN(PromotionNew_Task, Panel)
class ActivityPage : public PanelScript {
 public:
  void Show(int64_t id);

 protected:
  struct Button {
    std::string text = {};  // none: there is no button
    Callback<> press = {};  // none: it is grey
    bool red = false;
  };
  struct Line {
    std::string text = {}, progress = {};
    List<ItemCellData> items = {};
    Button button = {}, more = {};  // more: a second one, such as the way to where it is done
  };

  virtual List<Line> lines() = 0;
  virtual List<Button> buttons() { return {}; }  // below the lines
  virtual Controls others() { return {}; }       // what else stands on it
  virtual void looked() {}  // it shows to the player: the place for marks of the day that put out red dots

  int64_t id() const { return id_; }
  const PromotionCenterManager::Activity& activity() const;  // an empty one once it is gone
  const PromotionCenterManager::Player& player() const;
  bool isOver() const;  // then it says so, and nothing can be pressed

  WayBack wayBack() override;  // around a jump: the hub comes back on this page

 private:
  Controls controls() final;
  void enable() final;
  void lookAgain() final;

  int64_t id_ = 0;
};
