#pragma once
#include <initializer_list>
#include <string>
#include <string_view>

#include "core/Schema.h"
#include "core/Value.h"

namespace layer {

// Records and values as data texts; nothing ever runs one.

// How records stand in chat links and stored chats, there after "return ": {name="Mira",m_ids={[1]=5,},}
std::string normalizedText(const Shape& shape, const void* record, std::string_view prefix = {});
template <class Record>
std::string normalizedText(const Record& record, std::string_view prefix = {}) {
  return normalizedText(Record::type.shape, &record, prefix);
}

// Reads such a text back, each field into the record that has one of its name. False when it is no such
// text: then the records may hold a part of it.
struct RecordToFill {
  const Shape& shape;
  void* record;
};
bool readNormalized(std::string_view text, std::initializer_list<RecordToFill> records);

std::string serialize(const Value& value);  // throws for functions and objects
Value unserialize(std::string_view text);   // nothing when it is no such text

}  // namespace layer
