#pragma once

#include "core/Function.h"
#include "core/List.h"
#include "core/Registered.h"

namespace layer {

// A hint at something that would make the player stronger now. The feature in which they can do it
// declares it:
//
//   const StrengthHint hint{{.group = 6, .functionId = 137, .causes = {{20, isRed}}}};
//
// A cause has the id of a row in FastStronger, with the text of the hint and the jump to its screen. No other
// cause in the sources may have that id. StrengthenManager::checkGroup asks all causes of a group at once.
// Several features may share a group, from 1 to StrengthenManager::groups.
class StrengthHint : public Registered<StrengthHint> {
 public:
  using Question = Function<bool()>;
  struct Cause {
    int64_t id = 0;
    Question isDue = {};  // empty: the caller of checkGroup says whether it is due
    int64_t needs = 0;    // while this function is locked, the hint isn't due
    // While this function is locked, isDue isn't asked, and the hint stays as it was.
    int64_t knownWith = 0;
    Function<void()> go = {};  // replaces the jump of the row
  };
  struct Definition {
    int64_t group = 0, functionId = 0;  // the causes are only asked while this function is open
    List<Cause> causes = {};
    Question isOpen = {};  // a further condition for asking them
  };
  StrengthHint(Definition definition, std::source_location at = std::source_location::current())
      : Registered(at), definition(std::move(definition)) {}

  const Definition definition;
};

}  // namespace layer
