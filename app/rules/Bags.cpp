#include "app/NewsEntry.h"
#include "app/RecordNotation.h"
#include "app/rules/Buffs.h"
#include "app/rules/Idle.h"
#include "app/rules/Mails.h"
#include "app/rules/Rule.h"
#include "core/lookUp.h"
#include "core/str.h"
#include "core/textAndNumbers.h"
#include "schema/BuffShowManager.h"
#include "schema/CommonNotice.h"
#include "schema/Host.h"
#include "schema/ItemBagMessage.h"
#include "shared/bag/ItemBags/use.h"
#include "shared/careers/CareerChangeManager.h"
#include "shared/equipment/EquipManager/EquipManager.h"

namespace layer {

// Rules for pieces and stacks, which are named by their ids.
namespace {

using Record = Character::Record;
using Stack = Character::Stack;

void tellBags(Character& who, const RuleArguments& arguments, const Record&) {
  who.tell(who.bags(arguments.ids(0)));
}

void move(Character& who, const RuleArguments& arguments, const Record&) {
  for (int64_t id : arguments.ids(0)) who.moveStack(id, arguments.number(1));
}

// Takes stacks away, or with a number only that many things of each: drop([61], 2)
void drop(Character& who, const RuleArguments& arguments, const Record&) {
  for (int64_t id : arguments.ids(0))
    if (arguments.size() > 1) who.takeFromStack(id, arguments.number(1));
    else who.dropStack(id);
}

// Makes a part of a stack, here two things, a stack of its own: split(61, 2)
void split(Character& who, const RuleArguments& arguments, const Record&) {
  const Stack* stack = who.findStack(arguments.number(0));
  const int64_t count = arguments.number(1);
  if (!stack || count <= 0 || count >= stack->m_amount) return;
  Stack rest = *stack, taken = *stack;
  rest.m_amount -= count;
  taken.m_id = who.newStack();
  taken.m_amount = count;
  who.changeBag(who.bagOf(rest.m_id), {rest, taken});
}

// Joins the stacks of one item in that bag: sort(1)
void sort(Character& who, const RuleArguments& arguments, const Record&) {
  List<Stack> together;
  List<int64_t> gone;
  for (const Stack& stack : who.stacks(arguments.number(0))) {
    const auto same = lookUpIf(together, [&](const Stack& other) {
      return other.m_cfg_id == stack.m_cfg_id && other.m_bind == stack.m_bind &&
             other.m_expire_time == stack.m_expire_time && !Character::isNeverStacked(stack.m_cfg_id);
    });
    if (same) same->m_amount = math::sum(same->m_amount, stack.m_amount), gone.push_back(stack.m_id);
    else together.push_back(stack);
  }
  if (!gone.empty()) who.changeBag(arguments.number(0), together, gone);
}

// Puts a piece on: it goes from the first bag to the second, and the field of its place gets its id. What was
// there comes back. A piece that is on already is taken off, and a piece 0 empties the place:
// wear(29, 30, 61, GS2U_constellation_info(m_constellation_list [(m_id 5, m_star_soul [(m_position 2)])]),
//     m_equipment_id)
void wear(Character& who, const RuleArguments& arguments, const Record&) {
  const int64_t store = arguments.number(0), worn = arguments.number(1), piece = arguments.number(2);
  const NewsEntry place(who, arguments.at(3));
  int64_t& on = place[arguments.at(4)];
  const bool isOn = piece == on || (store != worn && who.bagOf(piece) == worn);
  const int64_t before = std::exchange(on, isOn ? 0 : piece);
  if (before) who.moveStack(before, store);
  who.moveStack(piece, isOn ? store : worn);
  who.tell(place.packed());
}

// Breaks pieces or stacks down to what that column of their rows lists:
// melt([61, 62], ConstellationEquip.DecomposeItem)
void melt(Character& who, const RuleArguments& arguments, const Record&) {
  for (int64_t id : arguments.ids(0))
    if (const Stack* stack = who.findStack(id)) {
      std::string row = recordNotation::cell(arguments.at(1), {stack->m_cfg_id});
      // Where a column has a row for each level, the first one counts.
      if (row.empty()) row = recordNotation::cell(arguments[1], {stack->m_cfg_id, 1});
      // An ordinary item has a column of its own.
      if (row.empty()) row = recordNotation::cell("Item.UseParam4", {stack->m_cfg_id});
      const auto remains = goodsIn(row, stack->m_amount);
      who.dropStack(id);
      who.gain(remains);
    }
}

// Changes the player's career: at once, or within note(...) from the next login on. The goods that the mask's
// screen has promised come by mail: become(1005)
void changeCareer(Character& who, const RuleArguments& arguments, const Record&) {
  constexpr int64_t career = 5;  // the index of the property
  who.tell(msg::PlayerBasePropertyChanged{career, arguments.number(0)});
  const msg::MailHead mail{
      .m_title = "Another career", .m_content = "For who you are now.", .m_senderName = "The mask maker"};
  post(who, mail, goodsIn(CareerChangeManager::itemsByMail()));
}

// Uses things of a stack, here two, with keys if they are locked. What they hold stands in their item's row.
// In a chest of choice only the chosen item counts: use(61, 2, 30001). For all others a 1 in that place sends
// pieces of equipment to the forge at once.
void use(Character& who, const RuleArguments& arguments, const Record&) {
  const int64_t id = arguments.number(0), choice = arguments.number(2);
  const Stack* stack = who.findStack(id);
  if (!stack) return;
  const int64_t count = std::clamp<int64_t>(arguments.number(1, 1), 1, std::max<int64_t>(stack->m_amount, 1));
  const ItemRow& item = ItemData.Get(stack->m_cfg_id).orEmpty();
  msg::GS2U_UseItem answer{
      .m_itemDBID = id, .m_itemDataID = stack->m_cfg_id, .m_useType = item.UseType, .m_use_count = count};
  const bool isChoice = item.UseType == ItemBags::UseType::chest;
  int64_t smelted = 0;
  List<Cost> held;
  for (Cost good : allCosts(item.UseParam4)) {
    if (!good.count || (isChoice && choice && good.item != choice)) continue;
    good.count = math::product(good.count, count);
    if (const int64_t score = EquipManager::smeltExp(good.item); !isChoice && choice && score) {
      smelted = math::sum(smelted, math::product(score, good.count));
      continue;
    }
    held.push_back(good);
    answer.m_addItemList.push_back({.m_item_id = good.item, .m_count = good.count});
  }
  who.takeFromStack(id, count);
  if (smelted) {
    const NewsEntry forge(who, "GS2U_VariantDataSet(m_variant_type 1, m_info_list [(m_index 125)])");
    forge["m_value"] += smelted;
    who.tell(forge.packed());
  }

  // ItemRow::UseType
  constexpr int64_t vigour = 1, locked = 4, potion = 29, hours = 30;
  const int64_t worth = math::product(item.UseParam1, count);
  if (item.UseType == locked) who.pay({{item.UseParam2, math::product(item.UseParam3, count)}});
  if (item.UseType == vigour && worth) who.changeEnergy(worth);
  if (item.UseType == hours) lengthenIdling(who, worth);
  constexpr int64_t refreshed = 90032;
  const bool heals = held.empty() && !smelted && item.UseType == vigour && !worth;
  if (const auto buff = BuffBaseData.Get(heals ? refreshed : item.UseParam1);
      (heals || item.UseType == potion) && buff)
    giveBuff(who, buff->ID, double(buff->TimePara[0]) / 1000 * double(count));
  who.gain(held);
  who.tell(answer);
  if (heals || (item.UseType == vigour && worth))
    who.tell(msg::GS2U_SendTipMsg{.m_msg = worth ? str("Energy +", worth) : "That does you good."});
}

const Rules rules{
    {"bags", tellBags}, {"move", move}, {"drop", drop}, {"split", split},         {"sort", sort},
    {"wear", wear},     {"melt", melt}, {"use", use},   {"become", changeCareer},
};

}  // namespace
}  // namespace layer
