#include "app/StandIn.h"

#include "core/codec.h"
#include "core/str.h"
#include "headless/Show.h"
#include "schema/GuideManager.h"
#include "schema/LoginState.h"

using headless::Record;

namespace {

std::string_view nameOf(std::string_view record) {
  record.remove_prefix(std::min(record.find_first_not_of(' '), record.size()));
  return record.substr(0, record.find_first_of(" ("));
}

const RecordType& typeOf(std::string_view record) {
  const auto name = nameOf(record);
  if (auto type = findRecord(name)) return *type;
  std::vector<std::string> names;
  for (auto type : recordTypes()) names.emplace_back(type->name());
  throw std::invalid_argument(
      str("there is no record ", name, "; there is ", headless::closest(name, names)));
}

// The first record of the text, from its name to the bracket that closes it.
std::string_view firstOf(std::string_view records) {
  int depth = 0;
  bool quoted = false;
  for (size_t i = 0; i < records.size(); ++i) {
    char c = records[i];
    if (quoted && c == '\\') ++i;
    else if (c == '"') quoted = !quoted;
    else if (!quoted && c == '(') ++depth;
    else if (!quoted && c == ')' && --depth <= 0) return records.substr(0, i + 1);
  }
  return records;
}

// The record's bytes, with the fields that the text names and, of the others, those that it had before.
std::string pack(const RecordType& type, std::string_view text, std::string_view before = {}) {
  auto record = type.make();
  std::string error;
  if (!before.empty()) decode(before, type.shape, record.get());
  if (!read(text, type.shape, record.get(), error)) throw std::invalid_argument(error);
  return encode(type.shape, record.get());
}

// Whether the record has the fields that the text names.
bool fits(const RecordType& type, std::string_view text, std::string_view bytes) {
  return text.find('(') == text.npos || pack(type, text, bytes) == bytes;
}

std::string asText(const Shape& shape, const RecordType& type, std::string_view bytes) {
  auto record = type.make();
  return bytes.empty() || decode(bytes, type.shape, record.get()) ? show(shape, record.get()) : "";
}

std::string fieldOf(const RecordType& type, std::string_view bytes, const Field& field) {
  Shape only = type.shape;
  only.name = {};
  only.fields = {&field, 1};
  std::string text = asText(only, type, bytes);  // "(m_id 5)"
  return text.substr(field.name.size() + 2, text.size() - field.name.size() - 3);
}

// The functions that open above one level and up to another.
std::vector<int64_t> opensBetween(int64_t above, int64_t upTo) {
  std::vector<int64_t> functions;
  for (const auto& row : OpenactionData.rows())
    if (row.level > above && row.level <= upTo) functions.push_back(row.ID);
  return functions;
}

constexpr std::string_view placeholders[] = {"{m_", "{port}", "{level}", "{functions}"};
size_t findPlaceholder(std::string_view text) {
  size_t first = text.npos;
  for (auto placeholder : placeholders) first = std::min(first, text.find(placeholder));
  return first;
}

struct NotTold : std::runtime_error {
  using runtime_error::runtime_error;
};

}  // namespace

std::string StandIn::valueOf(std::string_view name, const Request& request) const {
  if (name == "port") return str(static_cast<int16_t>(game_.listener.port()));  // its field is signed
  if (name == "level") return str(level_);
  if (name == "functions") {
    std::string list;
    for (int64_t function : opensBetween(0, level_)) list += str(list.empty() ? "" : ", ", function);
    return str('[', list, ']');
  }
  if (request.type)
    if (const Field* field = request.type->shape.find(name))
      return fieldOf(*request.type, request.bytes, *field);
  if (auto told = told_.find(name); told != told_.end()) return told->second;
  throw NotTold(str("no request has told {", name, "} yet"));
}

std::vector<Record> StandIn::written(std::string_view records, const Request& request) const {
  std::string text;
  for (size_t open; (open = findPlaceholder(records)) != records.npos;) {
    size_t close = std::min(records.find('}', open), records.size() - 1);
    text += records.substr(0, open);
    text += valueOf(records.substr(open + 1, close - open - 1), request);
    records.remove_prefix(close + 1);
  }
  text += records;

  std::vector<Record> made;
  for (std::string_view rest = text; rest.find_first_not_of(' ') != rest.npos;) {
    auto record = firstOf(rest);
    const RecordType& type = typeOf(record);
    made.push_back({type.id, pack(type, record)});
    rest.remove_prefix(record.size());
  }
  return made;
}

void StandIn::send(std::string_view records) {
  for (const Record& record : written(records, {})) {
    Server& from = findRecord(record.id)->name().starts_with("LS2U_") ? login_ : game_;
    if (!from.client.open()) throw std::runtime_error("nobody is connected to that server");
    from.client.send(record.id, record.bytes);
  }
}

void StandIn::grow(int64_t level) {
  std::string news = str("PlayerBasePropertyChanged(m_index 6, m_value ", level, ")");
  for (int64_t function : opensBetween(level_, level))
    news += str(" GS2U_openFunction(m_funcID ", function, ")");
  send(news);
  level_ = level;
}

void StandIn::answer(std::string_view request, std::string_view records) {
  const RecordType& type = typeOf(request);
  try {
    written(records, {&type, {}});  // complains now, not when the request comes
  } catch (const NotTold&) {
  }
  fits(type, request, {});
  std::erase_if(answers_, [&](const Answer& other) { return other.request == request; });
  answers_.push_back({&type, std::string(request), std::string(records)});
}

void StandIn::expect(std::string_view expected) {
  const RecordType& type = typeOf(expected);
  std::string alike, others;
  for (auto request = requests_.begin(); request != requests_.end(); ++request) {
    if (request->type != &type) {
      others += str(others.empty() ? " " : ", ", request->type->name());
    } else if (fits(type, expected, request->bytes)) {
      requests_.erase(request);
      return;
    } else {
      alike += str("\n  ", asText(type.shape, type, request->bytes));
    }
  }
  if (alike.empty()) alike = others.empty() ? " nothing new" : others;
  throw std::runtime_error(str("expected that the server gets ", expected, "\nactual: it got", alike));
}

bool StandIn::update() {
  bool any = serve(login_);
  return serve(game_) || any;
}

std::vector<std::string_view> StandIn::unanswered() { return std::exchange(unanswered_, {}); }

bool StandIn::serve(Server& server) {
  if (auto client = server.listener.accept()) server.client = std::move(*client);
  bool any = false;
  while (auto record = server.client.receive()) {
    any = true;
    const RecordType* type = findRecord(record->id);
    if (!type || asText(type->shape, *type, record->bytes).empty()) continue;  // not from the game
    const Request& request = requests_.emplace_back(Request{type, std::move(record->bytes)});
    if (type->id == msg::U2GS_requestCreateName::id) level_ = 1;
    for (const Field& field : type->shape.fields)
      told_[std::string(field.name)] = fieldOf(*type, request.bytes, field);
    auto answer = std::find_if(answers_.rbegin(), answers_.rend(), [&](const Answer& one) {
      return one.type == type && fits(*type, one.request, request.bytes);
    });
    if (answer == answers_.rend()) {
      if (!contains(unanswered_, type->name())) unanswered_.push_back(type->name());
      continue;
    }
    for (const Record& reply : written(answer->records, request)) server.client.send(reply.id, reply.bytes);
  }
  return any;
}

headless::net::Traffic StandIn::traffic() const {
  return {login_.client.sent + game_.client.sent, login_.client.received + game_.client.received};
}
