/*
 * Plays the login server and the game server over two sockets. update() reads what the game asks,
 * stores its fields for later answers, finds the latest answer given for it and runs that through
 * layer::answer, whose context leads back here to send records or to queue them in due_.
 * Happenings nobody asks for, such as the end of a fight or a new hour, are built as records too
 * and go through the same table of answers. goOn() follows the clock: it brings queued answers,
 * closes maps and ends fights. What is sent also counts here, since send() learns the characters
 * from a login result and starts the fight clock when a map is entered. A character must be listed
 * and chosen before anything that calls player().
 */
#include "app/StandInServers.h"

#include "app/RecordNotation.h"
#include "app/rules/Rule.h"
#include "config/MapAi.h"
#include "core/codec.h"
#include "core/lookUp.h"
#include "core/str.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/dragonfire/DragonFireEquipManager.h"
#include "headless/Captions.h"
#include "headless/Networker.h"
#include "headless/SceneObjects.h"
#include "host/BattleManager.h"
#include "host/Buffs.h"
#include "schema/DungeonManager.h"
#include "schema/GuideManager.h"
#include "schema/Host.h"
#include "schema/LoginState.h"
#include "schema/WelfareManager.h"

namespace layer {

using headless::Record;

namespace {

// Events that are answered like requests, though the game sends none: a fight ends, which the engine says; a
// full hour begins, with hour 0 a day, and on weekday 1, a Monday, a week; the player's level opens a
// function; a new character enters after others have played; the activity on whose map the player is ends; a
// task of the player's begins or ends.
struct UnaskedEvent {
  // One block serves all events: an event with fewer facts leaves the rest at 0. FightEnds fills
  // all five, so a sixth fact needs a larger array.
  int64_t facts[5] = {};
};
// The place counts whole facts, not bytes: fact("m_isWin", 2) lies at byte 16, which is facts[2].
constexpr Field fact(std::string_view name, uint32_t place = 0) {
  return {name, FieldKind::i64, place * uint32_t{sizeof(int64_t)}};
}
constexpr Field factsOfFight[] =
    {fact("m_mapAi"), fact("m_mapDataID", 1), fact("m_isWin", 2), fact("m_seconds", 3), fact("m_isLeft", 4)},
                factsOfHour[] = {fact("m_hour"), fact("m_weekday", 1), fact("m_isToday", 2)},
                factsOfFunction[] = {fact("m_funcID")}, factsOfNewcomer[] = {fact("m_id")},
                factsOfMap[] = {fact("m_mapAi")}, factsOfTask[] = {fact("m_taskID")};
// The last number is the size of the facts in bytes, eight for each: 40 for the five of a fight,
// 24 for the three of an hour, 8 for one. It has to grow along with the list of facts.
constexpr Shape shapes[] = {{"FightEnds", factsOfFight, 40},       {"HourBegins", factsOfHour, 24},
                            {"FunctionOpens", factsOfFunction, 8}, {"NewcomerArrives", factsOfNewcomer, 8},
                            {"MapCloses", factsOfMap, 8},          {"TaskBegins", factsOfTask, 8},
                            {"TaskEnds", factsOfTask, 8}};
// The index into shapes ties each type to its name and facts, so the order above matters:
// shapes[3] must stay NewcomerArrives.
const RecordType fightEnds(1, shapes[0], &makeRecord<UnaskedEvent>),
    hourBegins(2, shapes[1], &makeRecord<UnaskedEvent>),
    functionOpens(3, shapes[2], &makeRecord<UnaskedEvent>),
    newcomerArrives(4, shapes[3], &makeRecord<UnaskedEvent>),
    mapCloses(5, shapes[4], &makeRecord<UnaskedEvent>), taskBegins(6, shapes[5], &makeRecord<UnaskedEvent>),
    taskEnds(7, shapes[6], &makeRecord<UnaskedEvent>);

// Events to which several features answer: all their answers count, not only the latest.
bool allAnswersCount(const RecordType& type) {
  // Compares addresses, not ids, so it holds only for the very objects defined above.
  return &type == &hourBegins || &type == &functionOpens || &type == &newcomerArrives;
}

// Whether the record has the fields that the text names.
bool fits(const RecordType& type, std::string_view text, std::string_view bytes) {
  // A text without parentheses fits every record of its type. Otherwise the named fields are
  // written over the record's own bytes: if nothing changes, it had those values already. A record
  // with m_type 3 doesn't fit (m_type 2), because packing changes it.
  return text.find('(') == text.npos || recordNotation::pack(type, text, bytes) == bytes;
}

// The id must belong to a known type, as the result of findRecord is used unchecked. A record
// without bytes is shown with the values of a freshly made one; bytes that can't be decoded give
// an empty text, by which serve() tells what to skip.
std::string asText(const Record& record) {
  const RecordType& type = *findRecord(record.id);
  auto made = type.make();
  return record.bytes.empty() || decode(record.bytes, type.shape, made.get()) ? show(type.shape, made.get())
                                                                              : "";
}

// The functions that open above one level and up to another.
std::vector<int64_t> functionsBetween(int64_t above, int64_t upTo) {
  // The lower level is left out and the upper one is included: from 10 to 12 gives the functions
  // of levels 11 and 12. So two raises in a row neither repeat a function nor miss one.
  std::vector<int64_t> functions;
  for (const auto& row : OpenactionData.rows())
    if (row.level > above && row.level <= upTo) functions.push_back(row.ID);
  return functions;
}

// The gifts for the levels above one and up to another, as entries of GS2U_sendLevelGiftData.
std::string giftsBetween(int64_t above, int64_t upTo) {
  // The comma goes before every entry but the first, so the text fits between brackets as it is.
  // No gifts give an empty text, which newGifts() turns into no record at all.
  std::string gifts;
  for (const auto& row : LevelRewardNewData.rows())
    if (row.Level > above && row.Level <= upTo)
      gifts += str(gifts.empty() ? "" : ", ", "(m_lvl ", row.Level, ", m_extraGift 1, m_isGetGift 1)");
  return gifts;
}

// The places for pieces of the dragon fire that these levels open, as entries of their record.
std::string dragonFireBetween(int64_t above, int64_t upTo) {
  using namespace DragonFireEquipManager;
  std::string places;
  auto add = [&](Use use, int64_t soul, int64_t kind, int64_t number) {
    places +=
        str(places.empty() ? "" : ", ", "(m_used_type ", use, ", m_soul_type ", soul, ", m_equip_type ", kind,
            ", m_pos ", number, ')');
  };
  for (const auto& row : LongyanEquipTypeData.rows()) {
    // Here too the level reached before is left out, so places that were already open aren't
    // announced again.
    if (const int64_t level = openingLevelOf(row); level <= above || level > upTo) continue;
    // Each row opens one place per kind to wear a piece, and a second one to collect it if its
    // position is within collectPlaces.
    for (int64_t kind = 1; kind <= kinds; ++kind)
      for (Use use : {EquipOn, Collect})
        if (use == EquipOn || row.Pos <= collectPlaces) add(use, row.Type, kind, row.Pos);
  }
  return places;
}

// The leading space lets the record be appended to others. Without places there is no record,
// rather than one with an empty list.
std::string newPlaces(std::string_view places) {
  return places.empty() ? "" : str(" GS2U_dragon_flame_push_pos_info(m_pos_list [", places, "])");
}
std::string newGifts(std::string_view gifts) {
  if (gifts.empty()) return "";
  return str(" note(GS2U_sendLevelGiftData(m_gift_list [", gifts, "])) remember(GS2U_sendLevelGiftData())");
}

constexpr int64_t unattendedFightSeconds = 60;  // how long a fight that is left alone lasts

int64_t mapAiOf(int64_t map) { return MapsettingData.Get(map).orEmpty().MapAi; }

// There is no fight in the city, at a wedding, around a camp fire, beside a cart, in the quiz, or while
// waiting for a match.
bool isFight(int64_t mapAi) {
  // Whatever isn't listed counts as a fight. A new peaceful kind of map has to be added here, or
  // entering it starts the fight clock and goOn() later ends a fight that never was.
  constexpr int64_t hallOfGods = 30, carts = 105;
  constexpr int64_t peaceful[] = {MapAi::mainCity,          carts,          MapAi::guildCamp,
                                  MapAi::guildCampOld,      MapAi::wedding, MapAi::coupleDate,
                                  MapAi::ladderPreparation, MapAi::quiz,    hallOfGods};
  return !contains(peaceful, mapAi);
}

}  // namespace

StandInServers::StandInServers() {
  // A port above 32767 turns negative here: 50000 is written as -15536, which has the same 16
  // bits.
  serverMemory_.latestFields["port"] =
      str(static_cast<int16_t>(gameServer_.listener.port()));  // its field is signed
}

// The characters

Character& StandInServers::player() {
  // player_ is 0 from a login request until a character is chosen, so this throws in between. It
  // throws as well for an id that no login result has listed.
  auto found = lookUp(characters_, player_);
  if (!found) throw std::runtime_error("nobody has entered the game");
  return *found;
}

// The account's characters, as a login lists them, with the one that the request creates.
std::string StandInServers::characters(const Record& request) const {
  msg::GS2U_LoginResult all;
  if (auto account = lookUp(accounts_, account_))
    for (int64_t id : *account) {
      // An id of the account must be in characters_ too, or at() throws. send() fills both from
      // the same login result.
      const auto& info = characters_.at(id).info();
      all.m_info.push_back({id, info.m_name, info.m_level, info.m_career});
    }
  // Their ids are 1001, 2001 and so on.
  constexpr int64_t first = 1001, apart = 1000;
  // The new id counts the characters of all accounts, not just this one: with none so far it is
  // 1001, with two it is 3001. Nothing is stored here; the character becomes known when send()
  // passes on the login result that lists it.
  if (msg::U2GS_requestCreateName born; request.id == born.id && decode(request.bytes, born))
    all.m_info.push_back({first + apart * std::ssize(characters_), born.m_name, 1, born.m_career});
  return recordNotation::valueOf(*all.type.shape.find("m_info"), &all);
}

// Looks through the characters of every account, ignoring upper and lower case. For any request
// other than the creation of a character the answer is no.
bool StandInServers::isNameTaken(const Record& request) const {
  msg::U2GS_requestCreateName born;
  return request.id == born.id && decode(request.bytes, born) &&
         std::ranges::any_of(characters_, [&](const auto& character) {
           return headless::lower(character.second.info().m_name) == headless::lower(born.m_name);
         });
}

// Sending

void StandInServers::send(const Record& record) {
  // Records of the login server leave at once, even while those of the game server are held back
  // for a login.
  if (findRecord(record.id)->name().starts_with("LS2U_"))
    return loginServer_.client.send(record.id, record.bytes);
  if (msg::GS2U_LoginResult known; record.id == known.id && decode(record.bytes, known))
    for (const auto& [id, name, level, career] : known.m_info) {
      // Creates the character if it is new and otherwise updates it. The list of the account is
      // checked for the id, because every further login lists the same characters again.
      characters_[id].introduce(id, name, level, career);
      if (auto& mine = accounts_[account_]; !contains(mine, id)) mine.push_back(id);
    }
  if (msg::GS2U_RequestEnterMapResult map;
      record.id == map.id && decode(record.bytes, map) && !map.m_result) {
    // Only an entry that succeeded, with result 0, gets here. It starts the fight clock anew, and
    // 0 stands for no fight, which endFight() and goOn() rely on.
    fightSince_ = isFight(mapAiOf(map.m_mapDataID)) ? Clock::Now() : 0;
    closesAt_ = closingTime(map.m_mapDataID);
  }
  // While a login is being answered the records are collected, so that serve() can put them in
  // order before any of them leaves.
  if (heldLogin_) heldLogin_->push_back(record);
  else gameServer_.client.send(record.id, record.bytes);
}

// Later answers count from the time given here, not from now: one from time 100 that is due in 30
// seconds gets 130, even if it is brought at 200. The request is captured by value since it must
// outlive this call, and the player is stored so that nobody else gets the answer.
AnswerContext StandInServers::contextOf(const Record& request, double at) {
  return {
      .serverMemory = serverMemory_,
      .player = lookUp(characters_, player_),
      .request = request,
      .time = at,
      .send = [this](const Record& news) { send(news); },
      .later =
          [this, request, at](double seconds, std::string_view answer, std::string_view one, bool isOwed) {
            due_.push_back({at + seconds, std::string(answer), std::string(one), request, player_, isOwed});
          },
      .isDue =
          [this, id = request.id](std::string_view answer) {
            // Compares the type of the request and the text of the answer; the request's fields
            // and the player don't matter.
            return std::ranges::any_of(
                due_, [&](const DueAnswer& due) { return due.request.id == id && due.records == answer; });
          },
      .never =
          [this, id = request.id] {
            std::erase_if(due_, [&](const DueAnswer& due) { return !due.isOwed && due.request.id == id; });
          }};
}

bool StandInServers::send(std::string_view records) {
  // Checked before anything is sent, so a mistake in a later record doesn't leave the earlier ones
  // already delivered.
  checkAnswer(records);
  // The first record alone decides which connection must be open.
  const bool fromLogin = trimmed(records).starts_with("LS2U_");
  if (!(fromLogin ? loginServer_ : gameServer_).client.open())
    throw std::runtime_error("nobody is connected to that server");
  const RecordType* event = findRecord(recordNotation::nameOf(trimmed(records)));
  if (!event || !allAnswersCount(*event)) return layer::answer(records, contextOf({}));
  giveAllAnswers(records);
  return true;
}

// Runs the answers in the order in which they were given, without stopping at the first that fits.
// answers_ must not change meanwhile, as the loop walks through it.
void StandInServers::giveAllAnswers(std::string_view event, double at) {
  const Record news = recordNotation::record(event);
  for (const Answer& answer : answers_)
    if (answer.isTo(news)) layer::answer(answer.records, contextOf(news, at));
}

void StandInServers::raiseLevelTo(int64_t level) {
  // Read before anything is sent, because functions, places and gifts are all measured from the
  // old level. The events follow after the records, so that features answer once the game has been
  // told what is open.
  const int64_t before = player().info().m_level;
  std::string news = str("PlayerBasePropertyChanged(m_index 6, m_value ", level, ")");
  const auto functions = functionsBetween(before, level);
  for (int64_t function : functions) news += str(" GS2U_openFunction(m_funcID ", function, ")");
  send(news + newPlaces(dragonFireBetween(before, level)) + newGifts(giftsBetween(before, level)));
  for (int64_t function : functions) giveAllAnswers(str("FunctionOpens(m_funcID ", function, ")"));
}

void StandInServers::openReachedFunctions() {
  constexpr int64_t first = 1;
  const int64_t level = player().info().m_level;
  // Counts from level 1, which is itself left out, and keeps only what the player may not use yet.
  // This catches up for a character whose level was reached without raiseLevelTo().
  auto functions = functionsBetween(first, level);
  std::erase_if(functions, [this](int64_t function) { return player().mayUse(function); });
  if (functions.empty()) return;
  std::string open;
  for (int64_t function : functions) open += str(open.empty() ? "" : ", ", function);
  std::string news = str("GS2U_sendCloseFuncIDList(m_funcID_list [", open, "])");
  // Places, like the gifts below, are added only if the latest such record lists none, so that an
  // existing list isn't announced a second time.
  if (latest<msg::GS2U_dragon_flame_push_pos_info>().m_pos_list.empty())
    news += newPlaces(dragonFireBetween(first, level));
  if (latest<msg::GS2U_sendLevelGiftData>().m_gift_list.empty()) news += newGifts(giftsBetween(first, level));
  send(news);
  for (int64_t function : functions) giveAllAnswers(str("FunctionOpens(m_funcID ", function, ")"));
}

// The experience goes out first, then the level with all it opens. If the level stays the same
// nothing is sent, not even the experience.
bool StandInServers::raiseLevel() {
  const auto [level, exp] = player().reachedLevel();
  if (level == player().info().m_level) return false;
  send(str("PlayerBasePropertyChanged(m_index 7, m_value ", exp, ")"));
  raiseLevelTo(level);
  return true;
}

void StandInServers::welcomeNewcomer() { giveAllAnswers(str("NewcomerArrives(m_id ", player_, ")")); }
void StandInServers::beginHour(int64_t hour, bool isToday) {
  constexpr int64_t day = 24;
  // Hours are counted through, not per day: hour 49 gives the time 176400 and is told to the
  // answers as hour 1 of its day.
  const double at = 3600 * static_cast<double>(hour);
  // A copy, since send() goes on adding to the original. Putting it back drops what the hour sent
  // during a login; outside a login it is empty and the records have left directly.
  const auto before = heldLogin_;
  giveAllAnswers(
      str("HourBegins(m_hour ", hour % day, ", m_weekday ", timer::dayOfWeek(at), ", m_isToday ",
          int64_t{isToday}, ")"),
      at);
  heldLogin_ = before;  // the login's own records tell what has changed
}

void StandInServers::beginTask(int64_t task) { giveLatestAnswer(str("TaskBegins(m_taskID ", task, ")")); }
void StandInServers::endTask(int64_t task) { giveLatestAnswer(str("TaskEnds(m_taskID ", task, ")")); }

bool StandInServers::setBattleValue(int64_t battleValue) {
  // The difference is taken before the new value is sent, because the guild's total changes by it:
  // from 1000 to 1200 adds 200.
  const int64_t more = battleValue - player().info().m_battleValue;
  if (!more) return false;
  send(str("PlayerBasePropertyChanged(m_index 33, m_value ", battleValue, ")"));
  if (player().info().m_guildID) send(str("note(count(GS2U_GuildFullInfo(), m_total_bv, ", more, "))"));
  return true;
}

void StandInServers::welcomeBack() {
  // Sending the map record makes send() set both times anew, so they are kept here and put back
  // afterwards.
  const auto before = std::pair(fightSince_, closesAt_);
  send(str("GS2U_RequestEnterMapResult(m_mapDataID ", player().map(), ")"));
  std::tie(fightSince_, closesAt_) = before;  // a fight goes on, or stays over
}

void StandInServers::endFight(bool won) {
  if (!fightSince_) throw std::runtime_error("no fight runs");
  // Parts of a second are dropped: 12.9 seconds count as 12.
  endFight(won, math::floor(Clock::Now() - fightSince_), told);
}

void StandInServers::endFight(bool won, int64_t seconds, FightEnding how) {
  // Cleared before any answer runs, so that goOn() doesn't end the same fight twice. The map stays
  // open for at least 60 more seconds: if it would close in 10, that is put off, while a later
  // closing time stays.
  fightSince_ = 0;
  if (closesAt_ > 0)
    closesAt_ = std::max(closesAt_, Clock::Now() + unattendedFightSeconds);  // to read how it went
  const int64_t map = player().map(), kind = mapAiOf(map);
  const std::string end =
      str("FightEnds(m_mapAi ", kind, ", m_mapDataID ", map, ", m_isWin ", int64_t{won}, ", m_seconds ",
          seconds, ", m_isLeft ", int64_t{how}, ")");
  // A text named "no victory KIND" can deny a win. It is filled with the end of the fight as its
  // request, so it may refer to facts such as {m_seconds}. Without such a text every win counts,
  // and it is counted before the answer runs.
  const auto noVictory = lookUp(serverMemory_.namedTexts, str("no victory ", kind));
  if (won && !(noVictory && isTrue(filled(*noVictory, contextOf(recordNotation::record(end))))))
    countVictory(map);
  giveLatestAnswer(end);
}

void StandInServers::giveLatestAnswer(std::string_view event) {
  const Record news = recordNotation::record(event);
  // The event is kept like a request, so takeRequest() and expect() can find it. Having no answer
  // is fine and isn't noted in unanswered_.
  requests_.push_back(news);
  if (const Answer* answered = answerTo(news)) layer::answer(answered->records, contextOf(news));
}

bool StandInServers::bringDueAnswers(double until) {
  if (!gameServer_.client.open()) return false;  // who has left the game finds it when they come back
  bool any = false;
  // Answers due at the same time keep the order in which they were queued.
  std::ranges::stable_sort(due_, {}, &DueAnswer::at);
  for (size_t i = 0; i < due_.size();) {
    if (until < due_[i].at || due_[i].player != player_) {
      ++i;
      continue;
    }
    // Copied and removed first, because the answer may itself add to due_ or erase from it. One
    // that queues itself again every 30 seconds catches up in a single call: due at 100 and
    // brought until 170, it runs for 100, 130 and 160, and 190 stays.
    const DueAnswer due = due_[i];
    due_.erase(due_.begin() + static_cast<ptrdiff_t>(i));
    AnswerContext next = contextOf(due.request, due.at);
    next.one = due.one;
    layer::answer(due.records, next);
    any = true;
  }
  return any;
}

// What the play has asked was answered there. Answers that are owed are kept, and so are those to functions
// that have opened: nobody has read them yet.
void StandInServers::forgetLaterAnswers() {
  requests_.clear();
  std::erase_if(due_, [](const DueAnswer& due) { return !due.isOwed && due.request.id != functionOpens.id; });
}

bool StandInServers::goOn() {
  if (!gameServer_.client.open()) return false;  // who leaves the game leaves their fight
  const bool any = bringDueAnswers();
  // A map closes only once no fight runs on it. The time is cleared before the answer, so the
  // event comes once.
  if (closesAt_ > 0 && !fightSince_ && Clock::Now() >= closesAt_) {
    closesAt_ = 0;
    giveLatestAnswer(str("MapCloses(m_mapAi ", mapAiOf(player().map()), ")"));
    return true;
  }
  if (!fightSince_ || Clock::Now() < fightEndTime()) return any;
  const int64_t power = strength(), other = battleValueAgainst(player().map());
  // Equal strength is enough to win.
  const int64_t isWeaker = power < other;  // a stronger player has won before that
  const int64_t own = player().info().m_battleValue;
  const bool isInspired = BattleManager::inspired(player_).value_or(BattleManager::Inspired()).addition > 0;
  const std::string_view from = isInspired ? "inspiration and buffs" : "your buffs";
  const std::string more = power > own ? str(" and ", power - own, " more from ", from) : "";
  // The seconds are those told to the answers, not those that passed. A weaker player gets the
  // full 60; a stronger one a share of them: 3000 against a strength of 6000 makes 30. The divisor
  // is kept at 1 or more for a strength of 0.
  endFight(
      !isWeaker,
      isWeaker ? unattendedFightSeconds : unattendedFightSeconds * other / std::max<int64_t>(power, 1),
      leftAlone);
  if (isWeaker)
    send(
        str("GS2U_SendTipMsg(m_msg \"They had a battle value of ", other, ", you have ", own, more,
            ". \\\"Become stronger\\\" shows what to grow next.\")"));
  return true;
}

// On some maps a winner is found after a time that `let goal of KIND: SECONDS` gives. No fight outlasts the
// activity on its map.
double StandInServers::fightEndTime() {
  const auto goal = lookUp(serverMemory_.namedTexts, str("goal of ", mapAiOf(player().map())));
  const double won = fightSince_ + static_cast<double>(goal ? numberIn(*goal) : unattendedFightSeconds);
  // For a fight begun at 1000: without a goal or a closing time it ends at 1060, and without a
  // goal on a map that closes at 1500 it lasts until 1500. A goal of 120 seconds ends it at 1120,
  // unless the map closes earlier.
  return closesAt_ > 0 && (!goal || closesAt_ < won) ? closesAt_ : won;
}

int64_t StandInServers::strength() {
  // Buffs that raise the attack or the damage count, in ten-thousandths.
  constexpr int64_t attack = 1, damage = 63, whole = 10000;
  std::map<int64_t, int64_t> adds;  // by buff: the same one again only lasts longer
  for (const Buff& buff : LocalPlayer::buffs())
    if (const auto effect = BattleManager::GetBuffEffect(buff.m_buffId);
        effect.attribute == attack || effect.attribute == damage)
      adds[buff.m_buffId] = effect.value;
  int64_t more = BattleManager::inspired(player_).value_or(BattleManager::Inspired()).addition;
  for (auto [buff, value] : adds) more = math::sum(more, value);
  // A battle value of 5000 with 2000 ten-thousandths more gives 5000 * 12000 / 10000 = 6000.
  // Multiplying first keeps the fraction, which whole numbers would lose.
  return math::product(player().info().m_battleValue, whole + more) / whole;
}

// When the activity ends that runs on that map, or soon begins there. 0: there is none, or the player is
// there at another time.
double StandInServers::closingTime(int64_t map) {
  const auto activity = lookUp(serverMemory_.namedTexts, str("hours of ", mapAiOf(map)));
  if (!activity) return 0;
  const auto time = [&](std::string_view which) {
    return static_cast<double>(numberIn(filled(str('{', which, ' ', *activity, '}'), contextOf({}))));
  };
  constexpr double early = 900;
  // Entering up to 900 seconds ahead belongs to the coming activity: at 10000, one that opens at
  // 10800 gives its closing time, one that opens at 11000 gives 0.
  return time("opens") > Clock::Now() + early ? 0 : time("closes");
}

// Where players fight one another, `let rival KIND: VALUE` says it; elsewhere it is what the dungeon
// recommends.
int64_t StandInServers::battleValueAgainst(int64_t map) {
  const auto rival = lookUp(serverMemory_.namedTexts, str("rival ", mapAiOf(map)));
  return rival ? numberIn(filled(*rival, contextOf({}))) : DungeonBaseNewData.Get(map).orEmpty().BattlePoint;
}

// Requests and their answers

void StandInServers::addAnswer(std::string_view request, std::string_view records) {
  const RecordType& type = recordNotation::typeOf(request);
  checkAnswer(records);  // complains now, not when the request comes
  // Only the packing matters here, as it reads the request's fields now; whether they fit is
  // ignored.
  fits(type, request, {});
  // The same request replaces its earlier answer, but only if the text is the same to the letter.
  // Otherwise both stay, and answerTo() prefers the one added last.
  if (!allAnswersCount(type))
    std::erase_if(answers_, [&](const Answer& other) { return other.request == request; });
  answers_.push_back({&type, std::string(request), std::string(records)});
  constexpr std::string_view remember = "remember(";
  // Goes through each remember(...) in the answer and takes the records named in its first
  // argument. Each is listed once, however many answers mention it.
  for (size_t at = 0; (at = records.find(remember, at)) != records.npos; at += remember.size())
    for (const std::string_view asNew :
         recordNotation::recordsIn(recordNotation::partsOf(recordNotation::firstOf(records.substr(at)))[0]))
      if (!contains(serverMemory_.newcomerRecords, asNew)) serverMemory_.newcomerRecords.emplace_back(asNew);
}

void StandInServers::preferOwnAnswers(const std::function<void()>& giveOwn) {
  // Emptied so that giveOwn() fills the list with nothing but its own answers.
  auto given = std::exchange(answers_, {});
  giveOwn();
  // These would all run beside the own ones instead of giving way to them, so they are dropped.
  std::erase_if(given, [](const Answer& answer) { return allAnswersCount(*answer.type); });
  // The search runs from the back, so the order becomes: own answers without records, then those
  // given before, then own ones with records. An own answer that says nothing thus counts only
  // where none was given before.
  const auto rules = std::stable_partition(
      answers_.begin(), answers_.end(), [](const Answer& own) { return trimmed(own.records).empty(); });
  answers_.insert(rules, given.begin(), given.end());
}

bool StandInServers::Answer::isTo(const Record& asked) const {
  if (type->id != asked.id) return false;
  if (fits(*type, request, asked.bytes)) return true;
  // Only a request with a quoted text gets the second, looser comparison; numbers have already
  // been compared exactly.
  if (request.find('"') == request.npos) return false;
  // In texts upper and lower case count alike.
  const Record meant{asked.id, recordNotation::pack(*type, request, asked.bytes)};
  return headless::lower(asText(meant)) == headless::lower(asText(asked));
}
const StandInServers::Answer* StandInServers::answerTo(const Record& request) const {
  auto answer = std::find_if(
      answers_.rbegin(), answers_.rend(), [&](const Answer& candidate) { return candidate.isTo(request); });
  return answer == answers_.rend() ? nullptr : &*answer;
}

std::optional<Record> StandInServers::takeRequest(std::string_view expected) {
  const RecordType& type = recordNotation::typeOf(expected);
  // Finds the oldest request that fits and removes it, so asking for the same again finds the next
  // one.
  const auto request = std::ranges::find_if(requests_, [&](const Record& candidate) {
    return candidate.id == type.id && fits(type, expected, candidate.bytes);
  });
  if (request == requests_.end()) return {};
  const Record found = *request;
  requests_.erase(request);
  return found;
}

void StandInServers::expect(std::string_view expected) {
  if (takeIfSent(expected)) return;
  const RecordType& type = recordNotation::typeOf(expected);
  // Requests of the expected type are shown with all their fields, to tell which value differs; of
  // the others the names are enough.
  std::string alike, others;
  for (const Record& request : requests_)
    if (request.id == type.id) alike += str("\n  ", asText(request));
    else others += str(others.empty() ? " " : ", ", findRecord(request.id)->name());
  if (alike.empty()) alike = others.empty() ? " nothing new" : others;
  throw std::runtime_error(str("expected that the server gets ", expected, "\nactual: it got", alike));
}

bool StandInServers::update() {
  bool any = serve(loginServer_);
  // The call stands before the ||, so the game server is served even if the login server already
  // had something.
  return serve(gameServer_) || any;
}

bool StandInServers::serve(Server& server) {
  // A new connection takes the place of the old one.
  if (auto client = server.listener.accept()) server.client = std::move(*client);
  bool any = false;
  while (auto request = server.client.receive()) {
    any = true;
    const RecordType* type = findRecord(request->id);
    if (!type || asText(*request).empty()) continue;  // not from the game
    // A request repeated with the same bytes drops its waiting answer, which would otherwise come
    // twice. A new login drops everything but what is owed.
    std::erase_if(due_, [&](const DueAnswer& due) {
      if (due.isOwed) return false;
      const bool isSame = type->id == due.request.id && request->bytes == due.request.bytes;
      return isSame || type->id == msg::U2GS_RequestLogin::id;
    });
    const auto made = type->make();
    decode(request->bytes, type->shape, made.get());
    // Fields are kept by name alone, whatever the request: m_count of one type replaces m_count of
    // another.
    for (const Field& field : type->shape.fields)
      serverMemory_.latestFields[std::string(field.name)] = recordNotation::valueOf(field, made.get());
    if (msg::U2GS_RequestLogin login; type->id == login.id && decode(request->bytes, login)) {
      account_ = login.m_account;
      player_ = 0;
      fightSince_ = closesAt_ = 0;
    }
    if (msg::U2GS_SelPlayerEnterGame chosen; type->id == chosen.id && decode(request->bytes, chosen))
      player_ = chosen.m_playerID;
    // Set after the account is known and before the answer runs, since both depend on this very
    // request.
    serverMemory_.latestFields["characters"] = characters(*request);
    serverMemory_.latestFields["named so"] = str(int64_t{isNameTaken(*request)});
    if (headless::hasLeftPlace() && player_) player().idlesAgain = false;
    beforeAnswer();
    const bool isLogin = type->id == msg::U2GS_SelPlayerEnterGame::id;
    if (isLogin) {
      // Begins before beforeLogin() is called, so what that sends is held too and counted in owed
      // below.
      heldLogin_.emplace();
      beforeLogin(player_);
    }
    const auto owed = heldLogin_ ? std::ssize(*heldLogin_) : 0;
    const Answer* found = answerTo(*request);
    wasSilent_ |= !found || found->records.empty();
    // Whoever couldn't pay hasn't done it.
    if (!found || layer::answer(found->records, contextOf(*request))) requests_.push_back(*request);
    if (!found && !contains(unanswered_, type->name())) unanswered_.push_back(type->name());
    if (isLogin) bringDueAnswers();  // what is owed to whoever comes back
    // Emptied by the exchange, so whatever is sent from here on leaves directly again.
    if (auto all = std::exchange(heldLogin_, {})) {
      // The login's first record lets the player in, so it comes first. Then follows what they were owed: the
      // other records already tell what it has changed.
      if (owed < std::ssize(*all)) std::rotate(all->begin(), all->begin() + owed, all->begin() + owed + 1);
      if (changeLogin) changeLogin(*all);
      for (const Record& record : *all) gameServer_.client.send(record.id, record.bytes);
    }
  }
  return any;
}

bool StandInServers::refuse() {
  // Many requests need no answer.
  if (!std::exchange(wasSilent_, false) || !headless::net::isWaiting()) return false;
  constexpr int64_t nobodyKnows = 900001;
  send(str("GS2U_GenErrorNotify(m_errorCode ", nobodyKnows, ")"));
  return true;
}

std::vector<std::string_view> StandInServers::takeUnanswered() { return std::exchange(unanswered_, {}); }

headless::net::Traffic StandInServers::traffic() const {
  return {
      loginServer_.client.sent + gameServer_.client.sent,
      loginServer_.client.received + gameServer_.client.received};
}

}  // namespace layer
