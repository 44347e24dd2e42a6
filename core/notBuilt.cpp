/*
 * Works from the caller's source_location alone: the function's name decides whether the player
 * sees a float text, and file and line decide whether the warning is new.
 */
#include "core/notBuilt.h"

#include "core/ModuleState.h"
#include "core/print.h"
#include "host/Notices.h"
#include "host/Texts.h"

namespace {

ModuleState<std::set<std::pair<std::string_view, uint32_t>>> told;

// "void ShopManager::OpenShopManager(int64_t, Callback<>)"
bool opensScreen(std::string_view function) {
  auto name = function.substr(0, function.find('('));
  // Without a colon rfind gives npos, and npos + 1 is 0, so nothing is cut off.
  name.remove_prefix(name.rfind(':') + 1);
  constexpr std::string_view starts[] = {
      "Open", "RequestOpen", "GoVip", "GetShopGoods"};  // those to choose from
  return std::ranges::any_of(starts, [&](auto start) { return name.starts_with(start); });
}

}  // namespace

NotBuilt notBuilt(std::source_location at) {
  if (opensScreen(at.function_name())) ScriptCallHost::ShowFloatText(ScriptCallHost::String("AutoExport613"));
  if (told->emplace(at.file_name(), at.line()).second)
    print_w(str("not built yet: ", at.function_name()), {}, at);
  return {};
}
