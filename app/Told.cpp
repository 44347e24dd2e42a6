/*
 * Looks up a record in a character's news and follows a field's path into it, from which key()
 * collects the ids and value() reads a field as text.
 */
#include "app/Told.h"

#include "app/Written.h"
#include "core/str.h"

namespace layer {

Told::Told(const Character& who, std::string_view text, std::string_view field)
    : Told(who.news().find(written::record(text)), written::record(text), field) {}

// Without news the record counts as new. `path_` is made from `news_`, which therefore has to be
// initialised first.
Told::Told(const std::string* told, const Character::Record& asNew, std::string_view field)
    : news_(told ? Character::Record{asNew.id, *told} : asNew), path_(news_.entries(Made(asNew), field)) {}

std::vector<int64_t> Told::key() const {
  std::vector<int64_t> key;
  for (const Made::Entry& one : path_) key.push_back(one.id());
  return key;
}

std::string Told::value(std::string_view field) const {
  const Shape& shape = entry().shape;
  if (field == "all") {
    // A copy loses its name, the shared shape keeps it.
    Shape unnamed = shape;
    unnamed.name = {};
    return show(unnamed, entry().at);
  }
  const Field* found = shape.find(field);
  if (!found) throw std::invalid_argument(str("no field is called ", field));
  return written::valueOf(*found, entry().at);
}

}  // namespace layer
