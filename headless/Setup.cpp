/*
 * Looks up rows of setup data by key, and gives a fallback or empty value when no row has it.
 */
#include "host/Setup.h"
#include "schema/Host.h"

namespace ScriptCallHost {

int64_t GetGlobalSetupParam(std::string_view key, int64_t fallback) {
  auto row = globalSetupData.Get(key);
  return row ? row->Param : fallback;
}
std::string GetGlobalSetupTextParam(std::string_view key) {
  auto row = globalSetupTextData.Get(key);
  return row ? row->Param : "";
}
const List<List<int64_t>>& GetGlobalSetupTextParam2(std::string_view key) {
  // Static, so that the reference returned for a missing key stays valid.
  static const List<List<int64_t>> none{};
  auto row = globalSetupTextData.Get(key);
  return row ? row->Param2 : none;
}

}  // namespace ScriptCallHost
