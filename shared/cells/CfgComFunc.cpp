/*
 * Looks up a text by key through the host, with a fallback for an empty result, and registers this
 * as GetTextStringByString.
 */
#include "shared/cells/CfgComFunc.h"

#include "core/Module.h"
#include "host/Texts.h"

namespace layer {
namespace CfgComFunc {

std::string textOfKey(std::string_view key, std::string_view fallback) {
  std::string text = ScriptCallHost::GetStringByName(key);
  return text.empty() ? std::string(fallback) : text;
}

}  // namespace CfgComFunc

MODULE("manager/CfgComFunc", CfgComFunc, knownAs("GetTextStringByString", textOfKey))

}  // namespace layer
