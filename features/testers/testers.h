#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "core/List.h"
#include "host/Node.h"

// What the testers' panel lists, by categories.
namespace layer::testers {

struct Entry {
  std::string text = {};  // that a search looks through
  int64_t id = 0;
};

struct TesterInput {
  Node button;
  std::string typed = {};  // what stands in the panel's one field
  int64_t count = 1;       // that the tester has chosen

  std::optional<int64_t> number() const;  // nothing when something else was typed
};

struct Category {
  std::string_view name;
  List<Entry> (*entries)();
  void (*press)(const Entry& entry, const TesterInput& pressed);
  std::string (*label)(const Entry& entry) = nullptr;  // where it isn't the text
  std::string_view hint = {};                          // as it opens
};
const List<Category>& categories();

int64_t chosenCount();  // on the panel; 1 at first

// Buttons that always stand there.
List<Entry> weddings(), commands(), recharges();
void pressWedding(const Entry& entry, const TesterInput& pressed);
void pressCommand(const Entry& entry, const TesterInput& pressed);
void pressRecharge(const Entry& entry, const TesterInput& pressed);

}  // namespace layer::testers
