#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "core/Function.h"

// Copies of the game in which something is tried, and the findings of all copies.
namespace layer::walk {

// A finding is known by its kind and name. To each belongs the shortest way there: "pets: press Bag, press
// Btn_Quit".
struct Finding {
  std::string kind, name;
  auto operator<=>(const Finding&) const = default;
};
using Findings = std::map<Finding, std::string>;

inline Findings found;
inline std::string wayHere;  // how this copy of the game got to where it is

void tellFinding(std::string_view kind, std::string name, std::string how = wayHere);
bool isFound(std::string_view kind, const std::string& name);
// Prints all findings but those of one kind, and returns how many they are.
int printFound(std::string_view but = {});

// Runs something, and takes back all that it changes but for its findings. False when it has thrown.
bool inCopy(const Function<void()>& run);
// The same for a question, with its answer. Nothing when it has thrown.
std::optional<std::string> askCopy(const Function<std::string()>& ask);
// Forks. In the child this returns nothing, and the child must end with answerAsCopy(); in the parent it
// returns that answer.
std::optional<std::string> forkCopy();
[[noreturn]] void answerAsCopy(std::string_view answer);
// Runs `count` tasks in processes of their own, several at once, so that none depends on another. One that
// crashes or never ends is a finding: "crash" or "endless".
void runInCopies(size_t count, const Function<void(size_t)>& run);
bool isFirstToAsk(std::string_view what);  // true only the first time that any process asks this

}  // namespace layer::walk
