/*
 * Plays the login and the game server for a client, with answers written as text. update() serves
 * both connections: a request is decoded, its fields are remembered by name, and the text of the
 * answer that fits goes to parts(), which fills the placeholders through filled() and valueOf()
 * and splits it into records and rules. send() carries these out in order and lets the character
 * hear each record of the game server before the client gets it. Events such as a full hour or a
 * fight's end are packed as records too and matched with answers in the same way.
 */
#include "app/StandIn.h"

#include <numeric>

#include "app/Written.h"
#include "config/MapAi.h"
#include "core/codec.h"
#include "core/helper.h"
#include "core/lookUp.h"
#include "core/str.h"
#include "core/timer.h"
#include "features/dragonfire/DragonFireEquipManager.h"
#include "features/exchange/Goods.h"
#include "host/Clock.h"
#include "schema/ArenaManager.h"
#include "schema/FBManager.h"
#include "schema/FunctionFore.h"
#include "schema/GuideManager.h"
#include "schema/Host.h"
#include "schema/LoginState.h"
#include "schema/WelfareManager.h"
#include "shared/activities/Schedule.h"
#include "shared/equipment/EquipManager/EquipManager.h"

using headless::Record;

namespace {

// What the engine tells the game server of a fight's end. The layer never sees it; it is answered like a request.
struct FightEnds {
  int64_t m_mapAi = 0, m_mapDataID = 0, m_isWin = 0;
  // Answer::isTo() compares this id with that of a request, so the ids 1 to 4 of these events must
  // differ from each other and from those of the game's own records.
  static constexpr uint16_t id = 1;
  static const RecordType type;
};
constexpr Field fieldsOfFightEnds[] = {
    {"m_mapAi", Kind::i64, offsetof(FightEnds, m_mapAi)},
    {"m_mapDataID", Kind::i64, offsetof(FightEnds, m_mapDataID)},
    {"m_isWin", Kind::i64, offsetof(FightEnds, m_isWin)}};
// The last number is the size of the struct: three fields of 8 bytes make 24. A further field
// changes it as well as the list above.
constexpr Shape shapeOfFightEnds{"FightEnds", fieldsOfFightEnds, 24};
const RecordType FightEnds::type{id, shapeOfFightEnds, &makeRecord<FightEnds>};

// Each full hour, which the game server knows by itself. At 0 a day begins, on weekday 1, a Monday, a week.
struct HourBegins {
  int64_t m_hour = 0, m_weekday = 0;
  static constexpr uint16_t id = 2;
  static const RecordType type;
};
constexpr Field fieldsOfHourBegins[] = {
    {"m_hour", Kind::i64, offsetof(HourBegins, m_hour)},
    {"m_weekday", Kind::i64, offsetof(HourBegins, m_weekday)}};
constexpr Shape shapeOfHourBegins{"HourBegins", fieldsOfHourBegins, 16};
const RecordType HourBegins::type{id, shapeOfHourBegins, &makeRecord<HourBegins>};

// A function of the game opens to the player, as it does by their level.
struct FunctionOpens {
  int64_t m_funcID = 0;
  static constexpr uint16_t id = 3;
  static const RecordType type;
};
constexpr Field fieldsOfFunctionOpens[] = {{"m_funcID", Kind::i64, offsetof(FunctionOpens, m_funcID)}};
constexpr Shape shapeOfFunctionOpens{"FunctionOpens", fieldsOfFunctionOpens, 8};
const RecordType FunctionOpens::type{id, shapeOfFunctionOpens, &makeRecord<FunctionOpens>};

// Somebody new enters the game, while somebody plays by hand.
struct NewcomerArrives {
  int64_t m_id = 0;
  static constexpr uint16_t id = 4;
  static const RecordType type;
};
constexpr Field fieldsOfNewcomerArrives[] = {{"m_id", Kind::i64, offsetof(NewcomerArrives, m_id)}};
constexpr Shape shapeOfNewcomerArrives{"NewcomerArrives", fieldsOfNewcomerArrives, 8};
const RecordType NewcomerArrives::type{id, shapeOfNewcomerArrives, &makeRecord<NewcomerArrives>};

// What several features do something about: all their answers count.
bool isForAll(const RecordType& type) {
  // For these answer() keeps the earlier answers, and tellOf() runs each one that fits. FightEnds
  // isn't among them: like a request it gets one answer.
  return contains(std::array{HourBegins::id, FunctionOpens::id, NewcomerArrives::id}, type.id);
}

// Whether the record has the fields that the text names.
bool fits(const RecordType& type, std::string_view text, std::string_view bytes) {
  // A text without brackets fits whatever the fields hold. Otherwise the named fields are packed
  // over the record's bytes, and it fits if that changes nothing: "m_isWin 1" would alter the
  // bytes of a lost fight.
  return text.find('(') == text.npos || written::pack(type, text, bytes) == bytes;
}

// The record's id has to be a known one. A record without bytes is shown with the starting values
// of its fields; one that can't be decoded gives an empty text, by which serve() knows what to
// drop.
std::string asText(const Record& record) {
  const RecordType& type = *findRecord(record.id);
  auto made = type.make();
  return record.bytes.empty() || decode(record.bytes, type.shape, made.get()) ? show(type.shape, made.get())
                                                                              : "";
}

// The functions that open above one level and up to another.
std::vector<int64_t> opensBetween(int64_t above, int64_t upTo) {
  // The lower level is left out and the upper one counts: from 10 to 12 gives the rows of 11 and
  // 12. So two steps in a row share no function, and 0 as the lower level gives what is open by
  // now.
  std::vector<int64_t> functions;
  for (const auto& row : OpenactionData.rows())
    if (row.level > above && row.level <= upTo) functions.push_back(row.ID);
  return functions;
}

// What reaching a level gives waits with the other gifts.
std::string giftsBetween(int64_t above, int64_t upTo) {
  // The items come without the brackets of a list, so that grow() can tell by an empty text that
  // there is nothing to send.
  std::string gifts;
  for (const auto& row : LevelRewardNewData.rows())
    if (row.Level > above && row.Level <= upTo)
      gifts += str(gifts.empty() ? "" : ", ", "(m_lvl ", row.Level, ", m_extraGift 1, m_isGetGift 1)");
  return gifts;
}

// Places of the dragon fire that open then, as their record lists them.
std::string dragonFireBetween(int64_t above, int64_t upTo) {
  using namespace DragonFireEquipManager;
  std::string places;
  auto add = [&](Use use, int64_t soul, int64_t kind, int64_t number) {
    places +=
        str(places.empty() ? "" : ", ", "(m_used_type ", use, ", m_soul_type ", soul, ", m_equip_type ", kind,
            ", m_pos ", number, ')');
  };
  for (const auto& row : LongyanEquipTypeData.rows()) {
    if (const int64_t level = opensAt(row); level <= above || level > upTo) continue;
    // Each row that opens gives one place to wear per kind, and a second one to collect only up to
    // the position collectPlaces.
    for (int64_t kind = 1; kind <= kinds; ++kind)
      for (Use use : {EquipOn, Collect})
        if (use == EquipOn || row.Pos <= collectPlaces) add(use, row.Type, kind, row.Pos);
  }
  return places;
}

// A name or a table's cell stands between the braces; other braces belong to a text.
size_t findPlaceholder(std::string_view text) {
  // The letter tells a placeholder from other braces: "{m_id}" is one, "{1}" and "{ }" are not. A
  // brace at the very end is passed over, as nothing follows it.
  for (size_t i = 0; i + 1 < text.size(); ++i)
    if (text[i] == '{' && std::isalpha(static_cast<unsigned char>(text[i + 1]))) return i;
  return text.npos;
}

size_t closes(std::string_view text, size_t open) {  // others may stand within it
  // Counts the braces that are open: in "{in {m_wait}}" the first closing brace brings the depth
  // from 2 to 1, the second to 0, and that one is returned. The text must have a brace at the
  // given place.
  int depth = 0;
  for (size_t i = open; i < text.size(); ++i) {
    if (text[i] == '{') ++depth;
    if (text[i] == '}' && !--depth) return i;
  }
  return text.size() - 1;
}

// Whether a text has begun that hasn't ended yet; a value within it stands without quotes of its own.
bool isQuoted(std::string_view text) {
  // Reads from the start, as a quote means beginning or end only by those before it. Within a text
  // a backslash takes the next character with it, so an escaped quote doesn't end the text.
  bool quoted = false;
  for (size_t i = 0; i < text.size(); ++i)
    if (quoted && text[i] == '\\') ++i;
    else if (text[i] == '"') quoted = !quoted;
  return quoted;
}
std::string_view unquoted(std::string_view value) {
  // Needs two characters at least, or a single quote would count as both ends.
  const bool is = value.size() > 1 && value.front() == '"' && value.back() == '"';
  return is ? value.substr(1, value.size() - 2) : value;
}

// Decides whether a part is looked up by valueOf() or read as a number: "m_star" is a name, "12"
// and "-3" are not.
bool isName(std::string_view part) {
  return !part.empty() && std::isalpha(static_cast<unsigned char>(part[0]));
}
int64_t numberIn(std::string_view text) {  // 0 where a row is missing
  int64_t number = 0;
  if (!text.empty()) readValue(text, itemOf<Kind::i64>, &number);
  return number;
}

// A type of its own, so that answer() can pass over a value that is still to come and let other
// errors through.
struct NotTold : std::runtime_error {
  using runtime_error::runtime_error;
};

int64_t mapAiOf(int64_t map) { return MapsettingData.Get(map).orEmpty().MapAi; }

// Nobody is beaten in the city, at a wedding, around a camp fire or beside a cart.
bool isFight(int64_t mapAi) {
  constexpr int64_t carts = 105;
  constexpr int64_t peaceful[] = {MapAi::mainCity,          carts,          MapAi::guildCamp,
                                  MapAi::guildCampOld,      MapAi::wedding, MapAi::coupleDate,
                                  MapAi::king1v1Preparation};
  // A kind of map that isn't listed counts as a fight, so send() starts the clock for it and
  // goOn() may end it.
  return !contains(peaceful, mapAi);
}

}  // namespace

// The characters

Character& StandIn::player() {
  // Throws while nobody is chosen. What has to work before that, such as valueOf(), looks the
  // character up by itself and does without.
  auto found = lookUp(characters_, player_);
  if (!found) throw std::runtime_error("nobody has entered the game");
  return *found;
}

std::string StandIn::characters(const Record& request) const {
  msg::GS2U_LoginResult all;
  // Lists the characters of the account in the order in which they became known. An account
  // without any gives an empty list.
  if (auto account = lookUp(accounts_, account_))
    for (int64_t id : *account) {
      const auto& info = characters_.at(id).info();
      all.m_info.push_back({id, info.m_name, info.m_level, info.m_career});
    }
  // The count goes over the characters of all accounts: with two known the next one gets 1001 +
  // 1000 * 2 = 3001. Nothing is stored here; the newcomer becomes known when send() passes on the
  // GS2U_LoginResult that has this list.
  constexpr int64_t first = 1001, apart = 1000;
  if (msg::U2GS_requestCreateName born; request.id == born.id && decode(request.bytes, born))
    all.m_info.push_back({first + apart * std::ssize(characters_), born.m_name, 1, born.m_career});
  return written::valueOf(*all.type.shape.find("m_info"), &all);
}

// What is written

namespace {

// "[1, 2]", each as it is written
std::string listed(const auto& items, auto write) {
  std::string list;
  for (const auto& item : items) list += str(list.empty() ? "" : ", ", write(item));
  return str('[', list, ']');
}

std::string activities() {  // all that servers may open
  constexpr int64_t last = 599;
  std::vector<int64_t> all(last);
  std::iota(all.begin(), all.end(), 1);
  return listed(all, [](int64_t id) { return str("(m_activityID ", id, ')'); });
}

// The hours of a timed activity that run or come next, by the server's clock.
std::pair<int64_t, int64_t> hoursOf(int64_t activity) {
  const int64_t now = math::floor(timer::time()), daytime = math::floor(timer::getDayTime());
  const int64_t opens = now + CommonUI::GetDownTime(activity);
  // The second of the day at which it opens. At 82800, an hour before midnight, with two hours to
  // wait, that is (82800 + 7200) % 86400 = 3600 of the next day.
  const int64_t opensAt = opens == now ? daytime : (daytime + opens - now) % 86400;
  for (int64_t order = 1; const auto row = FunctionForeData.Get(key(activity, order)); ++order)
    if (row->TimeStart <= opensAt && opensAt < row->TimeEnd) {
      // Goes back from that moment to the beginning of the row's hours. At 37800 within hours from
      // 36000 to 39600 the start is now - 1800 and the end now + 1800.
      const int64_t start = opens - opensAt + row->TimeStart;
      return {start, start + row->TimeEnd - row->TimeStart};
    }
  // No row has that time within its hours, so beginning and end fall together.
  return {opens, opens};
}

// What stands after that word: seconds from now on, a time since which days have gone by, or a timed activity.
std::optional<int64_t> timeOf(std::string_view name) {
  constexpr double day = 86400;
  double seconds = 0;
  // A match also reads the number behind the word into seconds, which the branch then uses. For
  // "now" seconds stays 0, so both can share the same sum.
  auto begins = [&](std::string_view word) {
    if (!name.starts_with(word)) return false;
    readValue(name.substr(word.size()), itemOf<Kind::real>, &seconds);
    return true;
  };
  if (name == "now" || begins("in ")) return math::floor(Clock::Now() + seconds);
  // Gives 1 up to the number, by the clock's milliseconds: at 10 ms "dice 6" is 10 * 7919 % 6 = 2,
  // plus 1 makes 3. The same moment gives the same throw, and the lower limit of 1 keeps the
  // remainder from dividing by 0.
  if (begins("dice "))
    return 1 + std::llround(Clock::Now() * 1000) * 7919 % std::max(std::llround(seconds), 1LL);
  if (begins("opens ")) return hoursOf(std::llround(seconds)).first;
  if (begins("closes ")) return hoursOf(std::llround(seconds)).second;
  // Counts from the beginning of the clock's day: at 90000 "today 7200" is 1 * 86400 + 7200 =
  // 93600.
  if (begins("today ")) return math::floor(Clock::Now() / day) * std::llround(day) + std::llround(seconds);
  if (begins("shut ")) {
    constexpr int64_t isNotOpen = 103030;
    return CommonUI::isOpenNow(std::llround(seconds)) ? 0 : isNotOpen;
  }
  if (begins("runs ")) return CommonUI::isOpenNow(std::llround(seconds));
  // The first day counts as 1: a time 36 hours ago gives floor(1.5) + 1 = 2.
  if (begins("days since ")) return math::floor((Clock::Now() - seconds) / day) + 1;
  return {};
}

constexpr std::pair<std::string_view, int64_t msg::PlayerBaseInfo::*> ofPlayer[] = {
    {"id", &msg::PlayerBaseInfo::m_id},
    {"career", &msg::PlayerBaseInfo::m_career},
    {"level", &msg::PlayerBaseInfo::m_level},
    {"flight", &msg::PlayerBaseInfo::m_fwinglevel},
    {"power", &msg::PlayerBaseInfo::m_battleValue}};

}  // namespace

// Where the player stands with others: in the quiz, in a team, in the arena.
std::optional<int64_t> StandIn::placeOf(std::string_view name) const {
  // An empty result means that the name is none of these, and valueOf() goes on with its other
  // forms. Without a player the names still have a value, such as 0 for the room.
  const auto player = lookUp(characters_, player_);
  // What requests told last in that field, or 0 when none has.
  auto latest = [&](std::string_view field) {
    int64_t number = 0;
    if (const auto told = lookUp(told_, field)) readValue(*told, itemOf<Kind::i64>, &number);
    return number;
  };
  if (constexpr std::string_view right = "right "; name.starts_with(right)) {
    int64_t question = 0;
    readValue(name.substr(right.size()), itemOf<Kind::i64>, &question);
    // Compares texts: the number of the latest answer, written out, with the table's cell for the
    // key {question, 1}. The result is 1 or 0.
    return str(latest("m_answer")) == written::cell("XoRoomA.Answer", {question, 1});
  }
  if (constexpr std::string_view done = "done "; name.starts_with(done))
    return player && player->hasDone(name.substr(done.size()));
  if (name == "room") return player ? player->room() : 0;
  if (name == "team") {
    constexpr int64_t demonSquare = 2370001;  // for those who have chosen nothing else
    return player && player->team() ? player->team() : demonSquare;
  }
  if (name != "rank" && name != "risen") return {};
  // An empty record of this type serves as the key to the last one that the character has heard.
  // Without one the rank is that of a new record.
  msg::GS2U_ArenaPlayerInfo arena;
  if (const auto told = player ? player->news().find({arena.id, encode(arena)}) : nullptr)
    decode(*told, arena);
  // A smaller number is a better place: from 50, beating 30 gives 30, while beating 70 leaves 50.
  // 0 stands for no opponent told, and "rank" leaves the opponent out.
  const int64_t beaten = name == "risen" ? latest("m_rankNumber") : 0;
  return beaten && beaten < arena.m_rankNumber ? beaten : arena.m_rankNumber;
}

// The first form that matches wins, so the order of the branches matters: texts kept under a name,
// then the servers and the player, then what is computed, then the request's own fields and last
// what earlier requests told. Many forms call this again for the name within them.
std::string StandIn::valueOf(std::string_view name, const Record& request) const {
  if (const auto text = lookUp(called_, name)) return filled(*text, request);
  // A port above 32767 turns negative: 54321 is written as -11215, which has the same 16 bits.
  if (name == "port") return str(static_cast<int16_t>(game_.listener.port()));  // its field is signed
  if (name == "characters") return characters(request);
  if (name == "activities") return activities();

  const auto player = lookUp(characters_, player_);
  // Before somebody has entered, values are those of a character of level 1, so that an answer to
  // the login can use them.
  const msg::PlayerBaseInfo info = player ? player->info() : msg::PlayerBaseInfo{.m_level = 1};
  for (auto [value, field] : ofPlayer)
    if (name == value) return str(info.*field);
  if (auto place = placeOf(name)) return str(*place);
  if (name == "name") return written::valueOf(*info.type.shape.find("m_name"), &info);
  if (name == "functions") return listed(opensBetween(0, info.m_level), [](int64_t id) { return str(id); });

  // Behind the word stands a name, not a number; it is looked up first, as with "loot", "bit",
  // "item" and "smelts" below. An item without a price gets that of an empty Price.
  if (constexpr std::string_view price = "price "; name.starts_with(price)) {
    int64_t item = 0;
    readValue(valueOf(name.substr(price.size()), request), itemOf<Kind::i64>, &item);
    return str(BourseManager::priceOf(item).value_or(BourseManager::Price()).usual);
  }
  if (constexpr std::string_view loot = "loot "; name.starts_with(loot)) {
    int64_t dungeon = 0;
    readValue(valueOf(name.substr(loot.size()), request), itemOf<Kind::i64>, &dungeon);
    List<int64_t> items;
    // The last cell of each row is the item. Those without a row in ItemData are left out, and
    // each of the others counts 3.
    for (const auto& row : DungeonBaseNewData.Get(dungeon).orEmpty().ShowItem)
      if (ItemData.Get(row.back())) items.push_back(row.back());
    return listed(items, [](int64_t item) { return str("(m_itemID ", item, ", m_count 3)"); });
  }
  if (name.ends_with(']')) {  // of a list, from 1 on: ActionHint(m_dataID).BuyItem[m_buyNumber]
    const size_t open = name.rfind('[');
    std::string list = valueOf(name.substr(0, open), request);
    // partsOf() parts what stands between round brackets, so those of the list are exchanged.
    if (list.size() > 1) list.front() = '(', list.back() = ')';
    const std::string_view place = name.substr(open + 1, name.size() - open - 2);
    const auto items = written::partsOf(list);
    // From [5, 8] place 2 gives index 1 and so 8. Place 0, also that of a missing row, becomes -1,
    // which is huge as a size_t; the check below then gives an empty text.
    const auto index = static_cast<size_t>(numberIn(isName(place) ? valueOf(place, request) : place) - 1);
    return index < items.size() ? std::string(items[index]) : "";
  }
  // PetStar(m_pet_id, m_star).NeedItem
  if (const size_t open = name.find('('), close = name.rfind(')');
      open < name.find(' ') && name.find(' ', close) == name.npos) {
    // The parts in brackets are the row's key. With m_star told as 4, PetStar(12, m_star).NeedItem
    // asks for the cell PetStar.NeedItem with the key {12, 4}. A space before or behind the
    // brackets means another form, such as "m_star of GS2U_CardSync(...)" below.
    std::vector<int64_t> key;
    for (auto part : written::partsOf(name.substr(0, close + 1)))
      key.push_back(numberIn(isName(part) ? valueOf(part, request) : part));
    return written::cell(str(name.substr(0, open), name.substr(close + 1)), key);
  }
  if (const size_t plus = name.find(" + "); plus != name.npos) {
    // Left of the sign stands a name, right of it a number. A name whose value is empty, as from a
    // missing row, counts as 0.
    int64_t number = 0, more = 0;
    if (const std::string before = valueOf(name.substr(0, plus), request); !before.empty())
      readValue(before, itemOf<Kind::i64>, &number);
    readValue(name.substr(plus + 3), itemOf<Kind::i64>, &more);
    return str(math::sum(number, more));
  }
  for (const std::string_view compares : {" > ", " is "})  // m_level > 5
    if (const size_t at = name.find(compares); at != name.npos) {
      const int64_t number = numberIn(valueOf(name.substr(0, at), request)),
                    other = numberIn(name.substr(at + compares.size()));
      // Written as a number, 1 or 0: with m_level at 7, "m_level > 5" gives 1 and "m_level is 5"
      // gives 0.
      return str(int64_t{compares == " > " ? number > other : number == other});
    }
  if (auto time = timeOf(name)) return str(*time);
  if (constexpr std::string_view bit = "bit "; name.starts_with(bit)) {
    int64_t number = 0;
    readValue(valueOf(name.substr(bit.size()), request), itemOf<Kind::i64>, &number);
    // Counts from 1: the third bit is 1 << 2 = 4. The limits keep the shift valid and the result
    // positive, so 0 gives the first bit as well.
    return str(int64_t(1) << std::clamp<int64_t>(number - 1, 0, 62));
  }
  if (constexpr std::string_view item = "item "; name.starts_with(item)) {  // of a stack in the bags
    int64_t id = 0;
    std::string told = valueOf(name.substr(item.size()), request);
    // From "[61, 62]" this leaves 61, from "[]" nothing. Without an id, or with one that no stack
    // has, the result is 0.
    if (told.starts_with('[')) told = told.substr(1, told.find_first_of(",]") - 1);  // of several the first
    if (!told.empty()) readValue(told, itemOf<Kind::u64>, &id);
    const auto stack = player ? player->find(id) : nullptr;
    return str(stack ? stack->m_cfg_id : 0);
  }

  if (constexpr std::string_view smelts = "smelts ";
      name.starts_with(smelts)) {                                       // what pieces give the forge
    std::string pieces = valueOf(name.substr(smelts.size()), request);  // [61, 62]
    if (pieces.size() > 1) pieces.front() = '(', pieces.back() = ')';
    // Adds up the scores of those pieces that the player has; an id that isn't found adds nothing.
    int64_t sum = 0;
    for (const auto piece : written::partsOf(pieces))
      if (const auto stack = player ? player->find(numberIn(piece)) : nullptr)
        sum += EquipManager::GetAlchemyItemScore(stack->m_cfg_id);
    return str(sum);
  }
  if (const size_t of = name.find(" of ");
      of != name.npos) {  // m_star of GS2U_CardSync(m_cards [(m_id 1280001)])
    // The record may be written out or be the name of a kept text, which is filled first.
    const std::string_view record = name.substr(of + 4);
    const auto called = lookUp(called_, record);
    // tellsOf() needs a character to ask even when nobody has entered; this one has heard nothing.
    static const Character nobody;
    return tellsOf(
        player ? *player : nobody, called ? filled(*called, request) : std::string(record),
        name.substr(0, of));
  }

  // An id of 0 means that no request is being answered. The result of decode() isn't asked, as
  // answer() tries texts with a request without bytes, whose fields then have their starting
  // values.
  if (request.id) {
    const RecordType& type = *findRecord(request.id);
    auto made = type.make();
    decode(request.bytes, type.shape, made.get());
    if (const Field* field = type.shape.find(name)) return written::valueOf(*field, made.get());
  }
  if (auto told = lookUp(told_, name)) return *told;
  throw NotTold(str("no request has told {", name, "} yet"));
}

std::string StandIn::filled(std::string_view records, const Record& request) const {
  std::string text;
  for (size_t open; (open = findPlaceholder(records)) != records.npos;) {
    const size_t close = closes(records, open);
    text += records.substr(0, open);
    // Works from the inside out: in "{in {m_wait}}" the inner name becomes 30 first, and then "in
    // 30" is looked up. The value goes to the finished text and isn't searched for placeholders
    // again.
    const std::string value = valueOf(filled(records.substr(open + 1, close - open - 1), request), request);
    // Within quotes the value loses its own: "Hello {name}" with the name "Fox" becomes "Hello
    // Fox".
    text += isQuoted(text) ? unquoted(value) : value;
    records.remove_prefix(close + 1);
  }
  return text.append(records);
}

std::vector<StandIn::Part> StandIn::parts(std::string_view records, const Record& request) const {
  // What stands in then(...) is kept as written, placeholders included, and send() fills it once
  // the parts before it are out. The text behind it is still filled here, with the values of now.
  if (const size_t then = records.find("then("); then != records.npos) {  // its values are those of that time
    auto all = parts(records.substr(0, then), request);
    const auto last = written::firstOf(records.substr(then));
    all.push_back({{}, findRule("then"), std::string(last)});
    std::ranges::move(parts(records.substr(then + last.size()), request), std::back_inserter(all));
    return all;
  }
  const std::string text = filled(records, request);
  std::vector<Part> parts;
  for (std::string_view rest = text; !trimmed(rest).empty();) {
    const auto one = written::firstOf(rest);
    // A known rule keeps its text, and its words are parted when it is carried out. Anything else
    // has to be a record and is packed right here.
    if (auto rule = findRule(written::nameOf(one))) parts.push_back({{}, rule, std::string(one)});
    else parts.push_back({written::record(one)});
    rest.remove_prefix(one.size());
  }
  return parts;
}

// What is sent

void StandIn::send(Server& server, const Record& record) {
  // Only the game server's records change what is known of the characters, and they do so before
  // the client gets them. Those of the login server just pass through.
  if (&server == &game_) {
    msg::GS2U_LoginResult known;
    if (record.id == known.id && decode(record.bytes, known))
      for (const auto& [id, name, level, career] : known.m_info) {
        characters_[id].introduce(id, name, level, career);
        // The list may be sent again, at another login for instance, so an id that the account has
        // isn't added twice.
        if (auto& mine = accounts_[account_]; !contains(mine, id)) mine.push_back(id);
      }
    if (auto found = lookUp(characters_, player_)) {
      found->hear(record);
      // Goes straight to the client and ahead of the record that caused it. Through this method
      // the character would hear its own news.
      for (const Record& news : found->describePieces()) server.client.send(news.id, news.bytes);
    }
    msg::GS2U_RequestEnterMapResult map;
    // 0 stands for no fight, so entering a peaceful map also stops the clock of an earlier one. A
    // result other than 0 changes nothing.
    if (record.id == map.id && decode(record.bytes, map) && !map.m_result)
      fightSince_ = isFight(mapAiOf(map.m_mapDataID)) ? Clock::Now() : 0;
  }
  server.client.send(record.id, record.bytes);
}

void StandIn::send(Server& server, const std::vector<Part>& all, const Record& request) {
  auto sendAll = [&](const Character::Records& more) {
    for (const Record& record : more) send(server, record);
  };
  // An answer that itself tells of currencies or bags has booked the gains already; with gain() on
  // top the player would get them twice.
  const bool tellsGains = std::ranges::any_of(all, [](const Part& part) {
    return contains(
        std::array{
            msg::GS2U_currency_update::id, msg::GS2U_currency_list::id, msg::GS2U_item_bag_change::id,
            msg::GS2U_item_bag_list::id},
        part.record.id);
  });
  for (const Part& part : all) {
    if (part.rule && part.rule->name == "then") {
      const std::string_view text = part.text;
      // Cuts off "then(" with 5 characters and the closing bracket: of the 9 in "then(A())" 3
      // remain, "A()". Its values are looked up now, so they show what the parts before it
      // changed.
      send(server, parts(text.substr(5, text.size() - 6), request), request);
      continue;
    }
    if (part.rule && part.rule->name == "later") {
      const auto words = written::partsOf(part.text);
      double seconds = 0;
      readValue(words.at(0), itemOf<Kind::real>, &seconds);
      // Keeps a copy of the request, since goOn() takes the text apart long after this call and
      // may need its fields.
      due_.push_back({Clock::Now() + seconds, std::string(words.at(1)), request});
      continue;
    }
    if (part.rule) {
      // A rule that the server does itself has no function to call, so its name has to be handled
      // above this line.
      sendAll(part.rule->does(player(), written::partsOf(part.text), request));
      continue;
    }
    // The goods are booked and told before the news that lists them. This needs a player, or
    // player() throws.
    if (const auto gains = gainsIn(part.record); !gains.empty() && !tellsGains) sendAll(player().gain(gains));
    send(server, part.record);
  }
}

void StandIn::send(std::string_view records) {
  // The beginning of the text decides for the whole of it, so records of the two servers don't mix
  // in one call.
  const bool fromLogin = trimmed(records).starts_with("LS2U_");
  Server& from = fromLogin ? login_ : game_;
  const auto all = parts(records, {});
  if (!from.client.open()) throw std::runtime_error("nobody is connected to that server");
  send(from, all, {});
}

void StandIn::tellOf(const auto& event) {
  // Unlike a request, which gets the newest answer alone, an event gets each one that fits, in the
  // order given.
  const Record news{event.id, encode(event)};
  for (const Answer& one : answers_)
    if (one.isTo(news)) send(game_, parts(one.records, news), news);
}

void StandIn::grow(int64_t level) {
  std::string news = str("PlayerBasePropertyChanged(m_index 6, m_value ", level, ")");
  // What the levels in between bring is reckoned from the old level, so it has to be gathered
  // before send() tells the character of the new one.
  const auto functions = opensBetween(player().info().m_level, level);
  for (int64_t function : functions) news += str(" GS2U_openFunction(m_funcID ", function, ")");
  if (const std::string places = dragonFireBetween(player().info().m_level, level); !places.empty())
    news += str(" GS2U_dragon_flame_push_pos_info(m_pos_list [", places, "])");
  if (const std::string gifts = giftsBetween(player().info().m_level, level); !gifts.empty())
    news +=
        str(" note(GS2U_sendLevelGiftData(m_gift_list [", gifts, "])) remember(GS2U_sendLevelGiftData())");
  send(news);
  // Answers to these events come last, when the client knows of the level and the function.
  for (int64_t function : functions) tellOf(FunctionOpens{function});
}

bool StandIn::raiseLevel() {
  const auto& info = player().info();
  int64_t level = info.m_level, exp = info.m_exp;
  // A level costs 50 times its number: from level 2 with 260 points, 100 lead to level 3 and 150
  // to level 4, and 10 are left, less than the 200 for the next.
  auto takes = [&] { return 50 * level; };
  while (exp >= takes()) exp -= takes(), ++level;
  if (level == info.m_level) return false;
  send(str("PlayerBasePropertyChanged(m_index 7, m_value ", exp, ")"));
  grow(level);
  return true;
}

void StandIn::greet() { tellOf(NewcomerArrives{player_}); }
void StandIn::beginHour(int64_t hour, int64_t weekday) { tellOf(HourBegins{hour, weekday}); }

bool StandIn::strengthen(int64_t battleValue) {
  if (battleValue == player().info().m_battleValue) return false;
  send(str("PlayerBasePropertyChanged(m_index 33, m_value ", battleValue, ")"));
  return true;
}

// The record passes through send() like at any entrance, so on a map with a fight the clock begins
// anew.
void StandIn::welcomeBack() { send(str("GS2U_RequestEnterMapResult(m_mapDataID ", player().map(), ")")); }

void StandIn::endFight(bool won) {
  if (!fightSince_) throw std::runtime_error("no fight runs");
  // Cleared before the answer goes out, as the answer may lead to another map and start the clock
  // again.
  fightSince_ = 0;
  const int64_t map = player().map();
  if (won) won_[player_].push_back(map);
  const FightEnds fight{mapAiOf(map), map, won};
  const Record end{fight.id, encode(fight)};
  // Kept with the requests, so that find() can take it like one of them. An end without an answer
  // is merely kept.
  requests_.push_back(end);
  if (const Answer* answered = answerTo(end)) send(game_, parts(answered->records, end), end);
}

bool StandIn::goOn() {
  bool any = false;
  for (size_t i = 0; i < due_.size();) {
    if (Clock::Now() < due_[i].at) {
      ++i;
      continue;
    }
    // A copy, taken out of the list before it is sent, since a "later" within it adds to due_ and
    // may move the entries. The index stays, as the next entry has moved to this place.
    const Due due = due_[i];
    due_.erase(due_.begin() + static_cast<ptrdiff_t>(i));
    send(game_, parts(due.records, due.request), due.request);
    any = true;
  }
  // A fight that nobody has ended within this many seconds counts as won.
  constexpr double patience = 60;
  if (!fightSince_ || Clock::Now() - fightSince_ < patience) return any;
  endFight(true);
  return true;
}

// What is asked

void StandIn::answer(std::string_view request, std::string_view records) {
  const RecordType& type = written::typeOf(request);
  try {
    parts(records, {type.id, {}});  // complains now, not when the request comes
  } catch (const NotTold&) {
  }
  // The result isn't used; the call packs the fields of the written request once now, and not
  // first when one arrives.
  fits(type, request, {});
  // Only the same wording is replaced. "X" and "X(m_a 1)" stand side by side, and the later one is
  // tried first, so the particular one has to come after the general one.
  if (!isForAll(type)) std::erase_if(answers_, [&](const Answer& other) { return other.request == request; });
  answers_.push_back({&type, std::string(request), std::string(records)});
}

void StandIn::preferOwnAnswers(const std::function<void()>& giveOwn) {
  // giveOwn() finds an empty list, so what stands in it afterwards is its own.
  auto given = std::exchange(answers_, {});
  giveOwn();
  // As each answer to these events counts, the given ones would run in addition to the own ones.
  std::erase_if(given, [](const Answer& one) { return isForAll(*one.type); });
  // The order becomes: own without records, given, own with records. answerTo() searches from the
  // end, so an own answer that says something wins, and an empty one serves only where nothing was
  // given.
  const auto rules = std::stable_partition(
      answers_.begin(), answers_.end(), [](const Answer& own) { return trimmed(own.records).empty(); });
  answers_.insert(rules, given.begin(), given.end());
}

bool StandIn::Answer::isTo(const Record& asked) const {
  return type->id == asked.id && fits(*type, request, asked.bytes);
}
const StandIn::Answer* StandIn::answerTo(const Record& request) const {
  // Searches from the newest to the oldest. The pointer leads into answers_ and holds until that
  // list changes.
  auto answer =
      std::find_if(answers_.rbegin(), answers_.rend(), [&](const Answer& one) { return one.isTo(request); });
  return answer == answers_.rend() ? nullptr : &*answer;
}

std::optional<Record> StandIn::find(std::string_view expected) {
  const RecordType& type = written::typeOf(expected);
  // Takes the oldest request that fits and removes it, so a second call finds the next one.
  const auto request = std::ranges::find_if(
      requests_, [&](const Record& one) { return one.id == type.id && fits(type, expected, one.bytes); });
  if (request == requests_.end()) return {};
  const Record found = *request;
  requests_.erase(request);
  return found;
}

void StandIn::expect(std::string_view expected) {
  if (got(expected)) return;
  const RecordType& type = written::typeOf(expected);
  std::string alike, others;
  // Requests of the same type are shown with their fields, to compare with what was expected; the
  // names of the others appear only when there are none.
  for (const Record& request : requests_)
    if (request.id == type.id) alike += str("\n  ", asText(request));
    else others += str(others.empty() ? " " : ", ", findRecord(request.id)->name());
  if (alike.empty()) alike = others.empty() ? " nothing new" : others;
  throw std::runtime_error(str("expected that the server gets ", expected, "\nactual: it got", alike));
}

bool StandIn::update() {
  // Both servers are served in each call: with "any" in front, the || would skip the game server
  // after news from the login server.
  bool any = serve(login_);
  return serve(game_) || any;
}

bool StandIn::serve(Server& server) {
  // A new connection takes the place of the one before.
  if (auto client = server.listener.accept()) server.client = std::move(*client);
  bool any = false;
  while (auto request = server.client.receive()) {
    any = true;
    const RecordType* type = findRecord(request->id);
    // Dropped without an answer, yet it counts as activity in the result.
    if (!type || asText(*request).empty()) continue;  // not from the game
    requests_.push_back(*request);
    // Asking again for the same thing cancels what still waits from the earlier time, and a login
    // cancels the whole list.
    std::erase_if(due_, [&](const Due& due) {
      return type->id == due.request.id || type->id == msg::U2GS_RequestLogin::id;
    });
    // Fields are kept by name across requests, the latest value winning. This and the two choices
    // below come before the answer, whose placeholders may ask for the account or the player.
    for (const Field& field : type->shape.fields)
      told_[std::string(field.name)] = valueOf(field.name, *request);
    if (msg::U2GS_RequestLogin login; type->id == login.id && decode(request->bytes, login))
      account_ = login.m_account;
    if (msg::U2GS_SelPlayerEnterGame chosen; type->id == chosen.id && decode(request->bytes, chosen))
      player_ = chosen.m_playerID;
    const Answer* found = answerTo(*request);
    // An answer without records counts as silence too. The mark stays until refuse() takes it
    // back.
    wasSilent_ |= !found || found->records.empty();
    if (found) send(server, parts(found->records, *request), *request);
    else if (!contains(unanswered_, type->name())) unanswered_.push_back(type->name());
  }
  return any;
}

bool StandIn::refuse() {
  // Takes the mark back, so several silent requests get one notice together.
  if (!std::exchange(wasSilent_, false)) return false;
  constexpr int64_t nobodyKnows = 900001;
  send(str("GS2U_GenErrorNotify(m_errorCode ", nobodyKnows, ")"));
  return true;
}

std::vector<std::string_view> StandIn::unanswered() { return std::exchange(unanswered_, {}); }

headless::net::Traffic StandIn::traffic() const {
  // Adds up what the two present clients count; a client that serve() replaces takes its counts
  // with it.
  return {login_.client.sent + game_.client.sent, login_.client.received + game_.client.received};
}
