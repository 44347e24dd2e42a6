/*
 * Checks whether what the servers tell around a press changes what the press spends or what shows
 * afterwards. Each try runs through askCopy: an undisturbed press gives the base, further presses
 * are disturbed, and differences become findings. moveNews first calls hearAhead, which changes
 * what comes ahead of the press and finds out whether it spends anything at all; only then does
 * reorderNews hold back and reorder what comes after it. The records that are told again come from
 * latestRecords, which noteNews fills while its subscriptions live.
 */
#include "tools/walk/news.h"

#include <set>

#include "core/codec.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "headless/Frame.h"
#include "headless/Networker.h"
#include "headless/ObservedChanges.h"
#include "headless/PlayerView.h"
#include "headless/Screens.h"
#include "tools/walk/Copy.h"
#include "tools/walk/compareScreens.h"
#include "tools/walk/spending.h"

namespace layer::walk {
namespace {

namespace net = headless::net;
using headless::Record;

// Ahead of the press

bool isAnswer(uint16_t id) {
  // Built once, at the first call, from the awaited replies of all record types.
  static const auto answers = [] {
    std::set<uint16_t> all;
    for (auto type : recordTypes()) all.insert(type->awaited.reply);
    return all;
  }();
  return answers.contains(id);
}

// The value with the records in its lists in reverse order. Lists of numbers stay, as the place of a number
// may mean something.
Value reversed(const Field& field, const Value& value) {
  const bool isList = field.kind == FieldKind::list;
  if (!isList && field.kind != FieldKind::record) return value;
  Value::Values all;
  // The items of a list share one field, while each part of a record has its own. The count of
  // parts pushed so far is the index of that field, so exactly one value has to be pushed per
  // part.
  for (const Value& part : value.list())
    all.push_back(reversed(isList ? *field.item : field.record->fields[size_t(all.size())], part));
  if (isList && field.item->kind == FieldKind::record) std::ranges::reverse(all);
  return all;
}

// Unreversed bytes go in as they are; otherwise the record is decoded, reversed as a Value and
// encoded anew. The id must belong to a known type, as the result of findRecord isn't checked.
// Those in latestRecords do, since noteNews takes them from recordTypes().
void tellAgain(uint16_t id, const std::string& bytes, bool isReversed) {
  if (!isReversed) return net::receive(id, bytes);
  const RecordType& type = *findRecord(id);
  auto record = type.make();
  decode(bytes, type.shape, record.get());
  // reversed() starts from a field, so the whole record is wrapped in a nameless one.
  const Field whole{.name = {}, .kind = FieldKind::record, .record = &type.shape};
  net::receive(id, message::create(type.name(), reversed(whole, toValue(type.shape, record.get()))).bytes);
}

// Presses the button and joins the texts of the requests that cost something; empty means that it
// spends nothing. The list of sent records is cleared just before the press, so that earlier
// requests don't count.
std::string spentBy(const Button& button) {
  net::goOffline();
  net::sentRecords().clear();
  headless::press(button.screen, button.path);
  pass(aFrame);
  std::string all;
  for (const Record& request : net::sentRecords())
    if (costs(request)) all += headless::writtenText(request) + ' ';
  return all;
}

// Around the answer

enum class NewsOrder { asSent, newsFirst, newsLate };

// Holds back what arrives, and then delivers it in that order.
class ReorderedNews final : public net::Meddler {
 public:
  explicit ReorderedNews(NewsOrder order) : order_(order) { net::meddler = this; }
  ~ReorderedNews() { net::meddler = before_; }

  // Delivers what is held and returns whether there was anything. With news A, answer B, news C
  // held, asSent gives A B C, newsFirst gives A C B, and newsLate gives B, then A C after pass(1).
  // Time passes twice in each order, so that the runs stay comparable.
  bool bringHeld() {
    // Emptied first, as records that arrive during the passes below are held for the next round.
    auto all = std::exchange(held_, {});
    const auto isNews = [this](const Record& record) { return !answers_.contains(record.id); };
    // Unless news has to be late, this stays at the end and the second delivery is empty.
    auto late = all.end();
    if (order_ == NewsOrder::newsFirst) std::ranges::stable_partition(all, isNews);
    if (order_ == NewsOrder::newsLate) late = std::ranges::stable_partition(all, std::not_fn(isNews)).begin();
    handOn({all.begin(), late});
    pass(1);
    handOn({late, all.end()});
    pass(1);
    return !all.empty();
  }

 private:
  void handOn(std::span<const Record> records) {
    // Lets the records through arrives(), which would hold them again otherwise.
    isOpen_ = true;
    for (const Record& record : records) net::receive(record.id, record.bytes);
    isOpen_ = false;
  }
  void goesOut(const Record& request) override {
    // Only requests sent since this object was made count, so a reply to an earlier one is treated
    // as news.
    if (const RecordType* type = findRecord(request.id)) answers_.insert(type->awaited.reply);
  }
  void arrives(Record& record) override {
    if (!isOpen_) held_.push_back(std::exchange(record, {}));
  }

  // Initialized before the constructor's body replaces net::meddler, so it still gets the previous
  // one, which the destructor puts back.
  net::Meddler* const before_ = net::meddler;
  const NewsOrder order_;
  bool isOpen_ = false;
  std::set<uint16_t> answers_;  // the kinds of records that answer the requests that went out
  std::vector<Record> held_;
};

// The requests that a press sends and that cost something, with the texts just before: of its screen, and of
// all.
struct SpendingPress {
  std::string spends, screen, all;
  // Compares the texts too, so checkAll also looks further into records that change just what
  // shows.
  bool operator==(const SpendingPress&) const = default;
};

// Tries the finding "held". False: the press spends nothing.
bool hearAhead(Commands& game, const Button& button) {
  auto pressAfter = [&](const Function<void()>& ahead) {
    const std::string answer = askCopy([&]() -> std::string {
                                 ahead();
                                 game.run("wait 0");
                                 // Without the button all three parts are empty. The texts then
                                 // differ from those of a base that shows something, so check()
                                 // tells nothing.
                                 if (!buttons().contains(button)) return "\f\f";
                                 // Both texts are read before spentBy() presses the button, as the
                                 // press may change them.
                                 const std::string shown = lastingText(headless::show()),
                                                   screen = lastingText(textOf(button.screen));
                                 return str(spentBy(button), '\f', screen, '\f', shown);
                               }).value_or("an error\f\f");
    const auto parts = split(answer, "\f");
    return SpendingPress{std::string(parts[0]), std::string(parts[1]), std::string(parts[2])};
  };
  const SpendingPress right = pressAfter([] {});
  if (right.spends.empty()) return false;
  // A finding needs the chosen text unchanged but the requests different. Time and gains compare
  // just the button's screen, so other screens may change; records told again compare everything
  // that shows.
  auto check = [&](std::string_view name, const SpendingPress& now, std::string SpendingPress::* text) {
    if (now.*text == right.*text && now.spends != right.spends)
      tellFinding(
          "held", str(withoutRowNumbers(button.name()), " after ", name),
          str(wayHere, ": ", right.spends, "-> ", now.spends));
  };
  check("three seconds", pressAfter([&] { game.run("wait 3"); }), &SpendingPress::screen);
  check("a currency", pressAfter([&] { game.run("server sends gain([[1032,1]])"); }), &SpendingPress::screen);
  check("an item", pressAfter([&] { game.run("server sends gain([[30012,1]])"); }), &SpendingPress::screen);
  std::vector<uint16_t> news;
  for (const auto& [id, bytes] : latestRecords)
    if (!isAnswer(id)) news.push_back(id);
  for (bool isReversed : {false, true}) {
    // Some old records change what shows, which would hide the effect of the others. So these are told apart
    // by halves.
    auto checkAll = [&](auto& again, std::span<const uint16_t> ids) -> void {
      // One run tells the whole group again. If nothing differs, the group is done; otherwise it
      // is halved down to single records. With 64 records of which one has an effect, that takes 1
      // + 2 * 6 = 13 runs instead of 64.
      const SpendingPress now = pressAfter([&] {
        for (uint16_t id : ids) tellAgain(id, latestRecords.at(id), isReversed);
      });
      if (now == right) return;
      if (ids.size() == 1)
        return check(
            str(findRecord(ids[0])->name(), isReversed ? " reversed" : ""), now, &SpendingPress::all);
      again(again, ids.first(ids.size() / 2));
      again(again, ids.subspan(ids.size() / 2));
    };
    // An empty group could never be halved down to one record.
    if (!news.empty()) checkAll(checkAll, news);
  }
  return true;
}

void reorderNews(Commands& game, const Button& button) {
  // All orders are compared at this same moment, however many rounds they took. Six rounds of two
  // passes of 1 take 12 of the 20.
  const double end = headless::elapsed() + 20;
  auto look = [&](NewsOrder order) {
    return askCopy([&] {
             std::string sent;
             auto run = [&](const std::string& command) {
               game.run(command);
               for (const std::string& request : game.happened().sent)
                 if (findRecord(request.substr(0, request.find('(')))->awaited.costs) sent += request + ' ';
             };
             {
               // Has to exist before the press, to see its requests. It ends with this block, so
               // records arrive directly again while the rest of the time passes.
               ReorderedNews reorderedNews(order);
               headless::press(button.screen, button.path);
               run("wait 0");
               constexpr int rounds = 6;  // an answer may lead to further requests
               for (int round = 0; round < rounds && reorderedNews.bringHeld(); ++round) run("wait 0");
             }
             passUntil(end);
             run("wait 0");
             return str(sent, '\f', headless::show());
           })
        .value_or("an error\f");
  };
  // The base is held back and delivered in rounds as well, so that only the order differs.
  const std::string right = look(NewsOrder::asSent);
  const size_t middle = right.find('\f');
  for (const auto& [order, name] :
       {std::pair(NewsOrder::newsFirst, "ahead"), {NewsOrder::newsLate, "behind"}}) {
    const std::string now = look(order);
    const size_t sent = now.find('\f');
    if (now.substr(0, sent) != right.substr(0, middle))
      tellFinding(
          "order", str(name, " sends ", withoutRowNumbers(button.name())),
          str(wayHere, ": ", right.substr(0, middle), " -> ", now.substr(0, sent)));
    if (const auto difference = compare(right.substr(middle + 1), now.substr(sent + 1)))
      tellFinding(
          "order", str(name, ' ', difference->screen, " after ", withoutRowNumbers(button.name())),
          str(wayHere, ": ", difference->how));
  }
}

}  // namespace

std::vector<Subscription> noteNews() {
  std::vector<Subscription> all;
  // Types whose names start with U2 are left out, such as U2GS_ShopDataList, which the game sends
  // itself. A later record of the same type replaces the earlier one.
  for (auto type : recordTypes())
    if (!type->name().starts_with("U2"))
      all.push_back(message::subscribe(
          type->id, [type](const void* record) { latestRecords[type->id] = encode(type->shape, record); }));
  return all;
}

void moveNews(Commands& game, const Button& button) {
  if (hearAhead(game, button)) reorderNews(game, button);
}

}  // namespace layer::walk
