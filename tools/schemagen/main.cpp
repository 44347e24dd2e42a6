// Turns schema files into C++: plain structs, with tables that tell the codec how they are laid out.
//   schemagen LIST [OUT_FOLDER]
// The list has the path of a schema on each line. X.schema becomes X.h and X.cpp in that folder; without a
// folder the schemas are only checked. README.md tells what a schema may hold.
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
