#include "core/notBuilt.h"

#include "core/ModuleState.h"
#include "core/print.h"

namespace {
ModuleState<std::set<std::pair<std::string_view, uint32_t>>> told;
}

NotBuilt notBuilt(std::source_location at) {
  if (told->emplace(at.file_name(), at.line()).second)
    print_w(str("not built yet: ", at.function_name()), {}, at);
  return {};
}
