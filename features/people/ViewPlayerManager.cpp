/*
 * Fetches another player from the server and opens the view or the comparison with the answer.
 * Both go through requestPlayer, which notes the player asked for; the handler stores the answer,
 * and show() copies it into the visit, from which viewed() serves the screens. The quit functions
 * close the screens and then run the way back kept for that screen. The table of systems tells
 * what can be compared and whether it is open.
 */
#include "features/people/ViewPlayerManager.h"

#include "core/Module.h"
#include "core/elsewhere.h"
#include "core/eventHub.h"
#include "core/message.h"
#include "screens/VisitState.h"
#include "screens/closeShown.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/guides/GuideManager.h"
#include "shared/looks/PlayerLook.h"
#include "shared/notices/say.h"

namespace layer {
namespace ViewPlayerManager {
namespace {

// The answer is kept apart from the visit, so that news of another player doesn't change the
// screens already showing one.
struct State {
  int64_t asked = 0;  // the player for whom the server was asked last
  msg::GS2U_player_view answer;
};
AccountState<State> state;
struct Visit {
  msg::GS2U_player_view player;
  Callback<> back[2];  // from the view, and from the comparison
};
VisitState<Visit> visit{ViewPlayerMainPanel.name, ComparePlayersPanel.name};

// Opens in place of all screens that show, and leads back to them. That works even if these same screens show
// somebody else.
void show(bool compares, const Callback<>& back) {
  // The visit is filled after leave(), which may close these same screens, and before Open(), so
  // that they find their player. `compares` serves as the index: false is 0, true is 1.
  const WayBack way = leavingAll({[] {}, back});
  way.leave();
  visit->player = state->answer;
  visit->back[compares] = way.back;
  (compares ? ComparePlayersPanel : ViewPlayerMainPanel).Open();
}

void requestPlayer(int64_t playerId, bool compares, const Callback<>& back) {
  state->asked = playerId;
  // Only the latest request counts. If the player asks for 5 and then for 8, the reply for 5 finds
  // 8 in `asked` and neither opens a screen nor leads back.
  auto ifWanted = [playerId](auto does) {
    return [=] {
      if (state->asked == playerId && !message::isElsewhere()) does();
    };
  };
  send(
      msg::U2GS_player_view{playerId},
      {.then = ifWanted([=] { show(compares, back); }), .otherwise = ifWanted(back)});
}

// An answer that is refused or is for somebody else leaves the stored one as it was.
void GS2U_player_view(const msg::GS2U_player_view& player) {
  if (!refused(player.m_error) && answersMine(&msg::U2GS_player_view::m_player_id, state->asked))
    state->answer = player;
}
const Handlers handlers{GS2U_player_view};

// Their columns are the fields of ComparableSystem.
// clang-format off
constexpr ComparableSystem systems[] = {
    {1, 192, 168, "ShengHun", 75, "ContrastView1", true},
    {2, 137, 128, "Longying", 74, "ContrastView2", true},
    {3, 149, 139, "ShengQi", 79, "ContrastView3", true},
    {4, 48, 108, "MoChong", 17, "ContrastView4", true},
    {5, 103, 115, "ChiBang", 2, "ContrastView5", true},
    {6, 82, 112, "ZuoQi", 10, "ContrastView6", true},
    {7, 157, 147, "ShengWu", 56, "ContrastView7", true},
    {8, 144, 135, "LongSheng", 60, "ContrastView8", true},
    {9, 172, 48, "TuJian", 76, "ContrastView9", true},
    {10, 177, 52, "HunQi", 45, "ContrastView10"},
    {12, 127, 122, "ZhuangBei", 23, "ContrastView11", true},
    {13, 176, 161, "LianJin", 163, "ContrastView12"},
    {14, 142, 133, "MoJie", 24, "ContrastView13"},
    {15, 202, 172, "JiNeng", 152, "ContrastView14", true},
    {16, 202, 164, "HunJie", 82, "ContrastView15", true},
    {17, 202, 176, "ZhuangBan", 47, "ContrastView16", true},
    {18, 261, 203, "HaiSheng", 305, "ContrastView18", true},
    {19, 273, 217, "HunQi001", 292, "ContrastView19", true},
    {20, 296, 240, "TaoZhuang", 338, "Sb_text1", true},
    {21, 337, 448, "ShengZhuang", 378, "GSSZ_text1", true},
    {99, 0, 0, "QiTa", 0, "ContrastView17"},
};
// clang-format on

}  // namespace

// The ids have gaps, so they are searched for and not used as an index: 10 is found, 11 gives an
// empty result.
LookupResult<ComparableSystem> systemOf(int64_t id) {
  auto found = std::ranges::find(systems, id, &ComparableSystem::id);
  return found == std::end(systems) ? nullptr : found;
}
// Both conditions must hold, and a 0 drops its own. System 1 needs function 192 and switch 168,
// while system 99 has 0 for both and is always open.
bool ComparableSystem::isOpen() const {
  return (!functionId || !GuideManager::isLocked(functionId)) &&
         (!switchId || ServerSwitchManager::activityIsOpen(switchId));
}

const msg::GS2U_player_view& viewed() { return visit->player; }
Pattern viewedFigure() {
  // Whole division gives the step of the look: levels 0 to 4 give 0, level 5 gives 1 and level 14
  // gives 2.
  constexpr int64_t levelsOfLook = 5;  // levels of strengthening until a piece looks different
  const auto& player = viewed();
  msg::PlayerLook look{
      .m_career = player.m_career, .m_sex = player.m_sex, .m_wingCfgID = player.m_wing_cfg_id};
  for (const auto& place : player.m_equipment.m_eqps)
    for (const auto& piece : player.m_equipment.m_eqs)
      if (piece.m_equid == place.m_equid)
        look.m_eq_list.push_back({piece.m_cfg_id, place.m_intensity_lv / levelsOfLook});
  return figure(look);
}

// For id 0 nothing happens, and the caller's screen stays. Otherwise that screen closes right
// after the request, and way.back is also run if the request fails while still wanted.
void openView(int64_t playerId, const WayBack& way) {
  if (!playerId) return;
  requestPlayer(playerId, false, way.back);
  way.leave();
}
void closeView() {
  ViewPlayerAttributesPanel.Close();
  ViewPlayerMainPanel.Close();
}
void quitView() {
  closeView();
  std::exchange(visit->back[false], {})();
}

// Takes no `leave`: the caller's screens stay until the answer comes and show() leaves them.
void openComparison(int64_t playerId, Callback<> back) {
  if (!playerId) return;
  requestPlayer(playerId, true, back);
}
void closeComparison() {
  closeShown(ComparePlayersDetailPanel);
  ComparePlayersPanel.Close();
  ComparePlayersModelPanel.Close();
}
void quitComparison() {
  closeComparison();
  // The callback is taken out before it runs, so that it can't be run twice.
  std::exchange(visit->back[true], {})();
}
}  // namespace ViewPlayerManager

MODULE(
    "ui/ContrastViewPanel/ViewPlayerManager", ViewPlayerManager,
    knownAs("RequestOpenViewPlayerPanel", openView), knownAs("RequestOpenContrastViewPanel", openComparison))

}  // namespace layer
