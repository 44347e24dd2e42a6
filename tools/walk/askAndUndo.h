#pragma once
#include <optional>
#include <string>

#include "core/Function.h"

namespace layer::walk {

// Asks something, and then restores the memory of this process, but for the answer, and which files it has
// open. Nothing when it has thrown. It is much faster than fork(), for which the system has to copy thousands
// of pages. But a crash ends the whole process, and threads and what was written to files aren't restored.
std::optional<std::string> askAndUndo(const Function<std::string()>& ask);

}  // namespace layer::walk
