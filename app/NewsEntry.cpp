/*
 * Finds one entry in the latest record of a kind, or in the record that the text describes if none
 * was sent, and reads or writes its fields. It works on an unpacked copy of its own, so changes
 * get out only through packed().
 */
#include "app/NewsEntry.h"

#include "app/RecordNotation.h"
#include "core/str.h"

namespace layer {

NewsEntry::NewsEntry(const Character& who, std::string_view text, std::string_view field)
    : NewsEntry(who.news().find(recordNotation::record(text)), recordNotation::record(text), field) {}

// path_ points into news_, so news_ has to stay declared before it.
NewsEntry::NewsEntry(const std::string* latest, const Character::Record& asNew, std::string_view field)
    : news_(latest ? Character::Record{asNew.id, *latest} : asNew),
      path_(news_.entries(EditableRecord(asNew), field)) {}

std::vector<int64_t> NewsEntry::key() const {
  std::vector<int64_t> key;
  for (const EditableRecord::Entry& one : path_) key.push_back(one.id());
  return key;
}

std::string NewsEntry::value(std::string_view field) const {
  const Shape& shape = entry().shape;
  if (field == "all") {
    // Clears the name in a copy, as the shape itself is shared.
    Shape unnamed = shape;
    unnamed.name = {};
    return show(unnamed, entry().at);
  }
  const Field* found = shape.find(field);
  if (!found) throw std::invalid_argument(str("no field is called ", field));
  return recordNotation::valueOf(*found, entry().at);
}

}  // namespace layer
