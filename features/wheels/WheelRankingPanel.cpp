/*
 * Lists the players who have turned a wheel most, with the player's own place beside them. Both
 * come from the standing of the wheel set by Show(), and are read again when it changes.
 */
#include "features/wheels/WheelManagerPrivate.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/player/Me.h"
#include "shared/screens/RankPage.h"

namespace layer {

using namespace WheelManager;

namespace {

// Who has turned a wheel most.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Least", showsWhile([this] { return standing(id_).m_rankBase > 0; }),
         says([this] { return ScriptCallHost::phrase("RotaryPanel_RankBase", standing(id_).m_rankBase); })},
    };
  }
  void enable() override { redrawsOn(changed); }

  // Takes over ranks and order as the server told them; nothing is sorted here.
  List<Ranker> places() const {
    List<Ranker> places;
    for (const auto& player : standing(id_).m_top_list)
      places.push_back(
          {.rank = player.m_rank,
           .name = player.m_name,
           .values = {ScriptCallHost::GetNumberString(player.m_value)}});
    return places;
  }
  // Built from the player's own numbers and not looked up in the top list, so it also works for
  // somebody who isn't in it.
  Ranker myself() const {
    const Standing& mine = standing(id_);
    return {
        .rank = mine.m_rankNum,
        .name = PlayerInfo::me().name,
        .values = {ScriptCallHost::GetNumberString(mine.m_drawTimes)}};
  }

  RankPage ranks_{
      *this, "Ranks", {.places = [this] { return places(); }, .mine = [this] { return myself(); }}};
  int64_t id_ = 0;

 public:
  void Show(int64_t id) { id_ = id; }
};

}  // namespace

SCREEN(WheelRankingPanel, Panel)

}  // namespace layer
