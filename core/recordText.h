#pragma once
#include <string>
#include <string_view>

#include "core/Schema.h"
#include "core/Value.h"

// Records and values as data texts; nothing ever runs one.

// How records stand in chat links and stored chats, there after "return ": {m_name="Mira",m_ids={[1]=5,},}
std::string toStringNormalize(const Shape& shape, const void* record, std::string_view prefix = {});
template <class Record>
std::string toStringNormalize(const Record& record, std::string_view prefix = {}) {
  return toStringNormalize(Record::type.shape, &record, prefix);
}

std::string serialize(const Value& value);  // throws for functions and objects
Value unserialize(std::string_view text);   // nothing when it is no such text
