/*
 * Fills the nodes that show ladder fighters, in two layouts. showFighter writes one place of a
 * list, and showFaceToFace writes two sides of an effect through showSide. Both take a
 * msg::KingPlayer, so a msg::KingFighter goes through playerOf first. A player id of 0 marks an
 * empty place, which isOwn, nameOf and showFighter check for.
 */
#include "features/ladder/Fighter.h"

#include "core/textAndNumbers.h"
#include "host/Texts.h"
#include "shared/cells/Markup.h"
#include "shared/looks/HeadManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/player/Me.h"
#include "shared/screens/rankText.h"

namespace layer {

using ScriptCallHost::phrase;

namespace LadderManager {
namespace {

std::string rateOf(const msg::KingPlayer& player) {
  return phrase("NEW_1v1_Des50", winRate(player.m_season_fight_times, player.m_season_win_times));
}

void showSide(Node side, const msg::KingPlayer& player, FighterDetail tells) {
  constexpr double ofEffect = 0.003;
  HeadManager::createHead(
      side.child("icon"), player.m_head_id, player.m_career, player.m_head_frame, ofEffect);
  const Node texts = side.child("VFXText");
  auto write = [&](std::string_view node, std::string_view textKey, const auto& value) {
    texts.child(node).setText(phrase(textKey, value));
  };
  write("name", "NEW_1v1_Des45", Markup::inSexColour(player.m_sex, player.m_player_name));
  write("area", "NEW_1v1_Des46", player.m_server_name);
  // With FighterDetail::name the four texts below aren't touched, so they keep whatever the effect
  // holds.
  if (tells == FighterDetail::name) return;
  texts.child("winrate").setText(rateOf(player));
  write("rank", "NEW_1v1_Des48", rankText(player.m_rank));
  write("tier", "NEW_1v1_Des47", player.m_grade);
  write("power", "NEW_1v1_Des49", player.m_battle_value);
}

}  // namespace

msg::KingPlayer playerOf(const msg::KingFighter& fighter) {
  // Rank, season fights and season wins aren't set here and keep their defaults.
  return {
      .m_player_id = fighter.m_player_id,
      .m_player_name = fighter.m_name,
      .m_sex = fighter.m_sex,
      .m_career = fighter.m_career,
      .m_head_id = fighter.m_head_id,
      .m_head_frame = fighter.m_head_frame,
      .m_server_name = fighter.m_server_name,
      .m_grade = fighter.m_grade,
      .m_battle_value = fighter.m_battle_value};
}
bool isOwn(const msg::KingPlayer& player) {
  // The id must not be 0, so an empty place doesn't count as the player's own even while the
  // player's id is still 0.
  return player.m_player_id && player.m_player_id == PlayerInfo::me().id;
}
std::string winRate(int64_t fights, int64_t wins) {
  // Rounded down: 2 wins in 3 fights give 66%. Without fights it is 0%, which also avoids dividing
  // by zero.
  return str(fights > 0 ? math::floor(100 * double(wins) / double(fights)) : 0, '%');
}

std::string nameOf(const msg::KingPlayer& player) {
  return player.m_player_id ? player.m_player_name : phrase("NEW_1v1_Des89");
}
void showFighter(Node node, const msg::KingPlayer& player) {
  const bool isThere = player.m_player_id;
  constexpr double inLists = 0.78;
  node.child("Head").setActive(isThere);
  if (isThere)
    HeadManager::createHead(
        node.child("Head"), player.m_head_id, player.m_career, player.m_head_frame, inLists);
  node.child("Name").setText(
      isThere ? Markup::inSexColour(player.m_sex, player.m_player_name) : nameOf(player));
  // Empty texts are written too, so a node used before doesn't keep the server and win rate of
  // another fighter.
  node.child("Server").setText(isThere ? player.m_server_name : "");
  node.child("WinRate").setText(isThere ? rateOf(player) : "");
}

void showFaceToFace(
    Node effect, const msg::KingPlayer& own, const msg::KingPlayer& rival, FighterDetail tells) {
  if (!effect) return CommonNotice::floatText(phrase("{0} VS {1}", nameOf(own), nameOf(rival)));
  showSide(effect.child("weizhi/right"), own, tells);
  showSide(effect.child("weizhi/left"), rival, tells);
}

}  // namespace LadderManager
}  // namespace layer
