#pragma once
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "app/Character.h"
#include "host/Clock.h"

namespace layer {

// What the servers remember for all answers.
struct ServerMemory {
  using Texts = std::map<std::string, std::string, std::less<>>;
  Texts namedTexts;    // written with `let NAME: TEXT`, by name
  Texts latestFields;  // by name of a field: its value in the latest request that had it
  std::vector<std::string> newcomerRecords;  // the records in remember(...), as somebody new gets them
};

// All that is needed to work out one answer: the request or event, its player, its time, and how to send.
struct AnswerContext {
  const ServerMemory& serverMemory;
  Character* player = nullptr;  // nullptr until somebody has entered the game
  Character::Record request = {};
  // Seconds since 1970. Hours that passed while the player was away are answered later, as of their own time.
  double time = Clock::Now();
  std::string one = {};   // what {one} stands for: the entry of its list that each() has reached
  bool isSilent = false;  // records only change what is kept of the player, and aren't sent
  // The answer itself tells what purse and bags hold by now. Otherwise the goods that its records list are
  // added to them.
  bool tellsGains = false;

  std::function<void(const Character::Record& news)> send = {};
  // Carries out an answer after `seconds`. One that is owed is kept until then, whatever happens; any other
  // one is dropped when the player asks the same again or leaves the game.
  std::function<void(double seconds, std::string_view answer, std::string_view one, bool isOwed)> later = {};
  // Whether this answer waits for its time already, after an earlier request of the same kind.
  std::function<bool(std::string_view answer)> isDue = [](std::string_view) { return false; };
  // Drops the answers that wait after requests of this kind, but for those that are owed.
  std::function<void()> never = [] {};

  Character& who() const;  // the player; throws as long as nobody has entered the game
};

// The text with values in place of names in braces, such as {m_count}. See app/servers/README.md.
std::string filled(std::string_view text, const AnswerContext& context);

bool isTrue(std::string_view value);  // false for 0, "false", an empty text and an empty list

// A calculation, split at the operator that is applied last: "m_count + 1", "power / 200", "m_level > 5",
// "m_type is 2".
struct Calculation {
  std::string_view left, operation, right;
};
std::optional<Calculation> calculationIn(std::string_view name);

// All that stands in braces, with what braces within these hold.
std::vector<std::string_view> namesIn(std::string_view text);
// "level", "opens", "loot" ...: all names of values but those of fields and of cells in tables
std::vector<std::string_view> valueNames();

}  // namespace layer
