#include "app/Character.h"

#include "config/ItemCodes.h"
#include "core/codec.h"
#include "core/helper.h"
#include "core/lookUp.h"
#include "features/guild/GuildManagerPrivate.h"
#include "host/Clock.h"
#include "schema/BaseTeamManager.h"
#include "schema/BourseManager.h"
#include "schema/EquipBagBaseScript.h"
#include "schema/EquipManager.h"
#include "schema/FBManager.h"
#include "schema/GuideManager.h"
#include "schema/Host.h"
#include "schema/Shops.h"
#include "schema/SquardManager.h"
#include "schema/WingManager.h"
#include "shared/bag/ItemBagBaseClass/ItemBagBaseClass.h"
#include "shared/buying/PriceLadder.h"
#include "shared/buying/ShopManager.h"
#include "shared/player/Currencies.h"

namespace {

using headless::Record;

// The numbers of PlayerBaseInfo that change one by one.
constexpr std::pair<int64_t, int64_t msg::PlayerBaseInfo::*> properties[] = {
    {4, &msg::PlayerBaseInfo::m_sex},
    {5, &msg::PlayerBaseInfo::m_career},
    {6, &msg::PlayerBaseInfo::m_level},
    {7, &msg::PlayerBaseInfo::m_exp},
    {9, &msg::PlayerBaseInfo::m_energy},
    {16, &msg::PlayerBaseInfo::m_headID},
    {33, &msg::PlayerBaseInfo::m_battleValue},
    {47, &msg::PlayerBaseInfo::m_guildID},
    {48, &msg::PlayerBaseInfo::m_quitTime},
    {67, &msg::PlayerBaseInfo::m_freeVipVal},
    {68, &msg::PlayerBaseInfo::m_keepLoginDays},
    {143, &msg::PlayerBaseInfo::m_guard_id},
};

template <class Tells>
Record recordOf(const Tells& news) {
  return {Tells::id, encode(news)};
}
template <class Tells, class Does>
void with(const Record& record, Does does) {
  if (Tells news; record.id == Tells::id && decode(record.bytes, news)) does(news);
}

// Where such items lie, as long as nobody wears them.
int64_t storeOf(int64_t itemId) {
  const int64_t bag = ItemData.Get(itemId).orEmpty().BagType;
  return bag < BagType::BagNormal || bag == BagType::EquipOn ? int64_t{BagType::BagNormal} : bag;
}
bool liesAlone(int64_t itemId) {  // others are piled up
  // souls, runes, artifacts, fashions, gems, pieces of the dragon fire and of holies
  constexpr int64_t bagsOfPieces[] = {3, 5, 8, 12, 13, 42, 61}, astrolabes = 7;
  const ItemRow& item = ItemData.Get(itemId).orEmpty();
  return (item.Order > 0 && item.ItemType != ItemType::usable) || item.ItemType == ItemType::holyWing ||
         contains(bagsOfPieces, item.BagType) ||
         (item.BagType == astrolabes && item.DetailedType > 1);  // beside what feeds them
}
std::optional<int64_t> currencyOf(int64_t itemId) {
  const int64_t type = CurrencyType::ofItem(itemId);
  constexpr int64_t last = 99;
  if (type <= last) return type;
  return {};
}

}  // namespace

void Character::introduce(int64_t id, const std::string& name, int64_t level, int64_t career) {
  info_.m_id = id;
  info_.m_name = name;
  info_.m_level = level;
  info_.m_career = career;
}

void Character::hear(const Record& record) {
  with<msg::PlayerBaseInfo>(record, [&](auto& told) { info_ = told; });
  with<msg::PlayerBasePropertyChanged>(record, [&](auto& told) {
    for (auto [index, field] : properties)
      if (index == told.m_index) info_.*field = told.m_value;
  });
  with<msg::GS2U_FWingNewAddLevelRet>(record, [&](auto& told) { info_.m_fwinglevel += told.m_type; });
  with<msg::GS2U_currency_list>(record, [&](auto& told) {
    for (auto [type, amount] : told.m_currencyList) purse_[type] = amount;
  });
  with<msg::GS2U_currency_update>(
      record, [&](auto& told) { purse_[told.m_currency.m_id] = told.m_currency.m_value; });
  with<msg::GS2U_item_bag_list>(record, [&](auto& told) { take(told); });
  with<msg::GS2U_item_bag_change>(record, [&](auto& told) { take(told); });
  with<msg::GS2U_item_bag_transfer>(record, [&](auto& told) {
    for (int64_t id : told.m_ids)
      if (auto stack = find(id); stack && bagOf(id) == told.m_bag_type)
        put(Stack(*stack), told.m_target_bag_type);
  });
  with<msg::GS2U_sendCloseFuncIDList>(record, [&](auto& told) {
    for (int64_t function : told.m_funcID_list) functions_.insert(function);
  });
  with<msg::GS2U_openFunction>(record, [&](auto& told) { functions_.insert(told.m_funcID); });
  with<msg::GS2U_ShopDataListAck>(record, [&](auto& told) { shop_ = told.m_shopID; });
  with<msg::GS2U_ShopRefreshAck>(record, [&](auto& told) {
    stock({0, shop_, {shop_, told.m_shopInfo.m_shopTime, told.m_shopInfo.m_shopDataList}});
  });
  with<msg::GS2U_RequestEnterMapResult>(record, [&](auto& told) {
    if (!told.m_result) map_ = told.m_mapDataID;
  });
  with<msg::GS2U_CurrentTeamNofity>(record, [&](auto& told) { team_ = told.m_teamInfo.m_mapId; });
  with<msg::GS2U_RoomShortInfo>(record, [&](auto& told) {
    const auto map = lookUp(MapsettingData.rows(), told.m_mapAI, &MapsettingRow::MapAi);
    room_ = told.m_dungeonID || !map ? told.m_dungeonID : map->ID;
  });
  with<msg::GS2U_TeamSetNotify>(record, [&](auto& told) {
    constexpr int64_t target = 1;
    if (told.m_set_type == target) team_ = told.m_param;
  });
  news_.hear(record);
}

int64_t Character::growth(std::span<const uint16_t> except) const {
  auto isWorn = [this](int64_t piece) {  // it lies elsewhere than such pieces do
    const Stack* stack = find(piece);
    return stack && bagOf(piece) != storeOf(stack->m_cfg_id);
  };
  int64_t levels = 0;
  for (uint16_t id : own_) {
    const std::string_view name = findRecord(id)->name();
    const bool isOther = name.find("Activ") != name.npos || name.find("Vip") != name.npos;
    if (!isOther && !contains(except, id)) levels += news_.levels(id, isWorn);
  }
  constexpr int64_t ornaments = 23;
  for (const auto& [number, bag] : bags_)
    for (const Stack& piece : bag.m_item_list)
      if (!contains(std::array{BagType::EquipOn, BagType::OE2, ornaments}, number) && isWorn(piece.m_id) &&
          liesAlone(piece.m_cfg_id))
        levels += 1 + ItemData.Get(piece.m_cfg_id).orEmpty().Character;
  return levels;
}

Character::Records Character::remember(const Record& forSomebodyNew) const {
  const uint16_t id = forSomebodyNew.id;
  if (id == msg::GS2U_item_bag_list::id && !bags_.empty()) return {recordOf(bags({}))};
  const std::string* told = news_.find(forSomebodyNew);
  if (!told) return News::isEmpty(forSomebodyNew) ? Records() : Records{forSomebodyNew};
  if (id == msg::PlayerBaseInfo::id) return {recordOf(info_)};
  if (id == msg::GS2U_NewMailArrive::id) return unread();
  if (id == msg::GS2U_sendCloseFuncIDList::id)
    return {recordOf(msg::GS2U_sendCloseFuncIDList{{functions_.begin(), functions_.end()}})};
  if (id != msg::GS2U_currency_list::id) return {{id, news_.asOfNow(forSomebodyNew)}};
  msg::GS2U_currency_list purse;
  for (auto [type, amount] : purse_) purse.m_currencyList.push_back({type, amount});
  return {recordOf(purse)};
}

void Character::forget(std::string_view deeds) {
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

int64_t Character::bagOf(int64_t id) const {
  for (const auto& [number, bag] : bags_)
    if (std::ranges::find(bag.m_item_list, id, &Stack::m_id) != bag.m_item_list.end()) return number;
  return 0;
}
int64_t Character::count(int64_t item) const {
  int64_t count = 0;
  for (const auto& [number, bag] : bags_)
    for (const Stack& stack : bag.m_item_list) count += stack.m_cfg_id == item ? stack.m_amount : 0;
  return count;
}
const msg::BagItemRecord* Character::find(int64_t id) const {
  const int64_t bag = bagOf(id);
  return bag ? std::ranges::find(bags_.at(bag).m_item_list, id, &Stack::m_id) : nullptr;
}

void Character::put(const Stack& stack, int64_t to) {
  for (auto& [number, bag] : bags_)
    erase_if(bag.m_item_list, [&](auto& other) { return other.m_id == stack.m_id; });
  bags_[to].m_bag_type = to;
  bags_[to].m_item_list.push_back(stack);
}

void Character::take(const msg::GS2U_item_bag_list& list) {
  for (const Bag& told : list.m_bag_list) bags_[told.m_bag_type] = told;
}
void Character::take(const msg::GS2U_item_bag_change& change) {
  Bag& bag = bags_[change.m_bag_type];
  bag.m_bag_type = change.m_bag_type;
  bag.m_capacity = change.m_capacity;
  bag.m_extend = change.m_extend;
  for (const Stack& stack : change.m_update_item_list) put(stack, change.m_bag_type);
  erase_if(
      bag.m_item_list, [&](const Stack& stack) { return contains(change.m_delete_item_list, stack.m_id); });
}

// The rules. Each record counts before the next one is worked out.

template <class Tells>
bool Character::recall(Tells& news) const {
  const std::string* told = news_.find(recordOf(news));
  return told && decode(*told, news);
}
template <class Tells>
void Character::tell(Records& records, const Tells& news) {
  records.push_back(recordOf(news));
  hear(records.back());
}

void Character::change(Records& records, int64_t number, List<Stack> updated, List<int64_t> dropped) {
  const Bag& bag = bags_[number];
  constexpr int64_t usual = 50;
  tell(
      records, msg::GS2U_item_bag_change{
                   number, bag.m_capacity ? bag.m_capacity : usual, bag.m_extend, std::move(updated),
                   std::move(dropped)});
}

void Character::spend(Records& records, int64_t type, int64_t count) {
  if (count) tell(records, msg::GS2U_currency_update{{type, std::max<int64_t>(purse_[type] - count, 0)}});
}

Character::Records Character::describePieces() {
  msg::GS2U_EqUpdate told, news;
  recall(told);
  for (const Bag& bag : bags({BagType::BagNormal, BagType::EquipOn}).m_bag_list)
    for (const Stack& piece : bag.m_item_list) {
      const ItemRow& item = ItemData.Get(piece.m_cfg_id).orEmpty();
      const auto known = lookUp(told.m_eqs, piece.m_id, &msg::EquipPiece::m_equid);
      if (item.ItemType == ItemType::equipment && (!known || known->m_cfg_id != item.ID))
        news.m_eqs.push_back({.m_equid = piece.m_id, .m_cfg_id = item.ID, .m_character = item.Character});
    }
  Records records;
  if (!news.m_eqs.empty()) tell(records, news);
  describeArtifacts(records);
  return records;
}

// Artifacts, fashions and gems are told one by one, and are gone with their stacks. The list is for the next login.
void Character::describeArtifacts(Records& records) {
  msg::GS2U_EquipmentList all;
  recall(all);
  constexpr int64_t artifacts = 8, fashions = 12, gems = 13, ofPlays = 100'000;
  bool isNew = false;
  for (auto [bag, list] :
       {std::pair(artifacts, &all.m_equipList), {fashions, &all.m_fashionList}, {gems, &all.m_gemList}}) {
    for (const Stack& piece : bags_[bag].m_item_list) {
      if (lookUp(*list, piece.m_id, &msg::EquipmentRecord::m_equipmentID)) continue;
      const ItemRow& item = ItemData.Get(piece.m_cfg_id).orEmpty();
      msg::EquipmentRecord record{
          .m_equipmentID = piece.m_id,
          .m_cfgID = piece.m_cfg_id,
          .m_level = 1,
          .m_character = item.Character};
      if (bag == artifacts) {
        record.m_gemList.resize(3);
        record.m_poteList = {{std::max<int64_t>(item.UseParam3, 1), 1}, {}};
        record.m_armsList.resize(3);
      }
      isNew = true;
      list->push_back(record);
      tell(records, msg::GS2U_EquipmentUpdate{bag, record});
    }
    erase_if(*list, [&, bag = bag](const msg::EquipmentRecord& record) {
      const bool isGone = record.m_equipmentID > ofPlays && !find(record.m_equipmentID);
      if (isGone) tell(records, msg::GS2U_EquipmentDelete{bag, record.m_equipmentID});
      isNew |= isGone;
      return isGone;
    });
  }
  if (isNew) news_.hear(recordOf(all));
}

Character::Records Character::pay(const List<Cost>& costs) {
  Records records;
  for (Cost cost : costs) {
    if (const auto type = currencyOf(cost.item)) {  // diamonds stand in for bound ones
      const int64_t short_ =
          *type == CurrencyType::goldBind ? std::max<int64_t>(cost.count - purse_[*type], 0) : 0;
      spend(records, *type, cost.count - short_);
      spend(records, CurrencyType::gold, short_);
      continue;
    }
    for (int64_t number : {storeOf(cost.item), BagType::BagNormal}) {
      List<Stack> less;
      List<int64_t> gone;
      for (Stack stack : bags_[number].m_item_list) {
        if (stack.m_cfg_id != cost.item || !cost.count) continue;
        const int64_t taken = std::min(stack.m_amount, cost.count);
        cost.count -= taken;
        stack.m_amount -= taken;
        if (stack.m_amount) less.push_back(stack);
        else gone.push_back(stack.m_id);
      }
      if (!less.empty() || !gone.empty()) change(records, number, less, gone);
    }
  }
  return records;
}

Character::Records Character::gain(const List<Cost>& goods) {
  Records records;
  for (const Cost& good : goods) {
    if (good.count <= 0) continue;
    if (good.item == experience) {
      constexpr int64_t index = 7;
      tell(records, msg::PlayerBasePropertyChanged{index, math::sum(info_.m_exp, good.count)});
      continue;
    }
    if (const auto type = currencyOf(good.item)) {
      spend(records, *type, -good.count);
      continue;
    }
    const int64_t number = storeOf(good.item);
    List<Stack> stacks;
    if (liesAlone(good.item)) {
      constexpr int64_t most = 100;
      for (int64_t i = 0; i < std::min(good.count, most); ++i) stacks.push_back({++stacks_, good.item, 1});
    } else {
      const auto& held = bags_[number].m_item_list;
      const auto same = lookUp(held, good.item, &Stack::m_cfg_id);
      stacks = {same ? *same : Stack{++stacks_, good.item}};
      stacks[0].m_amount += good.count;
    }
    change(records, number, stacks);
  }
  return records;
}

Character::Records Character::takeOutGem(int64_t item, int64_t level, int64_t exp) {
  Records records = gain({{item, 1}});
  describeArtifacts(records);
  msg::GS2U_EquipmentList all;
  recall(all);
  constexpr int64_t gems = 13;
  msg::EquipmentRecord& gem = all.m_gemList.back();
  gem.m_level = level;
  gem.m_exp = exp;
  news_.hear(recordOf(all));
  tell(records, msg::GS2U_EquipmentUpdate{gems, gem});
  return records;
}

Character::Records Character::drop(const List<int64_t>& stacks) {
  Records records;
  for (int64_t id : stacks)
    if (const int64_t bag = bagOf(id)) change(records, bag, {}, {id});
  return records;
}

Character::Records Character::take(int64_t id, int64_t count) {
  const Stack* stack = find(id);
  if (!stack || count >= stack->m_amount) return drop({id});
  Records records;
  Stack less = *stack;
  less.m_amount -= count;
  change(records, bagOf(id), {less});
  return records;
}

Character::Records Character::rest(int64_t energy) {
  Records records;
  constexpr int64_t index = 9;
  tell(records, msg::PlayerBasePropertyChanged{index, info_.m_energy + energy});
  return records;
}

Character::Records Character::split(int64_t id, int64_t count) {
  Records records;
  const Stack* stack = find(id);
  if (!stack || count <= 0 || count >= stack->m_amount) return records;
  Stack rest = *stack, taken = *stack;
  rest.m_amount -= count;
  taken.m_id = ++stacks_;
  taken.m_amount = count;
  change(records, bagOf(id), {rest, taken});
  return records;
}

Character::Records Character::sort(int64_t number) {
  Records records;
  List<Stack> together;
  List<int64_t> gone;
  for (const Stack& stack : bags_[number].m_item_list) {
    const auto same = lookUpIf(together, [&](const Stack& other) {
      return other.m_cfg_id == stack.m_cfg_id && other.m_bind == stack.m_bind &&
             other.m_expire_time == stack.m_expire_time && !liesAlone(stack.m_cfg_id);
    });
    if (!same) {
      together.push_back(stack);
    } else {
      same->m_amount += stack.m_amount;
      gone.push_back(stack.m_id);
    }
  }
  if (!gone.empty()) change(records, number, together, gone);
  return records;
}

// Of what is worn one piece of a kind has its place: it makes room for the next one.
Character::Records Character::move(const List<int64_t>& stacks, int64_t to) {
  Records records;
  for (int64_t id : stacks) {
    const int64_t from = bagOf(id);
    if (!from || from == to) continue;
    // What the player wears, the spirits of pets, wings and mounts, ornaments, veins, pieces of the dark flame. Of souls
    // and runes one of a kind is worn.
    constexpr int64_t worn[] = {BagType::EquipOn, BagType::OE2, 12, 14, 16, 23, 39, 41}, seals[] = {4, 6};
    if (const bool isSeal = contains(seals, to); isSeal || contains(worn, to)) {
      auto placeOf = [=](const Stack& stack) {
        return isSeal ? stack.m_cfg_id : ItemData.Get(stack.m_cfg_id).orEmpty().DetailedType;
      };
      const Stack piece = *find(id);
      for (const Stack& worn : List(bags_[to].m_item_list))
        if (placeOf(worn) == placeOf(piece))
          tell(records, msg::GS2U_item_bag_transfer{0, to, {worn.m_id}, from});
    }
    tell(records, msg::GS2U_item_bag_transfer{0, from, {id}, to});
  }
  return records;
}

// Mails

Character::Records Character::mail(int64_t deed, int64_t id) {
  enum Deed { read, take, throwAway };
  enum State { isNew, isRead, isEmpty };
  Records records;
  msg::GS2U_RequestMailHeadRet all;
  recall(all);
  List<int64_t> done;
  for (auto& mail : all.m_head_list) {
    const bool holds = !mail.m_items.empty() && mail.m_state != isEmpty;
    if (id ? mail.m_mailID != id : deed == take ? !holds : holds) continue;
    done.push_back(mail.m_mailID);
    if (deed != throwAway) mail.m_state = std::max<int64_t>(mail.m_state, deed == take ? isEmpty : isRead);
    if (deed != take || !holds) continue;
    List<Cost> goods;
    for (const auto& item : mail.m_items) goods.push_back({item.m_item_id, item.m_count});
    std::ranges::move(gain(goods), std::back_inserter(records));
  }
  if (deed == throwAway)
    erase_if(all.m_head_list, [&](const auto& mail) { return contains(done, mail.m_mailID); });
  news_.hear(recordOf(all));
  records.push_back(
      id ? recordOf(msg::GS2U_MailOpRet{0, deed}) : recordOf(msg::GS2U_MailOneKeyOpRet{0, deed, done}));
  return records;
}

Character::Records Character::post(msg::MailHead mail) {
  msg::GS2U_RequestMailHeadRet all;
  recall(all);
  mail.m_mailID = 1;
  for (const auto& other : all.m_head_list) mail.m_mailID = std::max(mail.m_mailID, other.m_mailID + 1);
  all.m_head_list.push_back(std::move(mail));
  news_.hear(recordOf(all));
  return unread();
}

Character::Records Character::unread() const {
  msg::GS2U_RequestMailHeadRet all;
  recall(all);
  const auto count = std::ranges::count(all.m_head_list, 0, &msg::MailHead::m_state);
  return count ? Records{recordOf(msg::GS2U_NewMailArrive{count, 1})} : Records();
}

// The guild's storage

Character::Records Character::store(int64_t deed, const List<int64_t>& pieces) {
  using namespace GuildManager;
  enum Deed { leave, take };
  constexpr int64_t score = 23;
  Records records;
  msg::GS2U_SendGuildBagData storage;
  msg::GS2U_EqUpdate own;
  recall(storage);
  recall(own);
  for (int64_t id : pieces) {
    const auto& from = deed == leave ? own.m_eqs : storage.m_guildBag_list;
    const auto found = lookUp(from, id, &msg::EquipPiece::m_equid);
    if (!found || (deed == leave && !find(id))) continue;
    const msg::EquipPiece piece = *found;
    if (deed == leave) {
      std::ranges::move(drop({id}), std::back_inserter(records));
      spend(records, score, -DonateScore(gradeOf(piece)));
      storage.m_guildBag_list.push_back(piece);
      continue;
    }
    erase_if(storage.m_guildBag_list, [=](const auto& other) { return other.m_equid == id; });
    if (deed != take) continue;
    spend(records, score, ExchangeScore(gradeOf(piece)));
    tell(records, msg::GS2U_EqUpdate{{piece}});
    change(records, BagType::BagNormal, {{id, piece.m_cfg_id, 1}});
  }

  msg::GS2U_GuildDepotAutoClearStateSync most;  // of what is cleared away by itself
  recall(most);
  erase_if(storage.m_guildBag_list, [&](const msg::EquipPiece& piece) {
    const Grade grade = gradeOf(piece);
    const bool isLow = most.m_enable && grade.order <= most.m_order && grade.quality <= most.m_chara &&
                       grade.star <= most.m_star;
    if (isLow) spend(records, score, -ClearScore(grade));
    return isLow;
  });
  tell(records, storage);
  return records;
}

// The market

Character::Records Character::offer(int64_t id, int64_t count, const Cost& price) {
  const Stack* stack = find(id);
  if (!stack) return {};
  constexpr int64_t aDay = 86400;
  msg::GS2U_ConsignmentBankSelfRet offered;
  recall(offered);
  offered.m_info.push_back(
      {.m_index = ++stacks_,
       .m_id = stack->m_cfg_id,
       .m_num = count,
       .m_price = price.count,
       .m_currency_type = CurrencyType::ofItem(price.item),
       .m_time = math::floor(Clock::Now()) + aDay});
  news_.hear(recordOf(offered));
  return take(id, count);
}

Character::Records Character::withdraw(int64_t offer) {
  msg::GS2U_ConsignmentBankSelfRet offered;
  recall(offered);
  List<Cost> back;
  erase_if(offered.m_info, [&](const msg::MarketGoods& goods) {
    if (goods.m_index == offer) back.push_back({goods.m_id, goods.m_num});
    return goods.m_index == offer;
  });
  news_.hear(recordOf(offered));
  return gain(back);
}

Character::Records Character::trade(int64_t tax) {
  Records records;
  msg::GS2U_ConsignmentBankSelfRet offered;
  msg::GS2U_ConsignmentBankRecordRet trades;
  recall(offered);
  recall(trades);
  for (const auto& goods : std::exchange(offered.m_info, {})) {
    constexpr int64_t whole = 10000, sold = 1;
    const int64_t now = math::floor(Clock::Now()), price = math::product(goods.m_price, goods.m_num);
    const auto& usual = ItemData.Get(goods.m_id).orEmpty().PriceType;  // a currency and its amount
    const bool isFair = !usual.empty() && usual[0].size() > 1 && goods.m_price <= usual[0][1];
    const Cost comes =
        isFair ? Cost{CurrencyType::asItem(goods.m_currency_type), math::product(price, whole - tax) / whole}
               : Cost{goods.m_id, goods.m_num};
    if (isFair)
      trades.m_info.push_back(
          {.m_time = now,
           .m_state = sold,
           .m_id = goods.m_id,
           .m_price = price,
           .m_currency_type = goods.m_currency_type});
    std::ranges::move(
        post(
            {.m_title = "The market",
             .m_content = isFair ? "Tom has bought what you offered. This is what he paid, less the tax."
                                 : "Nobody wants to pay so much.",
             .m_senderName = "The market",
             .m_sendTime = now,
             .m_items = {{.m_item_id = comes.item, .m_count = comes.count}}}),
        std::back_inserter(records));
  }
  if (!records.empty()) tell(records, offered);
  news_.hear(recordOf(trades));
  return records;
}

// The arena

// A line for the player's past fights.
static msg::ArenaRecord fought(
    const msg::GS2U_ArenaPlayerInfo& arena, int64_t rank, int64_t how, int64_t rose) {
  const auto rival = lookUp(arena.m_playerList, rank, &msg::ArenaRival::m_rankNumber);
  const bool isPlayer = rival && !rival->m_player.m_name.empty();
  return {
      .m_time = math::floor(Clock::Now()),
      .m_playerName = isPlayer ? rival->m_player.m_name : "a fighter of the house",
      .m_type = how,
      .m_newRank = rose,
      .m_playerID = isPlayer ? rival->m_player.m_player_id : 0};
}

Character::Records Character::fall(int64_t rank) {
  constexpr int64_t lost = 2;
  msg::GS2U_ArenaPlayerInfo arena;
  if (!recall(arena)) return {};
  arena.m_historyList.push_back(fought(arena, rank, lost, 0));
  news_.hear(recordOf(arena));
  return {};
}

Character::Records Character::rise(int64_t rank, const msg::ArenaRival& next) {
  msg::GS2U_ArenaPlayerInfo arena;
  if (!recall(arena) || !rank || rank >= arena.m_rankNumber) return {};
  arena.m_lastRank = std::exchange(arena.m_rankNumber, rank);
  constexpr int64_t tookTheirPlace = 1;
  arena.m_historyList.push_back(fought(arena, rank, tookTheirPlace, arena.m_lastRank - rank));
  for (auto& fighter : arena.m_playerList)
    if (fighter.m_player.m_player_id == info_.m_id) fighter.m_rankNumber = rank;
    else if (fighter.m_rankNumber == rank && fighter.m_player.m_name.empty()) fighter = next;
    else if (fighter.m_rankNumber == rank) fighter.m_rankNumber = arena.m_lastRank;
  news_.hear(recordOf(arena));
  return {};
}

Character::Records Character::meet(const List<msg::ArenaRival>& others) {
  msg::GS2U_ArenaPlayerInfo arena;
  if (!recall(arena)) return {};
  List<msg::ArenaRival> next;
  for (const auto& other : others)
    if (other.m_rankNumber < arena.m_rankNumber &&
        !lookUp(arena.m_playerList, other.m_rankNumber, &msg::ArenaRival::m_rankNumber))
      next.push_back(other);
  int64_t met = 0;
  for (auto& rival : arena.m_playerList)
    if (rival.m_player.m_player_id != info_.m_id && met < next.size()) rival = next[met++];
  return {recordOf(arena)};
}

// The shops

void Character::stock(const msg::GS2U_ShopDataListAck& told) { news_.hear(recordOf(told)); }

Character::Records Character::climb(int64_t ladder, int64_t count) {
  List<Cost> costs;
  for (auto [item, amount] : PriceLadder::price(ladder, climbed_[ladder], count))
    costs.push_back({item, amount});
  climbed_[ladder] += count;
  return pay(costs);
}

Character::Records Character::buy(const msg::U2GS_ShopBuyNew& purchase) {
  Records records;
  auto add = [&](Records more) { std::ranges::move(more, std::back_inserter(records)); };
  auto trade = [&](const msg::ShopGoodsRecord& goods, int64_t count) {
    const auto sale = ShopManager::GetSaleItemIdAndNum(goods);
    add(pay(
        {{CurrencyType::asItem(ShopManager::GetBuyCostIdAndPriceAndOldPrice(goods).id),
          ShopManager::GetTotalCost(goods, count)}}));
    add(gain({{sale.itemId, math::product(sale.count, count)}}));
  };
  for (const auto& line : purchase.m_buy_list) {
    msg::GS2U_ShopDataListAck shop{0, line.m_shopID};
    msg::GS2U_GetShopDataInfoRet quick;
    auto sold = [&](auto& all) {
      return std::ranges::find(all, line.m_shopDataID, &msg::ShopGoodsRecord::m_shopDataID);
    };
    if (recall(shop))
      if (auto& all = shop.m_shopInfo.m_shopDataList; sold(all) != all.end()) {
        trade(*sold(all), line.m_count);
        sold(all)->m_buyNum += line.m_count;
        stock(shop);
        continue;
      }
    if (recall(quick))
      for (const auto& other : quick.m_data_list)
        if (const auto& all = other.m_shop_data_list;
            other.m_shop_id == line.m_shopID && sold(all) != all.end())
          trade(*sold(all), line.m_count);
  }
  return records;
}
