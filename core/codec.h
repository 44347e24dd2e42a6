#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "core/Schema.h"
#include "core/Value.h"

namespace layer {

// Records as bytes. Fields follow each other in the order of the schema, numbers little-endian in the width
// that it gives, a `flag` in 8 bits. 32 bits stand ahead of a text, a list and an inner record: how many bytes
// or entries follow. What stands behind the fields that a schema names, in any record, is newer than the game,
// and is passed over.

// Throws when a number doesn't fit its field.
std::string encode(const Shape& shape, const void* record);
// False for bytes that are no such record: cut, or with counts and lengths that can't be true.
bool decode(std::string_view bytes, const Shape& shape, void* record);

template <class Record>
std::string encode(const Record& record) {
  return encode(Record::type.shape, &record);
}
template <class Record>
bool decode(std::string_view bytes, Record& record) {
  return decode(bytes, Record::type.shape, &record);
}

// Records as text, for logs and play files:
//   GS2U_ShopBuyRet(m_errorCode 0, m_goods [(m_goodsId 5)], m_note "x")
// Secrets show as (hidden). Reading changes only the fields that the text names.
std::string show(const Shape& shape, const void* record);
bool read(std::string_view text, const Shape& shape, void* record, std::string& error);

// One value as it stands in such a text, but a text without quotes. Throws when it is none.
void readValue(std::string_view text, const Field& field, void* to);

template <class Record>
std::string show(const Record& record) {
  return show(Record::type.shape, &record);
}

// Records as the list of their fields' values, for hosts that know the schemas themselves. Further
// values are passed over, too.
Value toValue(const Shape& shape, const void* record);
bool fromValue(const Value& fields, const Shape& shape, void* record);
Value toValue(const Field& field, const void* from);

// A schema in the notation of those hosts: names and type letters, "m_account,$m_infoList,z1", where the
// digit names the entry that tells what the list holds.
struct Notation {
  std::string fields;  // of a record
  std::string list;    // the letter of a list's items
  std::vector<Notation> entries;
};
Notation notation(const Shape& shape);

}  // namespace layer
