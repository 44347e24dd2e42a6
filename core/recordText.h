#pragma once
#include <initializer_list>
#include <string>
#include <string_view>

#include "core/Schema.h"
#include "core/Value.h"

namespace layer {

// Writes and reads records and values in a notation that looks like program code. Such a text is never run.

// A record as it stands in chat links and stored chats: {m_name="Mira",m_ids={[1]=5,},}. There `prefix` is
// "return ".
std::string normalizedText(const Shape& shape, const void* record, std::string_view prefix = {});
template <class Record>
std::string normalizedText(const Record& record, std::string_view prefix = {}) {
  return normalizedText(Record::type.shape, &record, prefix);
}

// Reads such a text, with its "return ". Each value goes into every record that has a field of its name.
// False: it is no such text; the records may already hold a part of it.
struct RecordToFill {
  const Shape& shape;
  void* record;
};
bool readNormalized(std::string_view text, std::initializer_list<RecordToFill> records);

std::string serialize(const Value& value);  // throws for functions and objects
Value unserialize(std::string_view text);   // empty if it is no such text

}  // namespace layer
