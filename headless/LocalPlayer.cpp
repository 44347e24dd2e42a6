#include "headless/LocalPlayer.h"

#include "core/ModuleState.h"
#include "host/LocalPlayer.h"

namespace {
struct State {
  std::map<std::string, int64_t, std::less<>> props;
  std::string guildName;
};
ModuleState<State> state;
}  // namespace

const std::map<std::string, int64_t, std::less<>>& headless::localPlayer::props() { return state->props; }
const std::string& headless::localPlayer::guildName() { return state->guildName; }

void LocalPlayer::SetBaseProp(std::string_view attribute, int64_t value) {
  state->props.insert_or_assign(std::string(attribute), value);
}
void LocalPlayer::SetGuildName(std::string_view name) { state->guildName = name; }
void LocalPlayer::CreateGuard(int64_t guardId) { SetBaseProp("Guard", guardId); }
