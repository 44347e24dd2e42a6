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

// What answers know besides the request.
struct ServerMemory {
  using Texts = std::map<std::string, std::string, std::less<>>;
  Texts namedTexts;                          // by let
  Texts latestFields;                        // the latest value of each field in any request
  std::vector<std::string> newcomerRecords;  // what remember() tells somebody new
};

// A request that is being answered, or news that answers itself.
struct AnswerContext {
  const ServerMemory& serverMemory;
  Character* player = nullptr;  // nothing as long as nobody has entered the game
  Character::Record request = {};
  double at = Clock::Now();  // an hour that went by while the player was away has its own time
  std::string one = {};      // of the list through which each() goes
  bool isSilent = false;     // the player isn't told
  bool tellsGains =
      false;  // in purse and bags; else what the news say that the player got arrives there by itself

  std::function<void(const Character::Record& news)> send = {};
  // What is owed waits for the player when they leave the game; all else ends then.
  std::function<void(double seconds, std::string_view answer, std::string_view one, bool isOwed)> later = {};
  // Whether that comes later already, because of such a request.
  std::function<bool(std::string_view answer)> isDue = [](std::string_view) { return false; };
  std::function<void()> never = [] {};  // all that was to come later because of such requests

  Character& who() const;  // throws when there is nobody
};

// The text with values in place of its braces, {m_count}. app/servers/README.md tells what there is.
std::string filled(std::string_view text, const AnswerContext& context);

bool isTrue(std::string_view value);  // a number, a flag or a list

// A sum, a product or a comparison, parted where it is reckoned last: m_count + 1, power / 200, m_level > 5, m_type is 2
struct Calculation {
  std::string_view one, sign, other;
};
std::optional<Calculation> calculationIn(std::string_view name);

std::vector<std::string_view> namesIn(std::string_view text);  // in braces, also within others
std::vector<std::string_view> valueNames();                    // of those that are neither fields nor cells

}  // namespace layer
