#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "core/Function.h"

// What a walk finds, and the copies of the game that it finds it in.
namespace layer::walk {

// What was found, by kind and name, and the way there: "pets: press Bag, press Btn_Quit".
struct Finding {
  std::string kind, name;
  auto operator<=>(const Finding&) const = default;
};
using Findings = std::map<Finding, std::string>;

inline Findings found;
inline std::string wayHere;  // to where this copy of the game is

void tellFinding(std::string_view kind, std::string name, std::string how = wayHere);
bool isFound(std::string_view kind, const std::string& name);
int printFound(std::string_view but = {});  // all but that kind; gives how many there are

// Tries something in a copy of the game, which then is forgotten but for what it found. False when that has thrown.
bool inCopy(const Function<void()>& run);
// What is answered there; nothing when that has thrown.
std::optional<std::string> askCopy(const Function<std::string()>& ask);
// Both go on from here. A copy gets nothing, and has to answer in the end; here this gives what it has answered.
std::optional<std::string> askOneself();
[[noreturn]] void answerAsCopy(std::string_view answer);
// Does so many things, several at once and each by itself, so that none depends on who was first. One that crashes or
// doesn't end is found as "crash" or "endless", by the way there.
void runInCopies(size_t count, const Function<void(size_t)>& run);
bool isFirst(std::string_view what);  // to be asked here, of all copies

}  // namespace layer::walk
