#include "headless/LocalPlayer.h"

#include "core/ModuleState.h"
#include "host/LocalPlayer.h"

namespace {
struct State {
  std::map<std::string, int64_t, std::less<>> props;
};
ModuleState<State> state;
}  // namespace

const std::map<std::string, int64_t, std::less<>>& headless::localPlayer::props() { return state->props; }

void LocalPlayer::SetBaseProp(std::string_view attribute, int64_t value) {
  state->props.insert_or_assign(std::string(attribute), value);
}
void LocalPlayer::CreateGuard(int64_t guardId) { SetBaseProp("Guard", guardId); }
