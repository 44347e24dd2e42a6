#pragma once
#include <optional>
#include <string>

#include "core/Function.h"

namespace layer::walk {

// Asks, and takes back all that this changed: whatever this process can write to is as it was, but for the answer.
// Nothing when an exception came out of it. It is much faster than a copy of the process, for which the machine has
// to make thousands of pages; but a crash ends the process, and threads and large files aren't cared for.
std::optional<std::string> askAndUndo(const Function<std::string()>& ask);

}  // namespace layer::walk
