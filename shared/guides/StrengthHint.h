#pragma once

#include "core/Function.h"
#include "core/List.h"
#include "core/Registered.h"

namespace layer {

// What would make the player stronger, told by the feature where they do it:
//
//   const StrengthHint hint{{.group = 6, .functionId = 137, .causes = {{20, isRed}}}};
//
// Each cause is a row of the table FastStronger, which has its text and the way there. A group is asked at
// once when StrengthenManager::checkGroup is called with its number, and several features may share
// one.
class StrengthHint : public Registered<StrengthHint> {
 public:
  using Question = Function<bool()>;
  struct Cause {
    int64_t id = 0;
    Question isDue = {};       // without one the caller of checkGroup says it
    int64_t needs = 0;         // it isn't due while this function is locked
    int64_t knownWith = 0;     // it stays as it was while this function is locked
    Function<void()> go = {};  // in place of the row's way
  };
  struct Definition {
    int64_t group = 0, functionId = 0;  // the causes are asked only while that function is open
    List<Cause> causes = {};
    Question isOpen = {};
  };
  StrengthHint(Definition definition, std::source_location at = std::source_location::current())
      : Registered(at), definition(std::move(definition)) {}

  const Definition definition;
};

}  // namespace layer
