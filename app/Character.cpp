/*
 * Keeps what one player has, such as money, bags, room, team and equipment, by listening to the
 * very records that the player is sent. What spends, gains or moves things builds a record and
 * passes it to tell, which lets hear change the state and then puts the record into unsent_.
 * Methods that must stay silent, such as changePiece, call hear alone. rememberedRecords turns the
 * state back into records for a login. Because hear alters the bags, a list or a pointer taken
 * from them may not outlast a tell, so loops that tell copy or collect first.
 */
#include "app/Character.h"

#include "config/ItemType.h"
#include "core/lookUp.h"
#include "core/textAndNumbers.h"
#include "schema/DungeonManager.h"
#include "schema/EquipManager.h"
#include "schema/GuideManager.h"
#include "schema/GuildManager.h"
#include "schema/Host.h"
#include "schema/KeepsakeManager.h"
#include "schema/LoginState.h"
#include "schema/MailManager.h"
#include "schema/OlderPieces.h"
#include "schema/PlayerTitleManager.h"
#include "schema/PromotionCenterManager.h"
#include "schema/RoomManager.h"
#include "schema/Shops.h"
#include "schema/TeamManager.h"
#include "schema/WingManager.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/growth/Growth/addCost.h"
#include "shared/player/Currencies.h"

namespace layer {
namespace {

using headless::Record;
using ItemBags::looseBag;

// Fields of PlayerBaseInfo, by the index with which PlayerBasePropertyChanged names them.
constexpr int64_t experienceIndex = 7, energyIndex = 9;
// An index that isn't listed here leaves info_ as it is, though the record is still sent and
// handed to news_.
constexpr std::pair<int64_t, int64_t msg::PlayerBaseInfo::*> properties[] = {
    {4, &msg::PlayerBaseInfo::m_sex},
    {5, &msg::PlayerBaseInfo::m_career},
    {6, &msg::PlayerBaseInfo::m_level},
    {experienceIndex, &msg::PlayerBaseInfo::m_exp},
    {energyIndex, &msg::PlayerBaseInfo::m_energy},
    {16, &msg::PlayerBaseInfo::m_headID},
    {33, &msg::PlayerBaseInfo::m_battleValue},
    {41, &msg::PlayerBaseInfo::m_recharge},
    {47, &msg::PlayerBaseInfo::m_guildID},
    {48, &msg::PlayerBaseInfo::m_quitTime},
    {60, &msg::PlayerBaseInfo::m_recharFlag},
    {67, &msg::PlayerBaseInfo::m_freeVipVal},
    {68, &msg::PlayerBaseInfo::m_keepLoginDays},
    {101, &msg::PlayerBaseInfo::m_military_rank},
    {143, &msg::PlayerBaseInfo::m_guard_id},
};

template <class Tells>
Record recordOf(const Tells& news) {
  return {Tells::id, encode(news)};
}
// Does nothing when the id is another one or the bytes can't be decoded, so hear can offer one
// record to all its handlers in turn.
template <class Tells, class Does>
void handleAs(const Record& record, Does does) {
  if (Tells news; record.id == Tells::id && decode(record.bytes, news)) does(news);
}

int64_t cellsOf(const Character::Bag& bag) {
  constexpr int64_t usual = 50;
  return bag.m_capacity ? bag.m_capacity : usual;
}

constexpr int64_t mostPieces = 100;  // how many are given at once at most
std::optional<int64_t> currencyOf(int64_t itemId) {
  if (!CurrencyType::is(itemId)) return {};
  return CurrencyType::ofItem(itemId);
}

}  // namespace

// gain asks this: pieces of which it is true get a stack and an id each, while other items share
// one stack and add up.
bool Character::isNeverStacked(int64_t itemId) {
  // The bags of souls, runes, artifacts, fashions, gems, runes of holy wings, pieces of the dragon fire and
  // of holies.
  constexpr int64_t bagsOfPieces[] = {3, 5, 8, 12, 13, 34, 42, 61}, astrolabes = 7;
  const ItemRow& item = ItemData.Get(itemId).orEmpty();
  return (item.Order > 0 && item.ItemType != ItemType::usable) || item.ItemType == ItemType::holyWing ||
         contains(bagsOfPieces, item.BagType) ||
         (item.BagType == astrolabes && item.DetailedType > 1);  // type 1 is what feeds them
}

void Character::introduce(int64_t id, const std::string& name, int64_t level, int64_t career) {
  info_.m_id = id;
  info_.m_name = name;
  info_.m_level = level;
  info_.m_career = career;
}

// The order matters: hear must put new stacks into the bags before describePieces can find them,
// and the record is queued last so that the descriptions come before it.
void Character::tell(const Record& record) {
  hear(record);
  describePieces();
  unsent_.push_back(record);
}

void Character::hear(const Record& record) {
  handleAs<msg::PlayerBaseInfo>(record, [&](auto& news) { info_ = news; });
  handleAs<msg::PlayerBasePropertyChanged>(record, [&](auto& news) {
    for (auto [index, field] : properties)
      if (index == news.m_index) info_.*field = news.m_value;
  });
  handleAs<msg::GS2U_equipTitleResult>(record, [&](auto& news) {
    if (!news.m_result) info_.m_titleID = news.m_titleID;
  });
  handleAs<msg::GS2U_unEquipTitleResult>(record, [&](auto& news) {
    if (!news.m_result) info_.m_titleID = 0;
  });
  handleAs<msg::GS2U_GuildFullInfo>(
      record, [&](auto& news) { info_.m_guildName = news.m_stBase.m_strGuildName; });
  // This record and the next carry an increase, not the new total, so each must be heard only
  // once.
  handleAs<msg::GS2U_FWingNewAddLevelRet>(
      record, [&](auto& news) { info_.m_fwinglevel += news.m_add_level; });
  handleAs<msg::GS2U_RingSoulLevelUpRet>(record, [&](auto& news) { info_.m_ringSoul += news.m_levels; });
  handleAs<msg::GS2U_currency_list>(record, [&](auto& news) {
    for (auto [type, amount] : news.m_currencyList) purse_[type] = amount;
  });
  handleAs<msg::GS2U_currency_update>(
      record, [&](auto& news) { purse_[news.m_currency.m_id] = news.m_currency.m_value; });
  handleAs<msg::GS2U_item_bag_list>(record, [&](auto& news) { fill(news); });
  handleAs<msg::GS2U_item_bag_change>(record, [&](auto& news) { fill(news); });
  handleAs<msg::GS2U_item_bag_transfer>(record, [&](auto& news) {
    // A stack moves only if it lies in the bag that the record names. It is copied first, because
    // put erases the one that the pointer leads to.
    for (int64_t id : news.m_ids)
      if (auto stack = findStack(id); stack && bagOf(id) == news.m_bag_type)
        put(Stack(*stack), news.m_target_bag_type);
  });
  handleAs<msg::GS2U_ChangePlayerEquip>(record, [&](auto& news) { put(news); });
  handleAs<msg::GS2U_ChangePlayerArti>(record, [&](auto& news) { put(news); });
  handleAs<msg::GS2U_EquipmentUpdate>(record, [&](auto& news) {
    changePiece(news.m_bagType, news.m_equipment.m_equipmentID, &news.m_equipment);
  });
  handleAs<msg::GS2U_EquipmentDelete>(
      record, [&](auto& news) { changePiece(news.m_bagType, news.m_equipmentID, nullptr); });
  // In spite of its name, this list adds to the same set as openFunction; nothing in this method
  // takes a function out again.
  handleAs<msg::GS2U_sendCloseFuncIDList>(record, [&](auto& news) {
    for (int64_t function : news.m_funcID_list) functions_.insert(function);
  });
  handleAs<msg::GS2U_openFunction>(record, [&](auto& news) { functions_.insert(news.m_funcID); });
  handleAs<msg::GS2U_ShopDataListAck>(record, [&](auto& news) { shop_ = news.m_shopID; });
  handleAs<msg::GS2U_ShopRefreshAck>(record, [&](auto& news) {
    hear(msg::GS2U_ShopDataListAck{
        .m_shopID = shop_,
        .m_shopInfo = {shop_, news.m_shopInfo.m_shopTime, news.m_shopInfo.m_shopDataList}});
  });
  handleAs<msg::GS2U_RequestEnterMapResult>(record, [&](auto& news) {
    if (!news.m_result) map_ = news.m_mapDataID;
  });
  handleAs<msg::GS2U_RoomShortInfo>(record, [&](auto& news) {
    // A room that names no dungeon is looked up by the AI of its map. If no map has it either, the
    // room is 0, the same as after it is disbanded.
    const auto map = lookUp(MapsettingData.rows(), news.m_mapAI, &MapsettingRow::MapAi);
    room_ = news.m_dungeonID || !map ? news.m_dungeonID : map->ID;
  });
  handleAs<msg::GS2U_DisbandRoom>(record, [&](auto&) { room_ = 0; });
  handleAs<msg::GS2U_KickRoomPlayerResult>(record, [&](auto& news) {
    if (news.m_playerID == info_.m_id) room_ = 0;
  });
  news_.hear(record);
  hearOfTeam(record);
  // A login sends all activities in one record.
  handleAs<msg::GS2U_updatePlayerActivityData>(record, [&](auto& news) {
    auto all = latest<msg::GS2U_sendActivityPlayerList>();
    erase_if(all.m_activityInfo_list, [&](const auto& activity) { return activity.m_id == news.m_id; });
    all.m_activityInfo_list.push_back(news);
    news_.hear(recordOf(all));
  });
}

// The servers send a player's team whole, and then only what changes. This keeps the whole record up to date.
// After the player has left, it still holds the map that the team had chosen.
void Character::hearOfTeam(const Record& record) {
  const auto change = [this](auto does) {
    auto all = latest<msg::GS2U_CurrentTeamNofity>();
    does(all.m_teamInfo);
    news_.hear(recordOf(all));
  };
  const auto without = [](int64_t who) {
    return [=](auto& team) {
      erase_if(team.m_team_member, [=](const auto& member) { return member.m_id == who; });
    };
  };
  const auto ends = [](auto& team) { team = {.m_mapId = team.m_mapId}; };
  handleAs<msg::GS2U_SelPlayerResult>(record, [&](auto&) { change(ends); });  // a login begins without a team
  handleAs<msg::GS2U_TeamLeaveRet>(record, [&](auto& news) {
    if (!news.m_errorCode) change(ends);
  });
  handleAs<msg::GS2U_TeamMemberNofity>(record, [&](auto& news) {
    change(without(news.m_member.m_id));  // a member who is sent twice is there once
    change([&](auto& team) { team.m_team_member.push_back(news.m_member); });
  });
  handleAs<msg::GS2U_TeamSetNotify>(record, [&](auto& news) {
    // The values start at 1 and skip 6; for a type not listed here the team stays as it is.
    enum { target = 1, gone, disbanded, joinsFreely, leastLevel, leader = 7 };
    const int64_t value = news.m_param;
    switch (news.m_set_type) {
      case target:
        change([&](auto& team) { team.m_mapId = value, team.m_extrParam = news.m_extraParam; });
        break;
      case gone:
        if (value == info_.m_id) change(ends);
        else change(without(value));
        break;
      case disbanded: change(ends); break;
      case joinsFreely: change([=](auto& team) { team.m_auto_join = value; }); break;
      case leastLevel: change([=](auto& team) { team.m_level_limit = value; }); break;
      case leader: change([=](auto& team) { team.m_team_leader = value; }); break;
    }
  });
}

// Answers what a login should get in place of the record made for somebody new. What this
// character never heard of is passed on as it is, or left out when it is empty. Base info, mails,
// functions and money are built from the current state, because small changes may have moved those
// on since the whole record came; the rest is taken from news_.
Character::Records Character::rememberedRecords(const Record& forSomebodyNew) const {
  const uint16_t id = forSomebodyNew.id;
  // An empty list asks for all bags. This stands before the search in news_ since changes alone
  // can have filled the bags, without a whole list ever having come.
  if (id == msg::GS2U_item_bag_list::id && !bags_.empty()) return {recordOf(bags({}))};
  const std::string* known = news_.find(forSomebodyNew);
  if (!known) return News::isEmpty(forSomebodyNew) ? Records() : Records{forSomebodyNew};
  if (id == msg::PlayerBaseInfo::id) return {recordOf(info_)};
  if (id == msg::GS2U_NewMailArrive::id)
    return unreadMails() ? Records{recordOf(msg::GS2U_NewMailArrive{unreadMails(), 1})} : Records();
  if (id == msg::GS2U_sendCloseFuncIDList::id)
    return {recordOf(msg::GS2U_sendCloseFuncIDList{{functions_.begin(), functions_.end()}})};
  if (id != msg::GS2U_currency_list::id) return {{id, news_.asOfNow(forSomebodyNew)}};
  msg::GS2U_currency_list purse;
  for (auto [type, amount] : purse_) purse.m_currencyList.push_back({type, amount});
  return {recordOf(purse)};
}

int64_t Character::unreadMails() const {
  return std::ranges::count(latest<msg::GS2U_RequestMailHeadRet>().m_head_list, 0, &msg::MailHead::m_state);
}

// Forgets by whole words: "quest 1" takes out "quest 1" and "quest 1 won" but leaves "quest 12".
void Character::forgetDeeds(std::string_view deeds) {
  std::erase_if(done_, [=](std::string_view deed) {
    return deed.starts_with(deeds) && (deed.size() == deeds.size() || deed[deeds.size()] == ' ');
  });
}

// The bags

msg::GS2U_item_bag_list Character::bags(const List<int64_t>& which) const {
  msg::GS2U_item_bag_list list;
  for (const auto& [number, bag] : bags_)
    if (which.empty() || contains(which, number)) list.m_bag_list.push_back(bag);
  return list;
}

// The list is the bag's own, not a copy: a tell while walking over it can change it. A bag that
// doesn't exist gives one shared empty list, and none is created.
const List<Character::Stack>& Character::stacks(int64_t bag) const {
  static const List<Stack> none{};
  const auto found = bags_.find(bag);
  return found == bags_.end() ? none : found->second.m_item_list;
}

int64_t Character::bagOf(int64_t id) const {
  for (const auto& [number, bag] : bags_)
    if (std::ranges::find(bag.m_item_list, id, &Stack::m_id) != bag.m_item_list.end()) return number;
  return 0;
}
int64_t Character::count(int64_t item) const {
  if (const auto type = currencyOf(item)) return valueAt(purse_, *type);
  int64_t count = 0;
  // The set keeps a bag from being counted twice when the loose bag of the item is the normal one.
  for (int64_t bag : std::set{looseBag(item), BagType::BagNormal})
    for (const Stack& stack : stacks(bag)) count += stack.m_cfg_id == item ? stack.m_amount : 0;
  return count;
}
// Gives nullptr for an unknown id. The pointer leads into the bag and is good only until its list
// changes.
const msg::BagItemRecord* Character::findStack(int64_t id) const {
  const int64_t bag = bagOf(id);
  return bag ? std::ranges::find(bags_.at(bag).m_item_list, id, &Stack::m_id) : nullptr;
}

// Takes the id out of all bags first, so that a stack lies in just one and a new amount replaces
// the old. stack mustn't refer to an entry of a bag, for that entry is erased before it is added.
void Character::put(const Stack& stack, int64_t to) {
  for (auto& [number, bag] : bags_)
    erase_if(bag.m_item_list, [&](auto& other) { return other.m_id == stack.m_id; });
  bags_[to].m_bag_type = to;
  bags_[to].m_item_list.push_back(stack);
}

void Character::fill(const msg::GS2U_item_bag_list& list) {
  for (const Bag& bag : list.m_bag_list) bags_[bag.m_bag_type] = bag;
}
void Character::fill(const msg::GS2U_item_bag_change& change) {
  Bag& bag = bags_[change.m_bag_type];
  bag.m_bag_type = change.m_bag_type;
  bag.m_capacity = change.m_capacity;
  bag.m_extend = change.m_extend;
  for (const Stack& stack : change.m_update_item_list) put(stack, change.m_bag_type);
  erase_if(
      bag.m_item_list, [&](const Stack& stack) { return contains(change.m_delete_item_list, stack.m_id); });
}

// stacks holds the new state of each changed stack, not the difference. Capacity and extension go
// along each time, because fill takes them over from each change.
void Character::changeBag(int64_t number, List<Stack> stacks, List<int64_t> gone) {
  const Bag& bag = bags_[number];
  tell(msg::GS2U_item_bag_change{
      .m_bag_type = number,
      .m_capacity = cellsOf(bag),
      .m_extend = bag.m_extend,
      .m_update_item_list = std::move(stacks),
      .m_delete_item_list = std::move(gone)});
  makeRoom(number);
}

// Nothing is refused for lack of room: bag and store grow by tens as soon as they are full.
void Character::makeRoom(int64_t number) {
  const Bag& bag = bags_[number];
  // Goes up to the next ten with at least one free cell: 50 stacks in 50 cells give 60 cells, and
  // 57 give 60 too.
  const int64_t held = bag.m_item_list.size();
  if ((number == BagType::BagNormal || number == BagType::BagStore) && held >= cellsOf(bag))
    tell(msg::GS2U_item_bag_change{
        .m_bag_type = number, .m_capacity = held / 10 * 10 + 10, .m_extend = bag.m_extend});
}

void Character::dropStack(int64_t id) {
  if (const int64_t bag = bagOf(id)) changeBag(bag, {}, {id});
}

// A count that reaches the whole amount drops the stack, so none is left with 0. A count of 0 or
// less, or an unknown id, changes nothing.
void Character::takeFromStack(int64_t id, int64_t count) {
  const Stack* stack = findStack(id);
  if (!stack || count <= 0) return;
  if (count >= stack->m_amount) return dropStack(id);
  Stack less = *stack;
  less.m_amount -= count;
  changeBag(bagOf(id), {less});
}

void Character::moveStack(int64_t id, int64_t to) {
  const int64_t from = bagOf(id);
  if (!from || from == to) return;
  // The bags of what is worn: by the player and by the spirits of pets, wings and mounts, then ornaments,
  // holy wings and their runes, veins, and pieces of the dark flame. Each holds one piece for each place;
  // those of souls and runes one of each kind.
  constexpr int64_t worn[] = {BagType::EquipOn, BagType::SacredWorn, 12, 14, 16, 23, 33, 35, 39, 41},
                    seals[] = {4, 6};
  const bool isSeal = contains(seals, to);
  auto placeOf = [=](const Stack& stack) {
    return isSeal ? stack.m_cfg_id : ItemData.Get(stack.m_cfg_id).orEmpty().DetailedType;
  };
  const int64_t place = placeOf(*findStack(id));
  // What is worn at the same place goes back to where the new piece comes from, before the new one
  // arrives: each place thus holds one at a time. The loop runs over a copy, as each tell takes a
  // stack out of the bag.
  if (isSeal || contains(worn, to))
    for (const Stack& other : List(stacks(to)))
      if (placeOf(other) == place)
        tell(msg::GS2U_item_bag_transfer{
            .m_error = 0, .m_bag_type = to, .m_ids = {other.m_id}, .m_target_bag_type = from});
  tell(msg::GS2U_item_bag_transfer{.m_error = 0, .m_bag_type = from, .m_ids = {id}, .m_target_bag_type = to});
  makeRoom(to);
}

// Money, items and experience

void Character::spendCurrency(int64_t type, int64_t count) {
  // A negative count adds money, which gain relies on. Spending doesn't take the purse below 0: 50
  // from 30 leaves 0, while -20 makes 30 into 50.
  if (count)
    tell(msg::GS2U_currency_update{{type, std::max<int64_t>(math::difference(purse_[type], count), 0)}});
}

// Adds up the costs of one item before comparing, so two costs of 3 with 5 at hand lack 1.
List<Cost> Character::missing(const List<Cost>& costs) const {
  std::map<int64_t, int64_t> sums;  // by item; a currency counts by its type
  for (const Cost& cost : costs)
    if (cost.count > 0) {
      int64_t& sum = sums[currencyOf(cost.item).value_or(cost.item)];
      sum = math::sum(sum, cost.count);
    }
  // With 60 bound diamonds, 50 diamonds and costs of 100 and 20, 40 bound ones are lacking. The
  // diamonds must then cover 60, and the result names 10 diamonds and no bound ones.
  const int64_t boundLack = sums[CurrencyType::boundDiamonds] - count(CurrencyType::boundDiamonds);
  if (boundLack > 0) {  // diamonds are taken in their place
    sums.erase(CurrencyType::boundDiamonds);
    int64_t& diamonds = sums[CurrencyType::diamonds];
    diamonds = math::sum(diamonds, boundLack);
  }
  List<Cost> all;
  for (auto [item, sum] : sums)
    if (const int64_t lacking = sum - count(item); lacking > 0) all.push_back({item, lacking});
  return all;
}

// Checks all costs before it takes the first, so when CantPay is thrown nothing has been taken.
void Character::pay(const List<Cost>& costs) {
  if (const auto lacking = missing(costs); !lacking.empty()) {
    if (witness) witness->lacks(lacking);
    throw CantPay();
  }
  for (Cost cost : costs) {
    if (cost.count <= 0) continue;
    if (witness) witness->pays(cost);
    if (const auto type = currencyOf(cost.item)) {  // diamonds are taken in place of missing bound ones
      const int64_t lacking =
          *type == CurrencyType::boundDiamonds ? std::max<int64_t>(cost.count - purse_[*type], 0) : 0;
      if (witness && lacking) witness->pays({CurrencyType::diamonds, lacking});
      spendCurrency(*type, cost.count - lacking);
      spendCurrency(CurrencyType::diamonds, lacking);
      continue;
    }
    // The loose bag goes first, then the normal one. If they are the same bag, the second round
    // finds nothing left to take and sends nothing.
    for (int64_t number : {looseBag(cost.item), BagType::BagNormal}) {
      List<Stack> less;
      List<int64_t> gone;
      for (Stack stack : stacks(number)) {
        if (stack.m_cfg_id != cost.item || !cost.count) continue;
        // A cost of 5 against stacks of 3 and 4 takes the first whole and leaves 2 in the second.
        // The changes are collected and sent after the loop, because changeBag alters the list
        // that it walks over.
        const int64_t taken = std::min(stack.m_amount, cost.count);
        cost.count -= taken;
        stack.m_amount -= taken;
        if (stack.m_amount) less.push_back(stack);
        else gone.push_back(stack.m_id);
      }
      if (!less.empty() || !gone.empty()) changeBag(number, less, gone);
    }
  }
}

// Only works it out and changes nothing. Level n takes 50 * n experience: from level 2, with 310
// in all, 100 and then 150 are used, which gives level 4 with 60 left. At level 1000 the
// experience just piles up.
Character::ReachedLevel Character::reachedLevel(int64_t moreExp) const {
  constexpr int64_t highest = 1000;
  ReachedLevel now{info_.m_level, math::sum(info_.m_exp, moreExp)};
  for (int64_t takes; now.level < highest && now.exp >= (takes = 50 * now.level); ++now.level)
    now.exp -= takes;
  return now;
}

void Character::gain(const List<Cost>& goods) {
  for (const Cost& good : goods) {
    if (good.count <= 0) continue;
    // While there is a parcel, goods are only collected in it: no bag changes and the witness
    // isn't told.
    if (parcel) {
      addCost(*parcel, good);
      continue;
    }
    if (witness) witness->gains(good);
    // Only the experience is raised, and the record carries the new total. The level stays;
    // reachedLevel tells which one it would make.
    if (good.item == experience) {
      tell(msg::PlayerBasePropertyChanged{experienceIndex, math::sum(info_.m_exp, good.count)});
      continue;
    }
    if (const auto type = currencyOf(good.item)) {
      spendCurrency(*type, -good.count);
      continue;
    }
    const int64_t number = looseBag(good.item);
    List<Stack> now;
    if (isNeverStacked(good.item)) {
      // Of more than mostPieces the rest is dropped: 250 give 100.
      for (int64_t i = 0; i < std::min(good.count, mostPieces); ++i)
        now.push_back({newStack(), good.item, 1});
    } else {
      // Adds to a stack of the item that is there, or begins a new one. The amount sent is the new
      // total: 5 and 3 more are sent as 8.
      const auto same = lookUp(stacks(number), good.item, &Stack::m_cfg_id);
      now = {same ? *same : Stack{newStack(), good.item}};
      now[0].m_amount = math::sum(now[0].m_amount, good.count);
    }
    changeBag(number, now);
  }
}

void Character::gain(msg::EquipPiece piece, int64_t count) {
  for (int64_t i = 0; i < std::min(count, mostPieces); ++i) {
    piece.m_equid = newStack();
    // The description goes out before the stack. Otherwise describePieces would find the piece
    // unknown and describe it as its plain item is.
    tell(msg::GS2U_EqUpdate{{piece}});
    changeBag(looseBag(piece.m_cfg_id), {{piece.m_equid, piece.m_cfg_id, 1}});
  }
}

void Character::changeEnergy(int64_t energy) {
  tell(msg::PlayerBasePropertyChanged{energyIndex, math::sum(info_.m_energy, energy)});
}

// Pieces of the older equipment, artifacts, fashions and gems are sent one by one. This keeps the lists that
// the next login sends.
void Character::changePiece(int64_t bag, int64_t id, const msg::EquipmentRecord* now) {
  constexpr int64_t fashions = 12, gems = 13;
  auto all = latest<msg::GS2U_EquipmentList>();
  auto& pieces = bag == fashions ? all.m_fashionList : bag == gems ? all.m_gemList : all.m_equipList;
  erase_if(pieces, [=](const auto& piece) { return piece.m_equipmentID == id; });
  if (now) pieces.push_back(*now);
  hear(all);
}

// The same for what the player wears of the older equipment, by its position, and of artifacts.
void Character::put(const msg::GS2U_ChangePlayerEquip& on) {
  constexpr int64_t positions = 8;
  if (on.m_errorCode || on.m_equipIndex < 0 || on.m_equipIndex >= positions) return;
  auto all = latest<msg::GS2U_EquipmentList>();
  // The list may be shorter than the positions, and the write after this needs the entry to exist.
  all.m_equipIDList.resize(positions);
  all.m_equipIDList[on.m_equipIndex] = on.m_equipmentID;
  hear(all);
}
void Character::put(const msg::GS2U_ChangePlayerArti& on) {
  constexpr int64_t player = -1;
  if (on.m_errorCode) return;
  auto all = latest<msg::GS2U_ArtiWornList>();
  // Takes away both the artifact's former place and whatever the player wore at the new one, so
  // neither is there twice. An id of 0 adds nothing afterwards, which empties the place.
  erase_if(all.m_worn_list, [&](const msg::WornArtifact& worn) {
    return worn.m_equipmentID == on.m_equipmentID ||
           (worn.m_battleIndex == player && worn.m_artiIndex == on.m_artiIndex);
  });
  if (on.m_equipmentID) all.m_worn_list.push_back({player, on.m_artiIndex, on.m_equipmentID});
  hear(all);
}

// Describes pieces of equipment that no record has described yet, as their items are. The player gets this
// ahead of the record that brings the pieces.
void Character::describePieces() {
  const auto described = latest<msg::GS2U_EqUpdate>();
  msg::GS2U_EqUpdate news;
  for (const int64_t bag : {BagType::BagNormal, BagType::EquipOn})
    for (const Stack& piece : stacks(bag)) {
      const ItemRow& item = ItemData.Get(piece.m_cfg_id).orEmpty();
      const auto known = lookUp(described.m_eqs, piece.m_id, &msg::EquipPiece::m_equid);
      // A known piece is described again when its id now belongs to another item.
      if (item.ItemType == ItemType::equipment && (!known || known->m_cfg_id != item.ID))
        news.m_eqs.push_back(
            {.m_equid = piece.m_id,
             .m_cfg_id = item.ID,
             .m_character = item.Character,
             .m_gem_hole_num = item.DetailedType2 ? item.Character : 0});
    }
  if (!news.m_eqs.empty()) {
    hear(news);
    unsent_.push_back(recordOf(news));
  }
  describeOthers();
}

// The same for the older equipment, artifacts, fashions and gems, which have records of their own. When their
// stack is gone, they are removed as well.
void Character::describeOthers() {
  auto all = latest<msg::GS2U_EquipmentList>();
  // What plays give has ids up to 100'000, and stays even without a stack.
  constexpr int64_t older = 5, artifacts = 8, fashions = 12, gems = 13, ofPlays = 100'000;
  // Older equipment is known by its item type, the rest by the bag of its item.
  auto kindOf = [](const ItemRow& item) { return item.ItemType == older ? older : item.BagType; };
  const size_t before = unsent_.size();
  for (auto [kind, list] :
       {std::pair(older, &all.m_equipList),
        {artifacts, &all.m_equipList},
        {fashions, &all.m_fashionList},
        {gems, &all.m_gemList}}) {
    for (const Stack& piece : stacks(BagType::BagNormal)) {
      const ItemRow& item = ItemData.Get(piece.m_cfg_id).orEmpty();
      if (kindOf(item) != kind || lookUp(*list, piece.m_id, &msg::EquipmentRecord::m_equipmentID)) continue;
      msg::EquipmentRecord record{
          .m_equipmentID = piece.m_id,
          .m_cfgID = piece.m_cfg_id,
          .m_level = 1,
          .m_character = item.Character};
      if (kind == artifacts) {
        record.m_level = 10;
        record.m_randNum = item.UseParam1;
        record.m_prefixNum = 1;
        record.m_gemList.resize(3);
        record.m_poteList = {{std::max<int64_t>(item.UseParam3, 1), 1}, {}};
        record.m_armsList.resize(3);
      }
      // A piece that comes back under its old id gets the record it had when it went, in place of
      // the fresh one.
      if (const auto former = former_.find(piece.m_id); former != former_.end()) record = former->second;
      list->push_back(record);
      unsent_.push_back(recordOf(msg::GS2U_EquipmentUpdate{kind, record}));
    }
    erase_if(*list, [&, kind = kind](const msg::EquipmentRecord& record) {
      // A piece in any bag is still there, worn or stored. The kind is asked too, for otherwise
      // the round for older equipment would delete artifacts under the wrong number.
      const bool isGone = record.m_equipmentID > ofPlays && !findStack(record.m_equipmentID) &&
                          kindOf(ItemData.Get(record.m_cfgID).orEmpty()) == kind;
      if (isGone) {
        former_[record.m_equipmentID] = record;
        unsent_.push_back(recordOf(msg::GS2U_EquipmentDelete{kind, record.m_equipmentID}));
      }
      return isGone;
    });
  }
  // all is a copy; it is stored once at the end, and only if something was added or removed.
  if (unsent_.size() > before) hear(all);
}

}  // namespace layer
