/*
 * Fetches the host's text for a key, or the caller's fallback when that comes back empty, and
 * registers the lookup under the module name manager/CfgComFunc.
 */
#include "shared/cells/ConfigTexts.h"

#include "core/Module.h"
#include "host/Texts.h"

namespace layer {
namespace ConfigTexts {

std::string textOfKey(std::string_view key, std::string_view fallback) {
  std::string text = ScriptCallHost::GetStringByName(key);
  return text.empty() ? std::string(fallback) : text;
}

}  // namespace ConfigTexts

namespace CfgComFunc = ConfigTexts;  // its name outside the layer
MODULE("manager/CfgComFunc", CfgComFunc, knownAs("GetTextStringByString", orNothing<textOfKey>))

}  // namespace layer
