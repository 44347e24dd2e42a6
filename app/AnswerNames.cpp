#include "app/AnswerNames.h"

#include "app/AnswerContext.h"
#include "app/PlayFile.h"
#include "app/RecordNotation.h"
#include "core/lookUp.h"
#include "core/str.h"

namespace layer {

namespace fs = std::filesystem;

namespace {

using Names = ServerMemory::Texts;  // by name: the text that `let` has given it; empty for all others

// All names that exist without `let`: values, fields of requests, and three that StandInServers sets.
Names ownNames() {
  Names names{{"characters", ""}, {"named so", ""}, {"port", ""}};
  for (const std::string_view name : valueNames()) names.emplace(name, "");
  for (const RecordType* type : recordTypes())
    if (!type->name().starts_with("GS2U_"))
      for (const Field& field : type->shape.fields) names.emplace(field.name, "");
  return names;
}

bool hasField(const Shape& shape, std::string_view name) {  // also in a record within it
  return std::ranges::any_of(shape.fields, [=](const Field& field) {
    const Shape* inner = field.kind == FieldKind::list ? field.item->record : field.record;
    return field.name == name || (inner && hasField(*inner, name));
  });
}

// A number, a list, a text, fields of a record, or something in braces of its own, which is checked by
// itself.
bool standsForItself(std::string_view value) {
  if (value.starts_with('{')) return recordNotation::firstOf(value) == value;
  if (value.starts_with("(m_")) return !calculationIn(value.substr(1));
  if (value.starts_with('[') || value.starts_with('"')) return true;
  value.remove_prefix(value.starts_with('-'));
  return !value.empty() && value.find_first_not_of("0123456789") == value.npos;
}

// Takes a name apart as valueOf() in AnswerContext.cpp does, and throws when a part of it means nothing. What
// stands in braces within it is known only later.
void checkValueName(std::string_view name, const Names& names) {
  auto each = [&](const auto& parts) {
    for (const std::string_view part : parts) checkValueName(part, names);
  };
  if (names.contains(name)) return;
  if (const auto calculation = calculationIn(name); calculation && !calculation->right.empty())
    return each(std::array{calculation->left, calculation->right});
  if (standsForItself(name) || name.starts_with("done ")) return;
  if (name.empty() || !std::isalpha(static_cast<unsigned char>(name[0])))
    throw std::invalid_argument(str('"', name, "\" is no value"));
  if (const size_t open = name.rfind('['); name.ends_with(']'))
    return each(std::array{name.substr(0, open), name.substr(open + 1, name.size() - open - 2)});
  for (const std::string_view word : valueNames())  // as in {item m_uid}
    if (name.starts_with(word) && name[word.size()] == ' ')
      return checkValueName(name.substr(word.size() + 1), names);
  if (const size_t of = recordNotation::find(name, " of "); of != name.npos) {
    const std::string_view field = name.substr(0, of), record = name.substr(of + 4);
    const auto called = lookUp(names, record);
    const std::string_view recordText = called ? *called : record;
    if (!recordText.empty() && recordText[0] != '{' && field != "all" &&
        !hasField(recordNotation::typeOf(recordText).shape, field))
      throw std::invalid_argument(str(recordNotation::nameOf(recordText), " has no ", field));
    return;
  }
  const std::string_view call = recordNotation::firstOf(name);
  const std::string plain =
      str(call.substr(0, call.find('(')), name.substr(call.size()));  // PetStar.NeedItem
  if (contains(plain, '{')) return;
  for (const std::string_view part : recordNotation::partsOf(call))
    if (!part.empty()) checkValueName(part, names);
  if (contains(plain, '.')) recordNotation::emptyCell(plain);  // throws when no table has that column
  else if (!names.contains(plain)) throw std::invalid_argument(str("nothing is called ", plain));
}

}  // namespace

void checkAnswerNames(const fs::path& folder) {
  auto eachLine = [&](auto does) {
    for (const fs::path& file : std::set<fs::path>(fs::directory_iterator(folder), {}))
      if (file.extension() == ".play")
        for (const auto& [number, line] : playFile::linesOf(file)) try {
            does(std::string_view(line));
          } catch (const std::exception& failure) {
            throw std::runtime_error(str(file.string(), ":", number, ": ", failure.what()));
          }
  };
  Names names = ownNames();
  eachLine([&](std::string_view line) {
    if (!line.starts_with("let ")) return;
    const size_t colon = line.find(':');
    const std::string_view name = trimmed(line.substr(4, colon - 4));
    if (!names.emplace(name, trimmed(line.substr(colon + 1))).second)
      throw std::invalid_argument(str("something else is called ", name, ", too"));
  });
  eachLine([&](std::string_view line) {
    for (const std::string_view name : namesIn(line)) checkValueName(name, names);
  });
}

}  // namespace layer
