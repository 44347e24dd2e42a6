#include "app/AnswerContext.h"

#include <limits>
#include <random>
#include <set>

#include "app/BattleValueParts.h"
#include "app/NewsEntry.h"
#include "app/RecordNotation.h"
#include "app/rules/Rule.h"
#include "config/ItemType.h"
#include "config/MapAi.h"
#include "core/lookUp.h"
#include "core/str.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/exchange/Goods.h"
#include "features/guardians/GuardianManager.h"
#include "features/ladder/WorldAuctionManager.h"
#include "features/teams/TeamManager.h"
#include "features/trials/square/DemonSquareManager.h"
#include "headless/Battle.h"
#include "host/BattleManager.h"
#include "host/Clock.h"
#include "schema/ArenaManager.h"
#include "schema/CoupleManager.h"
#include "schema/DungeonManager.h"
#include "schema/FunctionFore.h"
#include "schema/GuideManager.h"
#include "schema/ServerSwitchManager.h"
#include "schema/SocialManager.h"
#include "shared/activities/Schedule.h"
#include "shared/attributes/PropertiesCalculator.h"
#include "shared/attributes/PropertiesManager.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/equipment/RedPoint/RedPoint.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"

namespace layer {
namespace {

constexpr int64_t secondsPerDay = 86400;

// "[1, 2]", with what `write` makes of each item.
std::string listed(const auto& items, auto write) {
  std::string list;
  for (const auto& item : items) list += str(list.empty() ? "" : ", ", write(item));
  return str('[', list, ']');
}
const Character& playerOf(const AnswerContext& context) {
  static const Character nobody = [] {
    Character nobody;
    nobody.introduce(0, "", 1, 0);
    return nobody;
  }();
  return context.player ? *context.player : nobody;
}
const msg::PlayerBaseInfo& info(const AnswerContext& context) { return playerOf(context).info(); }

int64_t now(const AnswerContext& context) { return math::floor(context.time); }

// When a timed activity begins and ends, by the server's clock: this time if it runs now, or else the next
// time.
std::pair<int64_t, int64_t> hoursOf(int64_t activity) {
  const int64_t now = math::floor(timer::time()), daytime = math::floor(timer::timeOfDay());
  const int64_t opens = now + CommonUI::secondsToGo(activity);
  const int64_t opensAt = opens == now ? daytime : (daytime + opens - now) % secondsPerDay;
  for (int64_t order = 1; const auto row = FunctionForeData.Get(key(activity, order)); ++order)
    if (row->TimeStart <= opensAt && opensAt < row->TimeEnd) {
      const int64_t start = opens - opensAt + row->TimeStart;
      return {start, start + row->TimeEnd - row->TimeStart};
    }
  return {opens, opens};
}

// When the activity opens the next time. Hours that run already don't count.
int64_t nextOpening(int64_t activity) {
  if (!CommonUI::isOpenNow(activity)) return hoursOf(activity).first;
  const int64_t daytime = math::floor(timer::timeOfDay()), today = math::floor(timer::time()) - daytime;
  for (int64_t order = 1; const auto row = FunctionForeData.Get(key(activity, order)); ++order)
    if (row->TimeStart > daytime) return today + row->TimeStart;
  const auto next = CommonUI::nextDayOf(activity);
  return today + next.value_or(CommonUI::NextDay()).days * secondsPerDay +
         FunctionForeData.Get(key(activity, 1)).orEmpty().TimeStart;
}

// All functions that servers may switch on, and those that are on already. Three are left out: only whoever
// has paid or bound their phone sees them.
std::string activities(const AnswerContext& context) {
  constexpr std::array<int64_t, 3> ofPayers = {3, 5, 15};
  const auto known = playerOf(context).latest<msg::GS2U_ActivityOpenList>();
  std::set<int64_t> all;
  for (const auto& open : known.m_activity_list) all.insert(open.m_activityID);
  for (int64_t id = 1; id < 600; ++id)
    if (!contains(ofPayers, id)) all.insert(id);
  return listed(all, [](int64_t id) { return str("(m_activityID ", id, ')'); });
}

// Ids of rows in Openaction, up to the player's level.
std::string unlockedFunctions(const AnswerContext& context) {
  std::vector<int64_t> open;
  for (const auto& row : OpenactionData.rows())
    if (row.level > 0 && row.level <= info(context).m_level) open.push_back(row.ID);
  return listed(open, [](int64_t id) { return str(id); });
}

int64_t arenaRank(const AnswerContext& context) {
  return playerOf(context).latest<msg::GS2U_ArenaPlayerInfo>().m_rankNumber;
}

// Of whoever holds the place in the arena that the player has challenged last.
int64_t rivalBattleValue(const AnswerContext& context) {
  const auto arena = playerOf(context).latest<msg::GS2U_ArenaPlayerInfo>();
  const auto place = lookUp(context.serverMemory.latestFields, "m_rankNumber");
  const auto holder =
      lookUp(arena.m_playerList, place ? numberIn(*place) : 0, &msg::ArenaRival::m_rankNumber);
  return holder ? holder->m_player.m_battle_value : 0;
}

auto teamOf(const AnswerContext& context) {
  return playerOf(context).latest<msg::GS2U_CurrentTeamNofity>().m_teamInfo;
}
int64_t teamMap(const AnswerContext& context) {
  constexpr int64_t demonSquare = 2370001;  // the map of a team that has chosen none
  const int64_t map = teamOf(context).m_mapId;
  return map ? map : demonSquare;
}

int64_t freePlaces(const AnswerContext& context) {  // in the player's team; 0: they are in none
  const auto team = teamOf(context);
  const int64_t all = TeamManager::mostMembers({team.m_mapId, team.m_extrParam});
  return team.m_team_member.empty() ? 0 : std::max<int64_t>(all - team.m_team_member.size(), 0);
}
// The id of whoever has joined the player's team last; 0: the player is alone.
int64_t latestTeammate(const AnswerContext& context) {
  int64_t last = 0;
  for (const auto& member : teamOf(context).m_team_member)
    if (member.m_id != info(context).m_id) last = member.m_id;
  return last;
}

int64_t potionPercent() { return DemonSquareManager::percentOf(BattleManager::ExpMedicineBuffAddition()); }
int64_t experienceWithPotion(const AnswerContext&, int64_t experience) {
  return math::product(experience, 100 + potionPercent()) / 100;
}

// What the player's best guardian adds to experience.
int64_t guardianPercent(const AnswerContext& context) {
  double most = 0;
  for (const auto& guard : playerOf(context).latest<msg::GS2U_sendGuardList>().m_guard_list)
    if (!guard.m_time || guard.m_time > now(context))
      most = std::max(most, GuardianManager::experienceShare(guard.m_guard_id));
  return DemonSquareManager::percentOf(most);
}
// What team, guardian and potion add to experience, as the fight's screen says.
int64_t bonusPercent(const AnswerContext& context) {
  return DemonSquareManager::teamAddition() + guardianPercent(context) + potionPercent();
}

// The player's friends, as lists of people to invite hold them, each with only these fields.
std::string friends(
    const AnswerContext& context, std::initializer_list<std::string_view> facts, int64_t exceptOne = 0) {
  auto known = playerOf(context).latest<msg::GS2U_FriendsInfo>();
  erase_if(known.m_friendList, [=](const auto& friendEntry) { return friendEntry.m_playerID == exceptOne; });
  std::vector<Field> fields;
  for (const std::string_view fact : facts) fields.push_back(*msg::Friend::shape.find(fact));
  return listed(known.m_friendList, [&](const msg::Friend& friendEntry) {
    return show({.name = {}, .fields = fields}, &friendEntry);
  });
}
std::string allFriends(const AnswerContext& context) {
  return friends(
      context, {"m_playerID", "m_playerName", "m_level", "m_sex", "m_career", "m_fightPower", "m_guildName"});
}
std::string weddingGuests(const AnswerContext& context) {
  const auto couple = playerOf(context).latest<msg::GS2U_WeddingInfo>();
  return friends(context, {"m_playerID", "m_playerName", "m_level", "m_career"}, couple.m_otherPlayerID);
}

int64_t neededGear(const AnswerContext& context);

// What stands alone in braces, such as {level}.
constexpr std::pair<std::string_view, int64_t (*)(const AnswerContext&)> numbersByName[] = {
    {"id", [](const AnswerContext& context) { return info(context).m_id; }},
    {"career", [](const AnswerContext& context) { return info(context).m_career; }},
    {"sex", [](const AnswerContext& context) { return info(context).m_sex; }},
    {"level", [](const AnswerContext& context) { return info(context).m_level; }},
    {"energy", [](const AnswerContext& context) { return info(context).m_energy; }},
    {"flight", [](const AnswerContext& context) { return info(context).m_fwinglevel; }},
    {"power", [](const AnswerContext& context) { return info(context).m_battleValue; }},
    {"room", [](const AnswerContext& context) { return playerOf(context).room(); }},
    {"team", teamMap},
    {"free places", freePlaces},
    {"comrade", latestTeammate},
    {"rank", arenaRank},
    {"rival", rivalBattleValue},
    {"guild", [](const AnswerContext& context) { return info(context).m_guildID; }},
    {"map", [](const AnswerContext& context) { return playerOf(context).map(); }},
    {"gear", neededGear},
    {"now", now},
    {"kills", [](const AnswerContext&) { return headless::fight().kills; }},
    {"bonus", bonusPercent},
    {"guardian", guardianPercent},
};
constexpr std::pair<std::string_view, std::string (*)(const AnswerContext&)> textsByName[] = {
    {"name",
     [](const AnswerContext& context) {
       return recordNotation::valueOf(*info(context).type.shape.find("m_name"), &info(context));
     }},
    {"functions", unlockedFunctions},
    {"friends", allFriends},
    {"wedding guests", weddingGuests},
    {"activities", activities},
    {"ladder lots",
     [](const AnswerContext&) {
       return listed(
           WorldAuctionManager::goodsOf(WorldAuctionManager::nextAuction()).DealItem,
           [](const auto& lot) { return listed(lot, [](int64_t number) { return str(number); }); });
     }},
};

int64_t bit(const AnswerContext&, int64_t place) {
  return int64_t(1) << std::clamp<int64_t>(place - 1, 0, 62);
}

int64_t dice(const AnswerContext&, int64_t sides) {
  std::minstd_rand thrown(static_cast<uint32_t>(std::llround(Clock::Now() * 1000)));
  thrown.discard(2);  // the first numbers hardly differ while the clock moves little
  return 1 + static_cast<int64_t>(thrown() >> 8) % std::max<int64_t>(sides, 1);
}

int64_t itemOfStack(const AnswerContext& context, int64_t stack) {
  const auto* found = playerOf(context).findStack(stack);
  return found ? found->m_cfg_id : 0;
}

// The dungeon that follows that one: a harder one of the same kind. 0: it was the last.
int64_t nextDungeon(const AnswerContext&, int64_t dungeon) {
  const DungeonBaseNewRow& won = DungeonBaseNewData.Get(dungeon).orEmpty();
  for (const auto& row : DungeonBaseNewData.rows())
    if (won.Oder.size() > 1 && row.Oder.size() > 1 && row.Type == won.Type && row.Oder[0] == won.Oder[0] &&
        row.Oder[1] == won.Oder[1] + 1)
      return row.ID;
  return 0;
}

// Names that another value follows: {item m_uid}, {opens 78}
constexpr std::pair<std::string_view, int64_t (*)(const AnswerContext&, int64_t)> numberFunctions[] = {
    {"item", itemOfStack},
    {"bit", bit},
    {"dice", dice},
    {"price",
     [](const AnswerContext&, int64_t item) {
       return MarketManager::priceOf(item).value_or(MarketManager::Price()).usual;
     }},
    {"in", [](const AnswerContext& context, int64_t seconds) { return math::sum(now(context), seconds); }},
    {"today", [](const AnswerContext& context,
                 int64_t second) { return now(context) / secondsPerDay * secondsPerDay + second; }},
    {"days since",
     [](const AnswerContext& context, int64_t time) { return (now(context) - time) / secondsPerDay + 1; }},
    {"opens", [](const AnswerContext&, int64_t activity) { return hoursOf(activity).first; }},
    {"closes", [](const AnswerContext&, int64_t activity) { return hoursOf(activity).second; }},
    {"reopens", [](const AnswerContext&, int64_t activity) { return nextOpening(activity); }},
    {"runs", [](const AnswerContext&, int64_t activity) { return int64_t{CommonUI::isOpenNow(activity)}; }},
    {"next", nextDungeon},
    {"learned", experienceWithPotion},
    {"part", [](const AnswerContext&, int64_t number) { return PlayerInfo::battleValueFrom(number); }},
};

bool suits(const Character& who, const ItemRow& item) {
  return !item.DetailedType3 || item.DetailedType3 == who.info().m_career;
}

// Of these items the piece of equipment that adds most to what the player has for its place. 0: none is for
// them.
int64_t mostNeeded(const Character& who, const List<int64_t>& items) {
  auto score = [&](const ItemRow& item) -> int64_t {
    if (item.ItemType != ItemType::equipment || !suits(who, item)) return 0;
    return EquipManager::baseScore(item.ID, item.Character, 0);
  };
  std::map<int64_t, int64_t> held;  // by place: the highest score of what they have
  for (const int64_t bag : {BagType::BagNormal, BagType::EquipOn})
    for (const auto& stack : who.stacks(bag)) {
      const ItemRow& item = ItemData.Get(stack.m_cfg_id).orEmpty();
      held[item.DetailedType] = std::max(held[item.DetailedType], score(item));
    }
  std::pair<int64_t, int64_t> best{std::numeric_limits<int64_t>::min(), 0};
  for (const int64_t id : items) {
    const ItemRow& item = ItemData.Get(id).orEmpty();
    if (const int64_t own = score(item), more = own - held[item.DetailedType]; own && more > best.first)
      best = {more, id};
  }
  return best.second;
}

int64_t neededGear(const AnswerContext& context) {
  List<int64_t> wearable;
  for (const auto& item : ItemData.rows())
    if (item.Level <= info(context).m_level) wearable.push_back(item.ID);
  return mostNeeded(playerOf(context), wearable);
}

// What a run of that dungeon gives, as rows: experience, 3 of each item and 500 of each currency that its row
// shows, and the piece of its equipment that helps the player most. A floor of the tower is won only once,
// and gives all its equipment.
std::string loot(const AnswerContext& context, std::string_view dungeon) {
  static const std::map<int64_t, int64_t> experience{
      {MapAi::storyMap, 500},
      {MapAi::eliteDungeon, 800},
      {MapAi::dragonTower, 500},
      {MapAi::boneYardTrial, 900}};
  const int64_t id = numberIn(dungeon), kind = MapsettingData.Get(id).orEmpty().MapAi;
  const DungeonBaseNewRow& row = DungeonBaseNewData.Get(id).orEmpty();
  List<Cost> goods;
  if (const int64_t exp = valueAt(experience, kind))
    goods.push_back({Character::experience, experienceWithPotion(context, exp)});
  for (const auto& good : row.ShowItem)
    if (!good.empty()) goods.push_back({good.back(), CurrencyType::is(good.back()) ? 500 : 3});
  List<int64_t> pieces;
  for (const auto& piece : row.ShowEquip)
    if (piece.size() > 1 && suits(playerOf(context), ItemData.Get(piece[1]).orEmpty()))
      pieces.push_back(piece[1]);
  if (kind != MapAi::dragonTower) pieces = {mostNeeded(playerOf(context), pieces)};
  for (const int64_t piece : pieces)
    if (piece) goods.push_back({piece, 1});
  return rowsOf(goods);
}

std::string smeltingExperience(const AnswerContext& context, std::string_view pieces) {
  int64_t all = 0;
  for (const std::string& piece : recordNotation::itemsIn(pieces))
    all = math::sum(all, EquipManager::smeltExp(itemOfStack(context, numberIn(piece))));
  return str(all);
}

// The attributes of one piece of the older equipment, as records list them.
std::string properties(const AnswerContext& context, std::string_view piece) {
  const auto all = playerOf(context).latest<msg::GS2U_EquipmentList>();
  const auto found = lookUp(all.m_equipList, numberIn(piece), &msg::EquipmentRecord::m_equipmentID);
  if (!found) return "[]";
  const EquipProps worth = attributesOfPiece(*found);
  const List<msg::BattleProp> attributes{
      {PropertiesManager::hitPoints, math::floor(worth.Hp)},
      {PropertiesManager::attack, math::floor(worth.Attack)},
      {PropertiesManager::defence, math::floor(worth.Defence)}};
  return listed(attributes, [](const auto& attribute) {
    return str("(m_index ", attribute.m_index, ", m_value ", attribute.m_value, ')');
  });
}

// The spare pieces of the older equipment that strengthening uses up, if it takes that much experience.
std::string eatenPieces(const AnswerContext&, std::string_view needed) {
  List<msg::EquipmentRecord> eaten;
  int64_t exp = 0;
  for (const auto& piece : RedPoint::fodder()) {
    if (exp > numberIn(needed)) break;
    exp = math::sum(exp, PropertiesCalculator::expAsFood(piece));
    eaten.push_back(piece);
  }
  return listed(eaten, [](const auto& piece) { return str(piece.m_equipmentID); });
}

std::string sellingPrice(const AnswerContext& context, std::string_view stacks) {  // in coins
  constexpr int64_t aThing = 5, aPiece = 20;
  int64_t all = 0;
  for (const std::string& stack : recordNotation::itemsIn(stacks))
    if (const auto* found = playerOf(context).findStack(numberIn(stack))) {
      const bool isEquipment = ItemData.Get(found->m_cfg_id).orEmpty().ItemType == ItemType::equipment;
      all = math::sum(all, math::product(found->m_amount, isEquipment ? aPiece : aThing));
    }
  return str(all);
}

// The pieces in the first bag that are better than what is worn at their place, in the second one: the best
// for each place. The column says what a piece is worth: {better(11, 12, PetEquip.Score)}
std::string betterPieces(const AnswerContext& context, std::string_view bagsAndColumn) {
  const RuleArguments arguments(bagsAndColumn);
  const int64_t store = arguments.number(0), worn = arguments.number(1);
  // By place: the worth of the best piece, and its id, or 0 if it is worn already.
  std::map<int64_t, std::pair<int64_t, int64_t>> best;
  for (int64_t bag : {worn, store})
    for (const auto& piece : playerOf(context).stacks(bag)) {
      const int64_t worth = numberAt(arguments.at(2), {piece.m_cfg_id});
      auto& most = best[ItemData.Get(piece.m_cfg_id).orEmpty().DetailedType];
      if (worth > most.first) most = {worth, bag == store ? piece.m_id : 0};
    }
  std::erase_if(best, [](const auto& entry) { return !entry.second.second; });
  return listed(best, [](const auto& entry) { return str(entry.second.second); });
}

// Whether the player has what a rule would take: {can pay([[1001, 50]], 3)}
std::string canPay(const AnswerContext& context, std::string_view price) {
  const Character& who = playerOf(context);
  const RuleArguments arguments(price);
  return str(int64_t{who.canPay(goodsIn(costsFor(who, arguments.at(0)), arguments.number(1, 1)))});
}

std::string chosenValue(const AnswerContext& context, std::string_view choice);

constexpr std::pair<std::string_view, std::string (*)(const AnswerContext&, std::string_view)>
    textFunctions[] = {
        {"can pay", canPay},        {"loot", loot},          {"smelts", smeltingExperience},
        {"properties", properties}, {"sells", sellingPrice}, {"better", betterPieces},
        {"when", chosenValue},      {"fodder", eatenPieces},
};

std::string valueOf(std::string_view name, const AnswerContext& context);

// The value of a name or a calculation. A number, a list or a text stands for itself.
std::string resolved(std::string_view part, const AnswerContext& context) {
  const bool isName = !part.empty() && std::isalpha(static_cast<unsigned char>(part[0]));
  return isName || calculationIn(part) ? valueOf(part, context) : std::string(part);
}

// One of two values: {when(runs 105, 1310001, 0)}
std::string chosenValue(const AnswerContext& context, std::string_view choice) {
  const auto parts = recordNotation::partsOf(choice);
  if (parts.size() != 3) throw std::invalid_argument(str("a choice has three parts: when", choice));
  return resolved(parts[isTrue(resolved(parts[0], context)) ? 1 : 2], context);
}

int64_t numberOf(std::string_view part, const AnswerContext& context) {
  const std::string value = resolved(part, context);
  if (!value.starts_with('[')) return numberIn(value);
  const auto items = recordNotation::itemsIn(value);  // of a list the first entry counts
  return items.empty() ? 0 : numberIn(items[0]);
}

int64_t resultOf(const Calculation& calculation, const AnswerContext& context) {
  const int64_t left = numberOf(calculation.left, context), right = numberOf(calculation.right, context);
  if (calculation.operation == " + ") return math::sum(left, right);
  if (calculation.operation == " - ") return math::difference(left, right);
  if (calculation.operation == " * ") return math::product(left, right);
  if (calculation.operation == " / ") return left / std::max<int64_t>(right, 1);
  return calculation.operation == " > " ? left > right : left == right;
}

std::optional<std::string> valueNamed(std::string_view name, const AnswerContext& context) {
  for (auto [word, value] : numbersByName)
    if (name == word) return str(value(context));
  for (auto [word, value] : textsByName)
    if (name == word) return value(context);
  auto after = [&](std::string_view word) {
    const bool follows = name.starts_with(word) && name.size() > word.size() &&
                         (name[word.size()] == ' ' || name[word.size()] == '(');
    return follows ? trimmed(name.substr(word.size())) : std::string_view();
  };
  for (auto [word, value] : numberFunctions)
    if (const auto of = after(word); !of.empty()) return str(value(context, numberOf(of, context)));
  for (auto [word, value] : textFunctions)
    if (const auto of = after(word); !of.empty()) return value(context, resolved(of, context));
  return {};
}

// An entry of a list, counted from 1: ActionHint(m_dataID).BuyItem[m_buyNumber]
std::string itemOfList(std::string_view name, const AnswerContext& context) {
  const size_t open = name.rfind('[');
  if (open == name.npos) throw std::invalid_argument(str("a [ is missing in ", name));
  const auto items = recordNotation::itemsIn(valueOf(name.substr(0, open), context));
  const int64_t place = numberOf(name.substr(open + 1, name.size() - open - 2), context);
  if (place > 0 && place <= std::ssize(items)) return items[static_cast<size_t>(place) - 1];
  return !items.empty() && items[0].starts_with('[') ? "[]" : "";  // an empty value of the same kind
}

// A cell of a table, by the key of its row: PetStar(m_pet_id, m_star).NeedItem
std::string cell(std::string_view name, const AnswerContext& context) {
  const size_t open = name.find('('), close = name.rfind(')');
  std::vector<int64_t> key;
  for (const auto part : recordNotation::partsOf(name.substr(0, close + 1)))
    key.push_back(numberOf(part, context));
  const std::string place = str(name.substr(0, open), name.substr(close + 1));
  const std::string value = recordNotation::cell(place, key);
  return value.empty() ? recordNotation::emptyCell(place) : value;  // there is no such row
}

std::optional<std::string> fieldOf(const Character::Record& request, std::string_view name) {
  if (!request.id) return {};
  const RecordType& type = *findRecord(request.id);
  const Field* field = type.shape.find(name);
  if (!field) return {};
  const auto made = type.make();
  decode(request.bytes, type.shape, made.get());
  return recordNotation::valueOf(*field, made.get());
}

// A field of an entry that is written as text, "(m_item_id 1, m_num 2)". What it doesn't name is 0.
std::string fieldIn(std::string_view entry, std::string_view name) {
  for (const std::string_view part : recordNotation::partsOf(entry))
    if (part.substr(0, part.find(' ')) == name) return std::string(trimmed(part.substr(name.size())));
  return "0";
}

std::string valueOf(std::string_view name, const AnswerContext& context) {
  if (const auto text = lookUp(context.serverMemory.namedTexts, name)) return filled(*text, context);
  if (name == "one") return context.one;
  if (const auto calculation = calculationIn(name)) return str(resultOf(*calculation, context));
  if (constexpr std::string_view done = "done "; name.starts_with(done))
    return str(int64_t{playerOf(context).hasDone(name.substr(done.size()))});
  if (name.ends_with(']')) return itemOfList(name, context);
  if (auto value = valueNamed(name, context)) return *value;
  if (constexpr std::string_view of = " of "; recordNotation::find(name, of) != name.npos) {
    const size_t at = recordNotation::find(name, of);  // m_star of GS2U_CardSync(m_cards [(m_id 1280001)])
    const auto record = name.substr(at + of.size());
    if (record == "one") return fieldIn(context.one, name.substr(0, at));
    const auto called = lookUp(context.serverMemory.namedTexts, record);
    return NewsEntry(
               playerOf(context), called ? filled(*called, context) : std::string(record), name.substr(0, at))
        .value(name.substr(0, at));
  }
  if (name.find('(') != name.npos) return cell(name, context);
  if (auto value = fieldOf(context.request, name)) return *value;
  if (const auto said = lookUp(context.serverMemory.latestFields, name)) return *said;
  throw std::runtime_error(str("no request has told {", name, "} yet"));
}

size_t closingBrace(std::string_view text, size_t open) {  // others may stand within it
  int depth = 0;
  for (size_t i = open; i < text.size(); ++i) {
    if (text[i] == '{') ++depth;
    if (text[i] == '}' && !--depth) return i;
  }
  throw std::invalid_argument(str("a } is missing after ", text.substr(open)));
}

// Whether the text ends within quotes. A value that is filled in there loses its own quotes.
bool isQuoted(std::string_view text) {
  bool quoted = false;
  for (size_t i = 0; i < text.size(); ++i)
    if (quoted && text[i] == '\\') ++i;
    else if (text[i] == '"') quoted = !quoted;
  return quoted;
}
std::string_view unquoted(std::string_view value) {
  const bool is = value.size() > 1 && value.front() == '"' && value.back() == '"';
  return is ? value.substr(1, value.size() - 2) : value;
}

}  // namespace

bool isTrue(std::string_view value) {
  if (value.starts_with('[')) return value != "[]";
  return value == "true" || (value != "false" && numberIn(value) != 0);
}

// Comparisons are worked out first, then products, then sums, each from left to right. So it splits at a sum
// first.
std::optional<Calculation> calculationIn(std::string_view name) {
  static const std::vector<std::string_view> order[] = {{" + ", " - "}, {" * ", " / "}, {" > ", " is "}};
  for (const auto& signs : order)
    if (const size_t at = recordNotation::findLast(name, signs); at != name.npos) {
      const size_t other = name.find(' ', at + 1) + 1;
      return Calculation{name.substr(0, at), name.substr(at, other - at), name.substr(other)};
    }
  return {};
}

std::vector<std::string_view> namesIn(std::string_view text) {
  std::vector<std::string_view> names;
  for (size_t open; (open = text.find('{')) != text.npos; text.remove_prefix(open + 1))
    names.push_back(text.substr(open + 1, closingBrace(text, open) - open - 1));
  return names;
}

Character& AnswerContext::who() const {
  if (!player) throw std::runtime_error("nobody has entered the game");
  return *player;
}

std::string filled(std::string_view text, const AnswerContext& context) {
  static int depth = 0;
  struct Within {
    Within() { ++depth; }
    ~Within() { --depth; }
  } within;
  constexpr int deepest = 50;
  if (depth > deepest) throw std::invalid_argument(str("it is called by itself: ", text));
  std::string whole;
  for (size_t open; (open = text.find('{')) != text.npos;) {
    const size_t close = closingBrace(text, open);
    whole += text.substr(0, open);
    const std::string value = resolved(filled(text.substr(open + 1, close - open - 1), context), context);
    whole += isQuoted(whole) ? unquoted(value) : value;
    text.remove_prefix(close + 1);
  }
  return whole.append(text);
}

std::vector<std::string_view> valueNames() {
  std::vector<std::string_view> names{"done", "one"};
  for (auto [name, value] : numbersByName) names.push_back(name);
  for (auto [name, value] : textsByName) names.push_back(name);
  for (auto [name, value] : numberFunctions) names.push_back(name);
  for (auto [name, value] : textFunctions) names.push_back(name);
  return names;
}

}  // namespace layer
