#include "tools/walk/news.h"

#include <set>

#include "core/helper.h"
#include "core/message.h"
#include "headless/Frame.h"
#include "headless/Happened.h"
#include "headless/Networker.h"
#include "headless/Show.h"
#include "tools/walk/Copy.h"
#include "tools/walk/looks.h"
#include "tools/walk/spending.h"

namespace walk {
namespace {

namespace net = headless::net;
using headless::Record;

std::string joined(const std::vector<std::string>& requests) {
  std::string all;
  for (const std::string& request : requests) all += request + '\n';
  return all;
}

enum class Order { asSent, newsFirst, newsLate };

// Keeps what arrives, and hands it on in that order.
class Post final : public net::Meddler {
 public:
  explicit Post(Order order) : order_(order) { net::meddler = this; }
  ~Post() { net::meddler = before_; }

  void bring() {
    auto all = std::exchange(held_, {});
    const auto isNews = [this](const Record& one) { return !answers_.contains(one.id); };
    const auto isAnswer = [=](const Record& one) { return !isNews(one); };
    auto next = all.begin();
    if (order_ == Order::newsFirst) std::stable_partition(all.begin(), all.end(), isNews);
    if (order_ == Order::newsLate) next = std::stable_partition(all.begin(), all.end(), isAnswer);
    else next = all.end();
    handOn({all.begin(), next});
    pass(1);
    handOn({next, all.end()});
    pass(1);
  }

 private:
  void handOn(std::span<const Record> records) {
    isOpen_ = true;
    for (const Record& one : records) net::receive(one.id, one.bytes);
    isOpen_ = false;
  }
  void goesOut(const Record& request) override {
    if (const RecordType* type = findRecord(request.id)) answers_.insert(type->awaited.reply);
  }
  void arrives(Record& record) override {
    if (!isOpen_) held_.push_back(std::exchange(record, {}));
  }

  net::Meddler* const before_ = net::meddler;
  const Order order_;
  bool isOpen_ = false;
  std::set<uint16_t> answers_;  // to what was asked
  std::vector<Record> held_;
};

bool isAnswer(uint16_t id) {
  static const auto answers = [] {
    std::set<uint16_t> all;
    for (auto type : recordTypes()) all.insert(type->awaited.reply);
    return all;
  }();
  return answers.contains(id);
}

// With the records in its lists the other way round. Numbers in a list mean something by their places.
Value reversed(const Field& field, const Value& value) {
  const bool isList = field.kind == Kind::list;
  if (!isList && field.kind != Kind::record) return value;
  Value::Values all;
  for (const Value& part : value.list())
    all.push_back(reversed(isList ? *field.item : field.record->fields[size_t(all.size())], part));
  if (isList && field.item->kind == Kind::record) std::ranges::reverse(all);
  return all;
}

// What the same press asks: all of it, or what costs something.
std::string press(Commands& game, const Button& button, bool onlyCosts) {
  game.run(str("press ", button.name()));
  std::string all;
  for (const std::string& request : game.happened().sent)
    if (!onlyCosts || findRecord(request.substr(0, request.find('(')))->awaited.costs) all += request + '\n';
  return all;
}

}  // namespace

void reorder(Commands& game, const Button& button) {
  const double end = headless::elapsed() + 20;
  auto look = [&](Order order) {
    return askCopy([&] {
             std::string sent;
             {
               Post post(order);
               constexpr int rounds = 4;  // one thing leads to another
               sent = press(game, button, false);
               for (int round = 0; round < rounds; ++round) {
                 post.bring();
                 game.run("wait 0");
                 sent += joined(game.happened().sent);
               }
             }
             passUntil(end);
             game.run("wait 0");
             return str(sent, '\f', headless::show());
           })
        .value_or("an error\f");
  };
  const std::string right = look(Order::asSent);
  const size_t middle = right.find('\f');
  for (const auto& [order, name] : {std::pair(Order::newsFirst, "ahead"), {Order::newsLate, "behind"}}) {
    const std::string now = look(order);
    const size_t sent = now.find('\f');
    if (now.substr(0, sent) != right.substr(0, middle))
      tell(
          "order", str(name, " sends ", rows(button.name())),
          str(way, ": ", right.substr(0, middle), " -> ", now.substr(0, sent)));
    if (const auto difference = compare(right.substr(middle + 1), now.substr(sent + 1)))
      tell(
          "order", str(name, ' ', difference->screen, " after ", rows(button.name())),
          str(way, ": ", difference->how));
  }
}

// As the servers told it, or with its lists the other way round.
static void tellAgain(uint16_t id, const std::string& bytes, bool isReversed) {
  if (!isReversed) return net::receive(id, bytes);
  const RecordType& type = *findRecord(id);
  auto record = type.make();
  decode(bytes, type.shape, record.get());
  const Field whole{.name = {}, .kind = Kind::record, .record = &type.shape};
  net::receive(id, message::create(type.name(), reversed(whole, toValue(type.shape, record.get()))).bytes);
}

void hearAhead(Commands& game, const Button& button, const std::map<uint16_t, std::string>& told) {
  auto pressAfter = [&](const Function<void()>& ahead) {
    return askCopy([&] {
             ahead();
             game.run("wait 0");
             const std::string before = lasting(textOf(button.screen));
             return str(before, '\f', buttons().contains(button) ? press(game, button, true) : "");
           })
        .value_or("");
  };
  const std::string right = pressAfter([] {});
  if (right.ends_with('\f')) return;  // it costs nothing
  const size_t middle = right.find('\f');
  auto isHeld = [&](const Function<void()>& ahead) {
    const std::string now = pressAfter(ahead);
    return now != right && now.starts_with(right.substr(0, middle + 1));
  };
  auto check = [&](std::string_view name, const Function<void()>& ahead) {
    if (isHeld(ahead))
      tell("held", str(rows(button.name()), " after ", name), str(way, ": ", right.substr(middle + 1)));
  };
  check("three seconds", [&] { game.run("wait 3"); });
  check("another currency", [&] { game.run("server sends gain([[1032,1]])"); });
  check("an item", [&] { game.run("server sends gain([[30012,1]])"); });
  for (bool isReversed : {false, true}) {
    auto tellAll = [&](std::span<const uint16_t> ids) {
      for (uint16_t id : ids) tellAgain(id, told.at(id), isReversed);
    };
    std::vector<uint16_t> news;
    for (const auto& [id, bytes] : told)
      if (!isAnswer(id)) news.push_back(id);
    if (isHeld([&] { tellAll(news); }))
      for (uint16_t id : news)
        check(str(findRecord(id)->name(), isReversed ? " reversed" : ""), [&] { tellAll({&id, 1}); });
  }
}

}  // namespace walk
