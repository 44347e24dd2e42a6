/*
 * Answers a gem's attributes from a table that setGem() fills by type and quality, where a later
 * call replaces the earlier entry; a gem without an entry has no attributes.
 */
#include "headless/Gems.h"

#include "core/ModuleState.h"

namespace layer {
namespace {
ModuleState<std::map<std::pair<int64_t, int64_t>, std::map<int64_t, int64_t>>> gems;
}

void headless::setGem(int64_t type, int64_t quality, std::map<int64_t, int64_t> attributes) {
  (*gems)[{type, quality}] = std::move(attributes);
}

std::map<int64_t, int64_t> ScriptCallHost::GetGemBaseAttribute(int64_t, int64_t type, int64_t quality) {
  auto found = gems->find({type, quality});
  return found == gems->end() ? std::map<int64_t, int64_t>() : found->second;
}

}  // namespace layer
