#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "core/message.h"
#include "headless/Socket.h"

// Records as play files write them: GS2U_BuyDungeonCountResult(m_maxFightCount 5)
namespace layer::recordNotation {

std::string_view nameOf(std::string_view record);
const RecordType& typeOf(std::string_view record);  // throws when there is none of that name
// The first record of several, up to the bracket that closes it.
std::string_view firstOf(std::string_view records);
std::vector<std::string_view> recordsIn(std::string_view records);
std::vector<std::string_view> partsOf(std::string_view call);  // what stands between its brackets and commas

std::vector<std::string> itemsIn(std::string_view list);  // of [1, 2]; else the text itself, if there is any
// Where that stands outside of brackets and quotes.
size_t find(std::string_view text, std::string_view what);                           // npos: nowhere
size_t findLast(std::string_view text, const std::vector<std::string_view>& whats);  // any of these

// The record's bytes, with the fields that the text names and, of the others, those that it had before.
std::string pack(const RecordType& type, std::string_view text, std::string_view before = {});
headless::Record record(std::string_view text);

std::string valueOf(const Field& field, const void* record);
// Of the row with that key, "PetStar.NeedItem"; where the table's key is a single number, the last one counts.
// Nothing when there is no such row.
std::string cell(std::string_view tableAndColumn, const std::vector<int64_t>& key);
std::string emptyCell(std::string_view tableAndColumn);  // 0 or [], as that column holds numbers or lists

}  // namespace layer::recordNotation
