#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "core/Schema.h"
#include "core/Value.h"

namespace layer {

// Records as bytes. Fields follow each other in the order of the schema, numbers little-endian in the width
// that it gives, a `flag` in 8 bits. Ahead of a text, a list or an inner record, 32 bits tell how many bytes
// or entries follow; a record in a list has its own length ahead, too. A record may go on behind the last
// field that its schema knows: a newer server has added that, and it is passed over.

// Throws when a number doesn't fit its field.
std::string encode(const Shape& shape, const void* record);
// False if the bytes are no such record: cut short, or with impossible counts and lengths.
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

// Reads one value as it stands in such a text, except that a text has no quotes. Throws if it is none.
void readValue(std::string_view text, const Field& field, void* to);

template <class Record>
std::string show(const Record& record) {
  return show(Record::type.shape, &record);
}

// Records as lists of values, one for each field, for hosts that know the schemas themselves and pack records
// on their own. Values behind the last field are passed over, too.
Value toValue(const Shape& shape, const void* record);
bool fromValue(const Value& fields, const Shape& shape, void* record);
Value toValue(const Field& field, const void* from);

// A schema as those hosts write it: the names of all fields, then a letter for each one's type. In
// "m_account,$m_infoList,z1" the first field is a text (z), and the second a list ($) whose items the first
// of `entries` describes.
struct Notation {
  std::string fields;  // for a record
  std::string list;    // for a list: the letter of its items
  std::vector<Notation> entries;
};
Notation notation(const Shape& shape);

}  // namespace layer
