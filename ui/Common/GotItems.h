#pragma once
#include <map>

#include "CommonClass/Screen.h"
#include "manager/GetIconSprite.h"

// What the player got, told by one popup after the other, and what a second piece of something turns into.
namespace CommonNotice {

struct Gains {
  struct Coin {
    int64_t m_type = 0, m_amount = 0;
    int64_t m_multiple = 0;  // a badge tells how many times over it was given
  };
  struct Item {
    int64_t m_item_id = 0, m_count = 1;
    int64_t m_bind = 1;
    int64_t m_id = 0;
    int64_t m_time_limt = 0;
    int64_t m_multiple = 0;
  };
  List<Coin> coins = {};
  List<Item> items = {};
  List<ItemCellData> equipments = {};
  int64_t exp = 0;
  Callback<> closeEvent = {};  // once the last popup has closed
  std::map<int64_t, int64_t> starsByItemId = {};
  std::string text = {};  // in place of the player's level
  bool autoClose = false;
};
void Common_animNoticeNew(const Gains& gains);
void ShowGet(const std::map<int64_t, int64_t>& amounts);  // by item or currency type

struct GotItemEntry {
  ItemCellData item;
  int64_t multiple = 0, timeLimit = 0;
};
struct GotItemPage {
  List<GotItemEntry> entries;
  std::string text;
  bool autoClose = false;
  Callback<> closeEvent = {};
};
inline const Screen<GotItemPage> CommonAnim{"CommonAnim", "ui/Common/CommonAnim", 1900, 2};

int64_t GetRemainCommonAnimPanelCount();  // popups that still wait
void SetCommonAnimFunc(Callback<> next);  // runs once, when no popup waits any more
void CommonAnimClosed();

// Before an item is used for what the player owns already: shows what it gives instead and asks. False when
// there is nothing to ask.
bool ShowRepeatGetWindow(int64_t id, int64_t itemId, Callback<> leave = {}, Callback<> back = {});

}  // namespace CommonNotice
