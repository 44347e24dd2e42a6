#pragma once
#include <filesystem>

namespace layer {

// Checks all names in the servers' files of that folder. Throws, with file and line, when two things have one
// name, or when a name in braces can never mean anything.
void checkAnswerNames(const std::filesystem::path& folder);

}  // namespace layer
