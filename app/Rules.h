#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "app/Character.h"

// What the servers do to a character in answer to a request, beside the records that they send. It is written like
// a record; app/servers/README.md tells what there is.
struct Rule {
  using Words = std::vector<std::string_view>;  // between its brackets, parted at the commas

  std::string_view name;
  Character::Records (*does)(
      Character&, const Words&, const Character::Record& request);  // null: the server does it
};
const Rule* findRule(std::string_view name);  // nothing when there is none

// What the player has been told there, or what the record says: GS2U_CardSync(m_cards [(m_id 1280001)]), m_star
std::string tellsOf(const Character& who, std::string_view record, std::string_view field);

// What the player got, as the news of a fight, a task or a gift list it.
List<Cost> gainsIn(const Character::Record& news);
