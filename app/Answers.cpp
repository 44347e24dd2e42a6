#include "app/Answers.h"

#include "app/RecordNotation.h"
#include "app/rules/Rule.h"
#include "config/ItemType.h"
#include "core/lookUp.h"
#include "core/str.h"
#include "headless/PlayerView.h"
#include "schema/Host.h"
#include "shared/player/Currencies.h"

namespace layer {
namespace {

using Record = Character::Record;

void carryOut(std::string_view answer, const AnswerContext& context);
void tell(const Record& news, const AnswerContext& context);

// The arguments of once(...), when(...) and the like. Their values are filled in only when they are carried
// out.
using Parts = std::vector<std::string_view>;

std::string_view partAt(const Parts& parts, size_t index) {
  return index < parts.size() ? parts[index] : std::string_view();
}

// Carries out the first answer when the player does this for the first time, the next one at the second time,
// and so on. The last of several comes each further time, a single one only once:
// once(looks head 5, pay([[1001, 50]]) gain([[30001, 1]]), GS2U_SendTipMsg(m_msg "You have had it."))
void carryOutOnce(const Parts& parts, const AnswerContext& context) {
  const std::string deed = filled(partAt(parts, 0), context);
  const size_t last = std::max<size_t>(parts.size() - 1, 2);
  size_t time = 1;
  while (time < last && !context.who().noteFirstTime(time > 1 ? str(deed, " time ", time) : deed)) ++time;
  carryOut(partAt(parts, time), context);
}
void forgetDeeds(const Parts& parts, const AnswerContext& context) {
  for (const std::string_view deeds : parts) context.who().forgetDeeds(filled(deeds, context));
}

// Carries out one of two answers:
// when({runs 105}, GS2U_RequestEnterMapResult(m_mapDataID 1310001), GS2U_SendTipMsg(m_msg "Not now."))
void carryOutEither(const Parts& parts, const AnswerContext& context) {
  carryOut(partAt(parts, isTrue(filled(partAt(parts, 0), context)) ? 1 : 2), context);
}

// Carries out the answer for each item of a list, which is {one} in it:
// each({m_uids}, wear(22, 23, {one}, ...))
void carryOutForEach(const Parts& parts, const AnswerContext& context) {
  const std::string list = filled(partAt(parts, 0), context);
  AnswerContext next = context;
  for (const std::string& item : recordNotation::itemsIn(list)) {
    next.one = item;
    carryOut(partAt(parts, 1), next);
  }
}

void postpone(const Parts& parts, const AnswerContext& context, bool isOwed) {
  const auto seconds = static_cast<double>(numberIn(filled(partAt(parts, 0), context)));
  context.later(seconds, partAt(parts, 1), context.one, isOwed);
}
void carryOutLater(const Parts& parts, const AnswerContext& context) { postpone(parts, context, false); }
// The same, but it is never lost: whoever has left the game meanwhile finds it when they come back.
void carryOutOwed(const Parts& parts, const AnswerContext& context) { postpone(parts, context, true); }

// The player has called off what they had asked for, or asks for something else in its place.
void cancelLater(const Parts&, const AnswerContext& context) { context.never(); }

// Carries out the answer again and again, here each 60 seconds, as long as the player stays on that map.
// While it goes on, it isn't begun a second time:
// every(60, gain([[100, 60]]))
void carryOutEvery(const Parts& parts, const AnswerContext& context) {
  const std::string seconds = filled(partAt(parts, 0), context);
  const std::string_view answer = partAt(parts, 1);
  const std::string next =
      str("when({map is ", context.who().map(), "}, ", answer, " every(", seconds, ", ", answer, "))");
  if (!context.isDue(next)) context.later(static_cast<double>(numberIn(seconds)), next, context.one, false);
}

// Sends by mail what the answer gives, if that is anything:
// parcel("Duels", "Your office has earned you this.", award({Fight1V1Base(2).QuarterAward}, 1))
void postParcel(const Parts& parts, const AnswerContext& context) {
  context.who().parcel.emplace();
  carryOut(partAt(parts, 2), context);
  const auto packed = std::exchange(context.who().parcel, std::nullopt);
  carryOut(str("post(", partAt(parts, 0), ", ", partAt(parts, 1), ", ", rowsOf(*packed), ")"), context);
}

// Changes what is kept of the player, without telling them.
void carryOutSilently(const Parts& parts, const AnswerContext& context) {
  AnswerContext silent = context;
  silent.isSilent = true;
  carryOut(partAt(parts, 0), silent);
}

// Lists of records that say what the player has got: the type of their entries, and the fields with an item's
// id and its count. Without a count each entry is one piece.
enum GainKind { experience, money, item, piece };
struct GainList {
  GainKind kind;
  std::string_view entry, id, count;
};
constexpr GainList gainLists[] = {
    {money, "GotCoin", "m_type", "m_amount"},
    {item, "GotItem", "m_item_id", "m_count"},
    {item, "GainedItem", "m_itemID", "m_count"},
    {piece, "EquipPiece", "m_cfg_id", ""}};
void forEachGainList(const Record& news, auto does) {
  for (const Field& field : findRecord(news.id)->shape.fields)
    for (const GainList& gains : gainLists)
      if (field.kind == FieldKind::list && field.item->record && field.item->record->name == gains.entry)
        does(field, gains);
}

List<Cost> gainsIn(const Record& news) {
  // These only show what can be had.
  static constexpr std::string_view offers[] = {
      "GS2U_GetItemDropShowRet", "GS2U_getHelpBoxContentRet", "GS2U_sendHangData"};
  List<Cost> all;
  if (contains(offers, findRecord(news.id)->name())) return all;
  const EditableRecord record(news);
  all.push_back({Character::experience, record.number("m_exp")});
  forEachGainList(news, [&](const Field& list, const GainList& gains) {
    const Shape& shape = *list.item->record;
    auto at = [&](std::string_view name) { return shape.find(name) - shape.fields.data(); };
    for (const Value& entry : record.list(list.name))
      all.push_back(
          {entry.list()[at(gains.id)].whole(),
           gains.count.empty() ? 1 : entry.list()[at(gains.count)].whole()});
  });
  return all;
}

GainKind gainKindOf(int64_t id) {
  if (id == Character::experience) return experience;
  if (CurrencyType::is(id)) return money;
  return ItemData.Get(id).orEmpty().ItemType == ItemType::equipment ? piece : item;
}

// Sends a record, and adds these goods, here two and a half times as much, to its lists of what the player
// has got:
// with([[1, 500], [30001, 3]], 5/2, GS2U_HelperMopUpRet(m_exp 300))
void tellWithGains(const Parts& parts, const AnswerContext& context) {
  const Record before = recordNotation::record(filled(partAt(parts, 2), context));
  const EditableRecord news(before);
  const std::string times = filled(partAt(parts, 1), context);
  for (const Cost& good : goodsIn(filled(partAt(parts, 0), context))) {
    const int64_t count = numberIn(str(good.count, '*', times));
    const GainKind kind = gainKindOf(good.item);
    if (kind == experience) news.whole()["m_exp"] += count;
    forEachGainList(before, [&](const Field& list, const GainList& gains) {
      if (gains.kind != kind) return;
      for (int64_t left = kind == piece ? count : 1; left > 0; --left) {
        const EditableRecord::Entry entry = news.whole().add(list.name);
        entry[gains.id] = good.item;
        if (kind == piece) entry["m_character"] = ItemData.Get(good.item).orEmpty().Character;
        else entry[gains.count] = count;
      }
    });
  }
  tell(news.packed(), context);
}

struct AnswerControl {
  std::string_view name;
  void (*does)(const Parts& parts, const AnswerContext& context);
  size_t answers;  // the index of its first argument that is an answer itself
};
constexpr size_t noAnswers = 99;
constexpr AnswerControl answerControls[] = {
    {"once", carryOutOnce, 1},         {"again", forgetDeeds, noAnswers}, {"when", carryOutEither, 1},
    {"each", carryOutForEach, 1},      {"later", carryOutLater, 1},       {"owed", carryOutOwed, 1},
    {"every", carryOutEvery, 1},       {"note", carryOutSilently, 0},     {"with", tellWithGains, 2},
    {"never", cancelLater, noAnswers}, {"parcel", postParcel, 2},
};
const AnswerControl* findControl(std::string_view name) {
  const auto control = std::ranges::find(answerControls, name, &AnswerControl::name);
  return control == std::end(answerControls) ? nullptr : control;
}

void tell(const Record& news, const AnswerContext& context) {
  if (!context.player) return context.send(news);
  Character& who = context.who();
  if (context.isSilent) return who.hear(news);
  if (!context.tellsGains) who.gain(gainsIn(news));
  who.tell(news);
}

// An answer, or a part of one, that `let` has given a name: {quiz asks}
bool isNamed(std::string_view text) { return text.starts_with('{') && text.ends_with('}'); }
std::string_view named(std::string_view text, const AnswerContext& context) {
  const auto called =
      isNamed(text) ? lookUp(context.serverMemory.namedTexts, text.substr(1, text.size() - 2)) : nullptr;
  return called ? std::string_view(*called) : text;
}

// A rule may change a record that the player hasn't got yet. That record then begins as it is written for
// somebody new.
void hearNewcomerRecord(std::string_view change, const AnswerContext& context) {
  const auto parts = recordNotation::partsOf(change);
  const std::string_view changed = parts.empty() ? std::string_view() : recordNotation::nameOf(parts[0]);
  if (!context.player || !findRecord(changed)) return;
  for (const std::string_view text : context.serverMemory.newcomerRecords) {
    const std::string_view asNew = named(text, context);
    if (recordNotation::nameOf(asNew) != changed) continue;
    const Record first = recordNotation::record(filled(asNew, context));
    if (!News::isEmpty(first) && !context.who().news().find(first)) context.who().hear(first);
  }
}

void carryOut(std::string_view answer, const AnswerContext& context) {
  for (const std::string_view step : recordNotation::recordsIn(answer)) {
    if (isNamed(step)) {
      const auto called = named(step, context);
      if (called == step) throw std::invalid_argument(str("nothing is called ", step));
      carryOut(called, context);
      continue;
    }
    if (const AnswerControl* control = findControl(recordNotation::nameOf(step))) {
      control->does(recordNotation::partsOf(step), context);
    } else {
      const std::string text = filled(step, context);
      if (const Rule* rule = Rule::find(recordNotation::nameOf(text))) {
        if (rule->name != "remember" && rule->name != "anew") hearNewcomerRecord(text, context);
        rule->does(context.who(), RuleArguments(text), context.request);
      } else tell(recordNotation::record(text), context);
    }
    if (!context.player) continue;
    for (const Record& news : context.player->takeUnsent())
      if (!context.isSilent) context.send(news);
  }
}

}  // namespace

bool answer(std::string_view answer, AnswerContext context) {
  context.tellsGains = std::ranges::any_of(
      std::array{
          "GS2U_currency_update(", "GS2U_currency_list(", "GS2U_item_bag_change(", "GS2U_item_bag_list("},
      [=](std::string_view record) { return answer.find(record) != answer.npos; });
  if (!context.player) return carryOut(answer, context), true;
  context.player->now = context.time;
  const Character before = *context.player;
  Character::Records unsent;
  bool isPaid = true;
  const auto send = std::exchange(context.send, [&unsent](const Record& news) { unsent.push_back(news); });
  try {
    carryOut(answer, context);
  } catch (const Character::CantPay&) {
    isPaid = false;
    *context.player = before;
    unsent = {recordNotation::record("GS2U_GenErrorNotify(m_errorCode 900008)")};
  }
  for (const Record& news : unsent) send(news);
  return isPaid;
}

// Checks the names of fields. What stands in braces is known only once the answer is given.
static void checkAnswer(const Shape& shape, std::string_view record) {
  for (const std::string_view part : recordNotation::partsOf(record)) {
    if (part.starts_with('{')) continue;  // stands for several fields
    const auto name = part.substr(0, part.find(' '));
    const Field* field = shape.find(name);
    if (!field) throw std::invalid_argument(str(shape.name, " has no ", name));
    const auto value = trimmed(part.substr(name.size()));
    if (field->kind == FieldKind::record && value.starts_with('(')) checkAnswer(*field->record, value);
    if (field->kind == FieldKind::list && field->item->kind == FieldKind::record && value.starts_with('['))
      for (const std::string& entry : recordNotation::itemsIn(value))
        checkAnswer(*field->item->record, entry);
  }
}

// Throws when there is no such rule. A name with an underscore is taken for a record, which is checked
// elsewhere.
static void checkName(std::string_view name) {
  if (findControl(name) || Rule::find(name) || findRecord(name) || contains(name, '_')) return;
  std::vector<std::string> names;
  for (const AnswerControl& control : answerControls) names.emplace_back(control.name);
  for (const Rule& rule : Rule::all()) names.emplace_back(rule.name);
  throw std::invalid_argument(str("there is no rule ", name, "; there is ", headless::closest(name, names)));
}

void checkAnswer(std::string_view answer) {
  for (const std::string_view step : recordNotation::recordsIn(answer)) {
    if (isNamed(step)) continue;
    checkName(recordNotation::nameOf(step));
    const auto parts = recordNotation::partsOf(step);
    if (const AnswerControl* control = findControl(recordNotation::nameOf(step))) {
      for (size_t i = control->answers; i < parts.size(); ++i) checkAnswer(parts[i]);
    } else if (Rule::find(recordNotation::nameOf(step))) {
      for (const std::string_view part : parts)
        if (part.ends_with(')') && std::isalpha(static_cast<unsigned char>(part[0]))) checkAnswer(part);
    } else if (step.find('{') == step.npos) {
      recordNotation::record(step);
    } else {
      checkAnswer(recordNotation::typeOf(step).shape, step);
    }
  }
}

std::vector<std::string> vocabulary() {
  std::vector<std::string> all;
  for (const AnswerControl& control : answerControls) all.push_back(str(control.name, '('));
  for (const Rule& rule : Rule::all()) all.push_back(str(rule.name, '('));
  for (const std::string_view name : valueNames()) all.push_back(str('{', name));
  return all;
}

}  // namespace layer
