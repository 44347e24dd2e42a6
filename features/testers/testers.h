#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "core/List.h"
#include "host/Node.h"

// The categories of the testers' panel, and what each lists.
namespace layer::testers {

struct Entry {
  std::string text = {};  // a search looks through it
  int64_t id = 0;
};

struct TesterInput {
  Node button;
  std::string typed = {};  // the text in the panel's only field
  int64_t count = 1;       // the count that the tester has chosen

  std::optional<int64_t> number() const;  // the typed number; nothing if the text isn't one
};

struct Category {
  std::string_view name;
  List<Entry> (*entries)();
  void (*press)(const Entry& entry, const TesterInput& pressed);
  std::string (*label)(const Entry& entry) = nullptr;  // what its button says, if not the entry's text
  std::string_view hint = {};                          // the tester reads it when the category opens
};
const List<Category>& categories();

int64_t chosenCount();  // the count chosen on the panel; 1 at first

// The categories with a fixed list of commands.
List<Entry> weddings(), commands(), recharges();
void pressWedding(const Entry& entry, const TesterInput& pressed);
void pressCommand(const Entry& entry, const TesterInput& pressed);
void pressRecharge(const Entry& entry, const TesterInput& pressed);

}  // namespace layer::testers
