/*
 * Makes prices rise in a running game and finds questions that still show the old ones. Prices
 * sits in the network: goesOut remembers which free request asked for prices, arrives keeps each
 * answer as it came and raises the copy that the game gets, and multiply sets the factor and has
 * everything told again. Fields count as prices by their names. findOldPrice compares the question
 * to which the player agreed with the one that opens anew.
 */
#include "tools/walk/prices.h"

#include "core/lookUp.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "schema/ShopManager.h"
#include "shared/buying/ShopManager.h"
#include "tools/walk/spending.h"

namespace layer::walk {
namespace {

using headless::Record;

bool nameContains(const Field& field, std::initializer_list<std::string_view> parts) {
  return std::ranges::any_of(parts, [&](auto part) { return field.name.find(part) != field.name.npos; });
}
bool isPrice(const Field& field) {
  return nameContains(field, {"price", "Price", "cost", "Cost", "consume", "needItem"});
}
// Relies on the order of FieldKind: only kinds before f32 are taken as numbers to multiply. The
// parts of names keep out fields that belong to a price but aren't amounts: "costType" is a price
// for isPrice(), but contains "ype".
bool isAmount(const Field& field) {
  return field.kind < FieldKind::f32 &&
         !nameContains(field, {"id", "Id", "ID", "ime", "ype", "key", "day", "p1", "param1"});
}
bool isTimeOfShop(const Field& field) { return nameContains(field, {"shopTime", "shop_time"}); }

bool tellsPrices(const Shape& shape) {
  return std::ranges::any_of(shape.fields, [](const Field& field) {
    const Shape* inner = field.kind == FieldKind::list ? field.item->record : field.record;
    return isPrice(field) || (inner && tellsPrices(*inner));
  });
}

// Everything inside a price counts as paid, whatever its name, which isPart hands down. The record
// is changed in place.
void raisePrices(const Shape& shape, void* record, int64_t times, bool isPart = false) {
  for (const Field& field : shape.fields) {
    void* at = static_cast<char*>(record) + field.offset;
    const bool isPaid = isPart || isPrice(field);
    if (field.kind == FieldKind::record) raisePrices(*field.record, at, times, isPaid);
    if (field.kind == FieldKind::list && field.item->kind == FieldKind::record) {
      const int64_t count = field.list->size(at);
      // Resizing to the same count gives access to the items, which lie `stride` bytes apart.
      auto item = static_cast<char*>(field.list->resize(at, count));
      for (int64_t i = 0; i < count; ++i, item += field.list->stride)
        raisePrices(*field.item->record, item, times, isPaid);
    }
    auto& number = *static_cast<int64_t*>(at);
    // Turns a time from 0 up into a negative one, 100 into -101, even with a factor of 1. By that
    // pays() tells lists sent after the change from older ones.
    if (isTimeOfShop(field)) number = -1 - number;
    else if (isPaid && isAmount(field)) number = math::product(number, times);
  }
}

}  // namespace

// The bytes of the question count, so the lists of two shops are kept side by side. News has an
// empty question, so only the latest of its kind stays.
bool Prices::PriceAnswer::isAbout(const PriceAnswer& other) const {
  return answer.id == other.answer.id && question.id == other.question.id &&
         question.bytes == other.question.bytes;
}

void Prices::goesOut(const Record& request) {
  const RecordType* type = findRecord(request.id);
  const RecordType* answer = type && !type->awaited.costs ? findRecord(type->awaited.reply) : nullptr;
  if (!answer || !tellsPrices(answer->shape)) return;
  // A reply doesn't say which request it belongs to, so arrives() matches it by its kind alone and
  // may find just one question.
  std::erase_if(questions_, [&](const Record& question) {
    return findRecord(question.id)->awaited.reply == answer->id;
  });
  questions_.push_back(request);
}

void Prices::arrives(Record& record) {
  const RecordType* type = findRecord(record.id);
  if (!type || !tellsPrices(type->shape)) return;
  auto made = type->make();
  if (!decode(record.bytes, type->shape, made.get())) return;
  // Copied before the prices are raised. So factors never add up: after multiply(3), multiply(2)
  // gives twice the first price, not six times.
  PriceAnswer price{.answer = record};
  for (const Record& question : questions_)
    if (findRecord(question.id)->awaited.reply == record.id) price.question = question;
  std::erase_if(told_, [&](const PriceAnswer& other) { return other.isAbout(price); });
  told_.push_back(std::move(price));
  if (!times_) return;
  raisePrices(type->shape, made.get(), times_);
  record.bytes = encode(type->shape, made.get());
}

static void askAgain(const Record& question) {
  if (msg::U2GS_ShopDataList shop; question.id == shop.id && decode(question.bytes, shop))
    return ShopManager::askForStock(shop.m_shopID, {}, {});
  const RecordType& type = *findRecord(question.id);
  auto record = type.make();
  decode(question.bytes, type.shape, record.get());
  message::sendUntyped(type, record.get(), quietlyForFree);
}

void Prices::multiply(int64_t times) {
  times_ = times;
  // Goes through a copy, as asking and receiving can lead back to arrives(), which changes told_.
  // The factor is set before, so that those answers are already raised.
  for (const PriceAnswer& price : std::vector(told_)) {
    if (price.question.id) askAgain(price.question);
    // With a server, the question brings a new answer. Otherwise the recorded one is delivered
    // again.
    const bool hasServer = price.question.id && headless::net::loginPort;
    if (!hasServer) headless::net::receive(price.answer.id, price.answer.bytes);
  }
}

// After a rise, a single line with a shop time from 0 up, thus from an older list, makes the whole
// purchase count as refused.
bool Prices::pays(const Record& request) const {
  msg::U2GS_ShopBuyNew purchase;
  const bool isOfShop = times_ && request.id == purchase.id && decode(request.bytes, purchase);
  return costs(request) && !(isOfShop && std::ranges::any_of(purchase.m_buy_list, [](const auto& line) {
                               return line.m_shopTime >= 0;
                             }));
}
std::string Prices::paidRequests() const {
  std::string names;
  for (const Record& request : headless::net::sentRecords())
    if (pays(request)) names += str(findRecord(request.id)->name(), ' ');
  return names;
}

void findOldPrice(
    const Function<std::string(int64_t times)>& agree, const Function<std::string(int64_t times)>& askAnew,
    const Function<void(const std::string& paid, const std::string& how)>& tells) {
  constexpr int64_t same = 1, higher = 3;
  // An empty result means that nothing was paid, so there is nothing to test, either without a
  // rise or after it.
  if (agree(0).empty()) return;
  const std::string late = agree(higher);
  if (late.empty()) return;
  const size_t middle = late.find('\f');
  const std::string question = late.substr(middle + 1), now = askAnew(higher);
  // Asking anew at the same prices is the control: a question that changes by itself isn't blamed
  // on the rise. If the player agreed to "Pay 10?", it now reads "Pay 30?", and with a factor of 1
  // it reads "Pay 10?" again, that is told.
  if (now != question && askAnew(same) == question) tells(late.substr(0, middle), str(question, " -> ", now));
}

}  // namespace layer::walk
