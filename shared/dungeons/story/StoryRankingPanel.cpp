/*
 * Draws a chapter's ranking from the reply with which StoryDungeonManager opens the screen.
 */
#include "screens/PanelScript.h"
#include "shared/dungeons/story/StoryDungeonManager.h"

namespace layer {
namespace {

// Ranks the players with the most stars in a chapter.
class RankingPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", label("FB_Ranking")},
        {"List", rows([this] { return ranking_.m_info_list.size(); }, &RankingPanel::draw)},
        {"Btn_Quit", press(&RankingPanel::Close)},
    };
  }
  // The order of the reply is the ranking; nothing is sorted here, so index 0 reads as rank 1.
  void draw(Node row, int64_t index) {
    const auto& player = ranking_.m_info_list[index];
    row.child("Rank").setText(str(index + 1));
    row.child("Name").setText(player.m_playerName);
    row.child("Stars").setText(str(player.m_starNum));
  }

  // A copy of the reply, since the rows read it whenever they are drawn.
  msg::GS2U_GetChapterRankInfoResult ranking_;

 public:
  void Show(const msg::GS2U_GetChapterRankInfoResult& ranking) { ranking_ = ranking; }
};

}  // namespace

SCREEN(StoryDungeonManager::StoryRankingPanel, RankingPanel)

}  // namespace layer
