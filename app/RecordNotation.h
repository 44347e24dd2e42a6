#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "core/message.h"
#include "headless/Socket.h"

// Reads and writes records as play files have them: GS2U_BuyDungeonCountResult(m_maxFightCount 5)
namespace layer::recordNotation {

std::string_view nameOf(std::string_view record);
const RecordType& typeOf(std::string_view record);  // throws when there is none of that name
// The first record of several, up to the bracket that closes it.
std::string_view firstOf(std::string_view records);
std::vector<std::string_view> recordsIn(std::string_view records);
// Its arguments: "a(1, b(2))" has "1" and "b(2)".
std::vector<std::string_view> partsOf(std::string_view call);

// The entries of "[1, 2]"; of a text without brackets that itself, if it isn't empty.
std::vector<std::string> itemsIn(std::string_view list);
// Both look only outside of brackets and quotes.
size_t find(std::string_view text, std::string_view what);  // npos: nowhere
// The last place of any of these.
size_t findLast(std::string_view text, const std::vector<std::string_view>& whats);

// The bytes of a record with the fields that the text names. All others keep the values that they have in
// `before`.
std::string pack(const RecordType& type, std::string_view text, std::string_view before = {});
headless::Record record(std::string_view text);

std::string valueOf(const Field& field, const void* record);
// The cell of the row with that key, as text: "PetStar.NeedItem". Where a table's key is a single number, the
// last one of `key` counts. Empty when there is no such row.
std::string cell(std::string_view tableAndColumn, const std::vector<int64_t>& key);
std::string emptyCell(std::string_view tableAndColumn);  // 0, [] or "", by what that column holds

}  // namespace layer::recordNotation
