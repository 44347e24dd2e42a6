/*
 * Keeps what the layer tells about the player's figure, so that it can be read back. Numbers go
 * through SetBaseProp into one map, texts into fields of their own, from which title() is put
 * together anew at each call.
 */
#include "headless/LocalPlayer.h"

#include "core/ModuleState.h"
#include "core/str.h"
#include "headless/GameStates.h"
#include "headless/HostAnnouncements.h"
#include "host/GameSceneManager.h"
#include "host/LocalPlayer.h"

namespace layer {
namespace {
struct State {
  std::map<std::string, int64_t, std::less<>> props;
  std::string name, guildName, partner;
};
AccountState<State> state;
}  // namespace

const std::map<std::string, int64_t, std::less<>>& headless::localPlayer::props() { return state->props; }

std::string headless::localPlayer::title() {
  // Name "Ann", guild "Oak" and partner "Bob" give "Ann <Oak> & Bob"; an empty guild or partner is
  // left out together with its signs.
  std::string title = state->name;
  if (!state->guildName.empty()) title += str(" <", state->guildName, ">");
  if (!state->partner.empty()) title += str(" & ", state->partner);
  return title;
}

void LocalPlayer::SetBaseProp(std::string_view attribute, int64_t value) {
  state->props.insert_or_assign(std::string(attribute), value);
}
void LocalPlayer::SetGuildName(std::string_view name) { state->guildName = name; }
void LocalPlayer::CreateGuard(int64_t guardId) { SetBaseProp("Guard", guardId); }

void LocalPlayer::PlayerBasePropertyChanged(int64_t index, int64_t value) { SetBaseProp(str(index), value); }
void LocalPlayer::SetCharaSuitLevel(int64_t level) { SetBaseProp("CharaSuitLevel", level); }
void LocalPlayer::SetName(std::string_view name) { state->name = name; }
void LocalPlayer::OnGuildTeamChanged() { headless::noteRequest("OnGuildTeamChanged"); }
void LocalPlayer::SetWeddingInfo(int64_t, std::string_view partner, int64_t) { state->partner = partner; }

void ScriptCallHost::CheckCurrencyResultCall(int64_t code, int64_t diamonds) {
  static constexpr std::string_view answers[] = {"", "enough", "not enough", "refused", "agreed"};
  // The code picks the word: code 2 with 30 diamonds gives "price: not enough, 30 diamonds on
  // top".
  headless::announcements().push_back(
      {headless::HostAnnouncement::price, str("price: ", answers[code], ", ", diamonds, " diamonds on top")});
}

}  // namespace layer
