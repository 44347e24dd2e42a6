/*
 * Prints notices and dialogues as text for a person to read; the test itself compares nothing. Two
 * confirmations come first, one with a single item and one with a list, each printed after a tick.
 * The rest are opened together.
 */
#include "tests/Game.h"
#include "headless/Asked.h"
#include "ui/Common/CommonNotice.h"
#include "ui/Common/NpcDialoguePanel.h"
#include "ui/Common/SharedScreens.h"
#include "ui/Common/GotItems.h"
#include <iostream>
TEST_F(Game, ZShow){
  // The confirmations refer to these two items by id.
  table("Item", "ID Name\n20001 Sword\n20002 Bow");
  CommonNotice::Confirm({.m_title="Sell", .m_content="Sell this <Item cfgid=20001>?", .m_itemId=20001, .m_itemCount="x2", .m_toggleShow=true, .m_tips="don't ask again", .m_countDown=5,.m_showCountDownOnBtn=true, .m_gth_tips="It can't be undone", .m_btns={{"Yes ({0})"},{"No"}}});
  tick(1); std::cout << headless::show();
  CommonNotice::Confirm({.m_content="b", .m_itemId=List<ItemCellData>{{.m_itemId=20001,.m_itemNum=4},{.m_itemId=20002}}, .m_btns={{"Yes"},{"No"}}});
  tick(1); std::cout << headless::show();
  CommonNotice::ShowPopupNotice("one"); CommonNotice::ShowPopupNotice("two");
  CommonNotice::ShowRedBox("T", {"a","b"}, "l", "r");
  CommonNotice::Common_animNoticeNew({{0,5},{100,4}}, {}, "hi");
  NpcDialoguePanel.Open(3, "Welcome.", {{"Marry"}, {"Leave", {}, "yellow"}});
  CommonNotice::ShowNumberPad({}, {}, {}, 5);
  // Printed before and after a tick, to show what changes with time.
  std::cout << headless::show(); tick(1); std::cout << headless::show();
  CommonNotice::ShowConfirmNotice("one");std::cout << headless::show();
}
