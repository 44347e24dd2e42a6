/*
 * Turns the server's answers about using and selling items and enlarging bags into texts, panels
 * and events. The answer to a use first ends the pending request, then goes to tellError or
 * tellSuccess. The latter tries free uses, then the ItemUse declarations, then its own switch,
 * whose default is showGains. What the texts need to know of the time before the use comes from
 * ItemBags::lastUse(). The only bag data changed from here is the size of the normal bag.
 */
#include "schema/ItemBagMessage.h"
#include "config/ItemType.h"
#include "core/Module.h"
#include "core/textAndNumbers.h"
#include "core/timeText.h"
#include "host/Items.h"
#include "host/Notices.h"
#include "host/Texts.h"
#include "schema/BuffShowManager.h"
#include "schema/Host.h"
#include "shared/bag/BagMainPanel.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/bag/ItemBags/use.h"
#include "shared/bag/ItemUse.h"
#include "shared/buying/ShopManager.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/Markup.h"
#include "shared/equipment/OlderPieces/OlderPieces.h"
#include "shared/gains/Gains.h"
#include "shared/gains/GotItems.h"
#include "shared/items/PushItemManager/PushItemManager.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValueManager.h"
#include "shared/screens/SharedScreens.h"

namespace layer {

using CommonNotice::floatText;
using ScriptCallHost::GetNumberString;
using ScriptCallHost::phrase;

// Tells the player what the use of an item has done.
namespace ItemBagMessage {
namespace {

namespace UseType = ItemBags::UseType;

void tellError(const msg::GS2U_UseItem& reply) {
  constexpr int64_t needsKey = 144132, breaksDown = 144230;
  auto stack = ItemBags::findStack(reply.m_itemDBID);
  if (reply.m_errorCode == breaksDown) {
    if (stack) TakeApartPanel.Open(stack->m_id);
  } else if (reply.m_errorCode == needsKey) {
    // The stack may have left the bags by the time the answer comes, and only a box has its key's
    // item id in the second use parameter. Without both, the player gets no text.
    if (!stack || ScriptCallHost::GetItemUseType(stack->m_cfg_id) != UseType::box) return;
    int64_t key = ScriptCallHost::GetItemUseParam2(stack->m_cfg_id);
    if (!ScriptCallHost::ExistItem(key)) return;
    floatText(phrase("OPENTREASUREBOX") + ScriptCallHost::GetItemName(key));
    ShopManager::openQuickPurchase(key);
  } else {
    refused(reply.m_errorCode);
  }
}

using Used = ItemUse::Success;

void tellFreeUses(const Used& used) {
  int64_t count = used.reply.m_use_count;
  // UseParam2 is the number of free uses. With 5 free, 3 used before and a count of 4, left is 2
  // and paid is 2, so both texts appear. This runs after endUse(), which therefore must leave
  // usedBefore as it was.
  int64_t left = std::max<int64_t>(used.item.UseParam2 - ItemBags::lastUse().usedBefore, 0);
  int64_t paid = std::max<int64_t>(math::difference(count, left), 0);
  if (paid < count) say("AutoExport1167");
  if (paid > 0)
    say("AutoExport1520", paid, used.name, paid, ScriptCallHost::GetItemName(used.item.UseParam3));
}

void tellBuff(const Used& used) {
  auto buff = BuffBaseData.Get(used.item.UseParam1);
  // TimePara[0] is in milliseconds and holds for one use: 1800000 with 2 uses makes 3600 seconds.
  double seconds = double(buff->TimePara[0]) / 1000 * double(used.reply.m_use_count);
  say("AutoExport1522", used.name, used.reply.m_use_count, phrase(buff->Name), timer::hoursInWords(seconds));
}

void tellExp(const Used& used, int64_t count, int64_t exp) {
  say("AutoExport1521", used.name, count, GetNumberString(exp));
}

void tellLevel(const Used& used) {
  const int64_t before = ItemBags::lastUse().level;  // 0 if the game was started anew since then
  // The first text has a fixed count of 1 and a gain of one level. If the level is no higher than
  // before the use, the experience gained is told instead.
  if (before && before < PlayerInfo::myLevel()) say("使用[{0}]X1成功，等级成功提升1级", used.name);
  else tellExp(used, 1, used.reply.m_getCount);
}

// The text of this key, or the other one if the key has none.
std::string textOr(std::string_view key, std::string_view otherwise, int64_t amount = 0) {
  return phrase(ScriptCallHost::GetStringByName(key).empty() ? otherwise : key, amount);
}

void showGains(const Used& used) {
  constexpr int64_t hour = 3600;
  const auto& reply = used.reply;
  int64_t type = reply.m_useType;
  Gains all;
  // For money the gain is built from the currency in UseParam1 and the amount in the reply, so the
  // item list isn't looked at. This has to come before the test for an empty list, which returns
  // without a panel and without the itemUsed event.
  if (type == UseType::money || type == UseType::moreMoney) {
    gained::addCoin(all, used.item.UseParam1, reply.m_getCount, 0);
  } else if (reply.m_addItemList.empty()) {
    // m_getCount is in seconds here, and the division drops a started hour: 9000 gives 2.
    if (type == UseType::peace) say("获得免战时间{0}小时", Markup::inGreen(reply.m_getCount / hour));
    if (type == UseType::exp) say("UseExpDesc", Markup::inGreen(reply.m_getCount));
    return;
  } else if (type == UseType::artifact) {
    // The reply names the new piece only by its stack id, so the bags must already hold it for the
    // panel to show it.
    if (auto stack = ItemBags::findStack(reply.m_artiItemDBID))
      all.push_back({.m_itemId = stack->m_cfg_id, .m_itemNum = 1, .m_id = stack->m_id});
  } else {
    for (const auto& item : reply.m_addItemList) gained::add(all, item);
  }
  if (!all.empty()) CommonNotice::showGained(all);
  eventHub::emit(PushItemManager::itemUsed, reply.m_itemDBID);
}

void tellSuccess(const Used& used) {
  const auto& [reply, item, name] = used;
  int64_t count = reply.m_use_count;
  // Comes before the declarations and the switch, so an item with free uses gets no other text,
  // whatever its use type; UseType::amount is the exception.
  if (reply.m_useType != UseType::amount && item.DetailedType == ItemBags::freeUses)
    return tellFreeUses(used);
  // The first declaration that names this use type and has a succeeded function takes over; later
  // ones and the switch are not reached.
  for (const ItemUse* use : ItemUse::all())
    if (use->definition.succeeded && contains(use->definition.useTypes, reply.m_useType))
      return use->definition.succeeded(used);
  switch (reply.m_useType) {
    case UseType::amount: return say("AutoExport1518", name, count, math::product(item.UseParam1, count));
    case UseType::expItem:
    case UseType::expItem2:
    case UseType::expItem3:
      // The server's total wins. If it sends none, the total is worked out from the item's row:
      // 500 for one item and a count of 3 give 1500.
      return tellExp(
          used, count, reply.m_getCount > 0 ? reply.m_getCount : math::product(item.UseParam1, count));
    case UseType::buff: return tellBuff(used);
    case UseType::offlineTime:
      say("{0}至{1}", phrase("AutoExport957"),
          timer::hoursInWords(double(ServerValueManager::info().offlineSecondsLeft)));
      return eventHub::emit(ItemBags::offlineTimeGained);
    case UseType::fatigue: return say("AutoExport420");
    case UseType::bossReborn: return say("AutoExport421");
    case UseType::coins:
      // Only the first coin entry is told in the text. Items that came along are shown by
      // showGains() afterwards.
      floatText(
          reply.m_coinList.empty() ? phrase("AutoExport855")
                                   : phrase("AutoExport854", reply.m_coinList[0].m_amount));
      return showGains(used);
    case UseType::attempts: return say("次数增加成功");
    case UseType::level: return tellLevel(used);
    case UseType::vipExp: return floatText(textOr("VIP_EXPDesc", "使用成功", reply.m_getCount));
    case UseType::activation: return floatText(textOr("Activatesucc", "激活成功") + "!");
    default: return showGains(used);
  }
}

void GS2U_UseItem(const msg::GS2U_UseItem& reply) {
  constexpr int64_t frames = 30;
  std::string name = ItemDisplay::itemName(reply.m_itemDataID);
  if (ScriptCallHost::UIIsOpenByName("AiFridayBase")) say("AssistantPlay_Text039", name);
  // Ends the request for failed uses too; otherwise isUsing would stay set and the next use would
  // find the last one unfinished.
  ItemBags::endUse();
  // Listeners hear of the answer 30 frames later, after the texts and panels below have been
  // started.
  ScriptCallHost::PostCallScriptFunction(
      [] {
        eventHub::emit(ItemBags::useAnswered);
        eventHub::emit(PushItemManager::showFirst);
      },
      frames);
  if (reply.m_errorCode != 0) tellError(reply);
  else tellSuccess({reply, ItemData.Get(reply.m_itemDataID).orEmpty(), name});
}

void GS2U_SellItem(const msg::GS2U_SellItem& reply) {
  if (!refused(reply.m_errorCode)) say("出售成功！");
}

void expandBag(const msg::GS2U_ExpandBagResult& reply) {
  constexpr int64_t itemBag = 1;
  // Despite its name, m_isSuc is handled as an error code: refused() gets it, and a refusal ends
  // the function.
  if (refused(reply.m_isSuc)) return;
  say("背包扩展成功");
  // The reply's m_type has its own numbering, in which 1 is the item bag. Other types get the
  // text, but no new size is stored for them here.
  if (reply.m_type == itemBag) ItemBags::expand(BagType::BagNormal, reply.m_bagCells);
}

// Shows what is in a gift bag whose contents are always the same.
void showContents(const msg::GS2U_GetItemDropShowRet& reply) {
  if (!reply.m_itemList.empty()) CommonNotice::ShowItemPanel.Open({.items = gains(reply)});
}

void deleteItemBatch(const msg::GS2U_DeleteItemBatch& gone) {  // the bags have messages of their own
  for (int64_t id : gone.m_idList) OlderPieces::forgetPiece(id);
}

// Takes a message and does nothing with it.
template <class Record>
void ignoreMessage(const Record&) {}

const Handlers handlers{
    GS2U_UseItem,
    GS2U_SellItem,
    expandBag,
    showContents,
    ignoreMessage<msg::GS2U_BagInit>,
    ignoreMessage<msg::GS2U_UdateItem>,
    ignoreMessage<msg::GS2U_DeleteItem>,
    ignoreMessage<msg::GS2U_DeleteItemResult>,
    deleteItemBatch};

}  // namespace
}  // namespace ItemBagMessage

MODULE("manager/ItemBagMessage", ItemBagMessage)

}  // namespace layer
