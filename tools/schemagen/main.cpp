// Turns schema files into C++: plain structs, with tables that tell the codec how they are laid out.
//   schemagen LIST [OUT_FOLDER]
// The list has the path of a schema on each line. X.schema becomes X.h and X.cpp in that folder; without a
// folder the schemas are only checked. What a schema may hold:
//
//   # a comment
//   use ItemBag                                     the records of ItemBag.schema
//   record BagItem(m_id u64, m_amount)              a shape that several messages share
//   GS2U_Bag(m_items [BagItem], m_ids [], m_costs [(m_id, m_num)], m_limit (m_from, m_to), m_note text, ...)
//   LS2U_LoginQueueResult = 26700 (m_noid i32)      a message whose id is given, and not made from its name
//
//   U2GS_ChatOpen() asks -> GS2U_ChatLog(m_lines [text])          a request, and what answers it
//   U2GS_ChatSeen(m_id) asks quietly -> GS2U_ChatSeenRet          holds nobody up; its fields stand elsewhere
//   U2GS_ShopBuy(m_id) costs -> GS2U_ShopBuyRet, GS2U_ShopList    may not go out again until both have come
//
//   U2GS_PetFeed(m_id, m_num amount, m_costs amount [Food])       these two say how much, m_id says what or whom for
//
// Each field that only says how much, at what price or with what needs that word. Requests that differ only there
// buy the same thing: a yes to a question that is older than the last purchase of it buys nothing
// (core/QuestionMoment.h). Without the word another count would pass for a purchase of something else.
//
//   table ShopGoods[ID_Goods](ID, Goods, Price [[]], Pace real)     keyed by these columns, "3_17"
//
//   rows GrowthBase(ID, Name text, OrderId)                         a row that several tables share
//   table WingBase[ID] : GrowthBase
//   table PetBase[ID] : GrowthBase(OrderBy = OrderId, ...)    a column of another name, the others alike
//   record GrowthAnswer(m_err_code, m_id, m_type)
//   GS2U_PetAddStarRet : GrowthAnswer(m_err_code, m_pet_id = m_id)  only these travel, under these names
//
// Types are i8 u8 i16 u16 i32 u32 i64 u64, f32 real, flag, text, secret (a text that no log shows), lists in
// [...] and inner records in (...). A field without a type is an i64. Only records that travel have numbers
// of other widths: in tables they are i64 or real. "..." at the end stands for further fields that nobody
// reads. To read one of them in a record, name all fields ahead of it; the columns of a table are found by
// their names. What is based on a record that ends so may have more fields as well. In C++ a type that is
// based on another one is the same type, unless it has fields of its own, which need a type there; a message
// derives from its record.
#include <fstream>
#include <iostream>
#include <sstream>
#include <stdexcept>

#include "tools/schemagen/schemas.h"

namespace {

// The id of a message is a hash of its name. With this factor the fewest names of the game get the same id.
uint16_t idOf(const std::string& name, uint64_t factor = 0x6bff28886bd4764b) {
  uint64_t hash = 14695981039346656037u;
  for (unsigned char c : name) hash = (hash ^ c) * 1099511628211u;
  return std::max<uint16_t>(1, static_cast<uint16_t>(hash * factor >> 48));
}

void giveIds(Schemas& schemas) {
  std::vector<Record*> messages;
  for (auto& [stem, file] : schemas.files)
    for (auto& record : file.records)
      if (record->role == Record::message) messages.push_back(record.get());
  std::stable_partition(messages.begin(), messages.end(), [](Record* record) { return record->id; });

  std::map<uint16_t, const Record*> taken;
  std::vector<std::pair<const Record*, const Record*>> clashes;
  for (Record* record : messages) {
    if (!record->id) record->id = idOf(record->name);
    auto [holder, fresh] = taken.emplace(record->id, record);
    if (!fresh) clashes.emplace_back(record, holder->second);
  }
  std::string errors;
  for (auto [record, holder] : clashes) {
    uint16_t free = record->id;
    for (uint64_t factor = 3; taken.contains(free); factor += 2)
      free = idOf(record->name, factor * 0x9e3779b97f4a7c15);
    taken.emplace(free, record);
    errors += record->place + ": " + record->name + " has the id of " + holder->name + " (" + holder->place +
              "); players' games know the older one's: write = " + std::to_string(free) +
              " behind the newer one's name\n";
  }
  if (!errors.empty()) throw std::runtime_error(errors);
}

void findAnswers(Schemas& schemas) {
  std::map<std::string, uint16_t> ids;
  auto forEach = [&](auto does) {
    for (auto& [stem, file] : schemas.files)
      for (auto& record : file.records)
        if (record->role == Record::message) does(*record);
  };
  forEach([&](const Record& record) { ids[record.name] = record.id; });
  forEach([&](Record& request) {
    for (auto* answer : {&request.reply, &request.news}) {
      if (answer->name.empty()) continue;
      answer->id = ids[answer->name];
      if (!answer->id) throw std::runtime_error(request.place + ": no schema has the answer " + answer->name);
    }
  });
}

void writeIfChanged(const std::filesystem::path& path, const std::string& text) {
  std::ostringstream old;
  if (std::ifstream in(path); in) old << in.rdbuf();
  if (old.str() == text) return;  // otherwise all that includes it would be built again
  std::ofstream out(path);
  out << text;
  if (!out.flush()) throw std::runtime_error("can't write " + path.string());
}

}  // namespace

int main(int count, char** arguments) try {
  std::ifstream list(count > 1 ? arguments[1] : "");
  if (!list) throw std::runtime_error("schemagen LIST [OUT_FOLDER]");
  Schemas schemas;
  for (std::string line; std::getline(list, line);) {
    const std::filesystem::path path = line;
    auto [known, fresh] = schemas.paths.emplace(path.stem().string(), path);
    if (!fresh)
      throw std::runtime_error(path.string() + ": " + known->second.string() + " has the same name");
  }
  for (auto& [stem, path] : schemas.paths)
    if (!schemas.files.contains(stem)) readFile(schemas, stem);
  giveIds(schemas);
  findAnswers(schemas);

  std::map<std::string, std::string> texts;  // by file
  for (auto& [stem, file] : schemas.files) {
    texts[stem + ".h"] = header(file);
    texts[stem + ".cpp"] = layouts(file);
  }
  if (count < 3) return 0;
  const std::filesystem::path folder = arguments[2];
  std::filesystem::create_directories(folder);
  for (const auto& [name, text] : texts) writeIfChanged(folder / name, text);
} catch (const std::exception& failure) {
  std::cerr << failure.what() << "\n";
  return 1;
}
