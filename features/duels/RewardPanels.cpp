/*
 * Lists what a season's ranking places and divisions earn, for duels and for the ring with one
 * shared panel. The panel knows neither of them: it calls a function that builds a Season from the
 * manager's current data and the config tables, and turns that into reward bands. The open tab
 * decides which bands are listed and also what the player's own line says. Since a Season is built
 * anew for each use, a redraw after either manager's change is enough to bring the screen up to
 * date.
 */
#include "config/MapAi.h"
#include "config/columns.h"
#include "core/lookUp.h"
#include "features/achievements/PlayerTitleManager.h"
#include "features/duels/RingFightManager.h"
#include "features/duels/duels.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/activities/Schedule.h"
#include "shared/activities/WorldServer.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/RewardBands.h"
#include "shared/screens/rankText.h"

namespace layer {

using duels::Division;
using ScriptCallHost::phrase;

namespace {

// What the screen of rewards has to know of a season of duels or of the ring.
struct Season {
  int64_t score = 0, rank = 0, division = 0;  // the player's; division is its id
  bool isForAll = false;                      // the ranking lists players of several servers
  // A reference to the table's rows, as the pointers in divisions are. A Season owns none of them,
  // so the tables must outlive it.
  const List<RingBandRow>& places;
  List<const RingOfficeRow*> divisions = {};  // the lowest division first
  Division (*divisionOf)(int64_t id);
  int64_t (*tier)(const List<List<int64_t>>& tiers);
  // marksBound keeps the bound mark on the item cells. hasTitlesByTier says that a place's titles
  // are chosen by reward tier; otherwise the first one counts.
  bool marksBound = false, hasTitlesByTier = false;
};

// The pointers lead into the container that is passed, so it must not be a temporary. Its row type
// may differ as long as the address converts to a RingOfficeRow pointer.
List<const RingOfficeRow*> rowPointers(const auto& divisions) {
  List<const RingOfficeRow*> rows;
  for (const auto& row : divisions) rows.push_back(&row);
  return rows;
}

// The rewards at the end of a season: one tab lists them by place in the ranking, the other by division.
class RewardPanel : public PanelScript {
 protected:
  explicit RewardPanel(Season (*season)()) : season_(season) {}

 private:
  Controls controls() override {
    return {
        {"Title", label("YiWeiYi_Desc25")},
        {"Btn_Quit", press(&RewardPanel::Close)},
        {"Btn_Places", label("YiWeiYi_Desc31"), onWhile([this] { return !ofDivisions_; }),
         press([this] { turn(false); })},
        {"Btn_Offices", label("YiWeiYi_Desc30"), onWhile([this] { return ofDivisions_; }),
         press([this] { turn(true); })},
        {"Places/Place", label("Barlogs_Desc39")},
        {"Places/Awards", label("YiWeiYi_Desc16")},
        {"Offices/Office", label("YiWeiYi_Desc27")},
        {"Offices/Needed", label("YiWeiYi_Desc28")},
        {"Offices/Awards", label("YiWeiYi_Desc29")},

        {"Own", says([this] { return phrase(ofDivisions_ ? "YiWeiYi_Desc30" : "Arena_NewDesc34"); })},
        {"Own/Standing", says(&RewardPanel::standing)},
        {"Own/Score", says([this] { return str(phrase("KF_Text4"), season_().score); })},
        {"Own/Awards", label("YiWeiYi_Desc26"), showsWhile([this] { return !ownRewards().empty(); })},
        {"Own/Awards/Items", itemCells([this] { return ownRewards(); })},
    };
  }
  void awake() override { turn(false); }
  // The panel serves both seasons and doesn't know which one it shows, so it listens to both
  // managers.
  void enable() override { redrawsOn(DuelManager::changed, RingFightManager::changed); }
  void turn(bool ofDivisions) {
    // Has to be set before redraw(), because the tab buttons and the player's own line read it.
    ofDivisions_ = ofDivisions;
    places_.turnOn(!ofDivisions);
    offices_.turnOn(ofDivisions);
    redraw();
  }

  std::string standing() const {
    const Season season = season_();
    if (!ofDivisions_) return phrase(season.isForAll ? "KF_Text9" : "KF_Text11", rankText(season.rank));
    const std::string division = season.divisionOf(season.division).name;
    return phrase("KF_Text3") + (division.empty() ? phrase("no") : division);
  }

  List<ItemCellData> ownRewards() const {
    // Builds the bands of the open tab and takes the player's own from them, so this line can't
    // differ from the list. Without such a band the result is empty, which hides "Own/Awards".
    const List<RewardBand> bands = ofDivisions_ ? divisions() : places();
    auto mine = lookUpIf(bands, &RewardBand::isMine);
    return mine ? mine->rewards : List<ItemCellData>();
  }
  static List<ItemCellData> rewards(
      const Season& season, const List<List<int64_t>>& tiers, const List<List<int64_t>>& rows) {
    List<ItemCellData> cells = CommonUI::rewards(rows, season.tier(tiers));
    // Clears the mark on these copies; the tables stay as they are.
    if (!season.marksBound)
      for (auto& cell : cells) cell.m_bind = 0;
    return cells;
  }
  // A row of rewards is for all places from its CondPara up to the one before the next row's.
  List<RewardBand> places() const {
    const Season season = season_();
    List<RewardBand> bands;
    for (int64_t i = 0; i < season.places.size(); ++i) {
      const RingBandRow& row = season.places[i];
      const int64_t first = row.CondPara;
      RewardBand band{.id = i, .rewards = rewards(season, row.OrderReward, row.Award)};
      // The last row has no upper end and takes in the ranks from its first place on. A rank of 0
      // lies in no band as long as the table starts at place 1.
      if (i + 1 == season.places.size()) {
        band.range = phrase("YiWeiYi_Desc24", first);
        band.isMine = season.rank >= first;
      } else {
        // With CondPara 1, 2 and 4 the bands are place 1, places 2 to 3, and 4 onwards. If two
        // rows share a CondPara of 4, last would be 3; max() lifts it to 4, so the first of them
        // stands for one place.
        const int64_t last = std::max(first, season.places[i + 1].CondPara - 1);
        band.range = last > first ? phrase("YiWeiYi_Desc23", first, last) : phrase("YiWeiYi_Desc22", first);
        band.isMine = first <= season.rank && season.rank <= last;
      }
      bands.push_back(std::move(band));
    }
    return bands;
  }
  List<RewardBand> divisions() const {
    const Season season = season_();
    List<RewardBand> bands;
    // Runs backwards to put the highest division on top. The index is signed, so an empty table
    // starts at -1 and gives no bands.
    for (int64_t i = season.divisions.size() - 1; i >= 0; --i) {
      const RingOfficeRow& row = *season.divisions[i];
      const bool isHighest = i + 1 == season.divisions.size();
      // The upper end is one point below the next division's Param3: with 1000 here and 1500 there
      // the band reads 1000 to 1499. The id is that of the row, not an index as in places(); the
      // emblem is looked up by it.
      bands.push_back(
          {.id = row.ID,
           .range = isHighest ? phrase("YiWeiYi_Desc38", row.Param3)
                              : phrase("YiWeiYi_Desc39", row.Param3, season.divisions[i + 1]->Param3 - 1),
           .rewards = rewards(season, row.OrderReward, row.QuarterAward),
           .isMine = row.ID == season.division});
    }
    return bands;
  }

  void drawTitle(Node row, const RewardBand& band) const {
    const Season season = season_();
    // Works because places() stores the row's index as the id of the band.
    const RingBandRow& place = season.places[band.id];
    int64_t title = 0;
    // For pairs {1, 501} and {2, 502} in tier 2, a season with titles by tier gives 502, another
    // gives 501. If no pair fits, the title stays 0.
    for (const auto& [tier, titleId] : rowsOf<2>(place.TitleID))
      if (season.hasTitlesByTier ? tier == season.tier(place.OrderReward) : !title) title = titleId;
    PlayerTitleManager::showTitle(row.child("TitleImage"), title);
  }

  Season (*const season_)();
  bool ofDivisions_ = false;
  RewardBands places_{
      *this, "Places", [this] { return places(); },
      [this](Node row, const RewardBand& band) { drawTitle(row, band); }};
  RewardBands offices_{
      *this, "Offices", [this] { return divisions(); },
      [this](Node row, const RewardBand& band) {
        duels::showEmblem(row.child("Emblem"), season_().divisionOf(band.id));
      }};
};

Season duelSeason() {
  // Before the server has answered this is an empty record, so the screen can be drawn without a
  // season.
  const auto& now = DuelManager::season().orEmpty();
  return {
      .score = now.m_score,
      .rank = now.m_rank,
      .division = now.m_office,
      .isForAll = WorldServerManager::isSharedMap(MapAi::duel1v1),
      .places = Fight1V1RankingData.rows(),
      .divisions = rowPointers(Fight1V1BaseData.rows()),
      .divisionOf = DuelManager::division,
      .tier = [](const List<List<int64_t>>& tiers) { return CommonUI::rewardTier(tiers, MapAi::duel1v1); },
      .marksBound = true,
      .hasTitlesByTier = true};
}
// Leaves marksBound and hasTitlesByTier at false: ring rewards lose their bound mark, and the
// first title of a place is shown.
Season ringSeason() {
  const auto& now = RingFightManager::season().orEmpty();
  return {
      .score = now.m_score,
      .rank = now.m_rank,
      .division = now.m_office,
      .isForAll = WorldServerManager::isOpenWorldServer(),
      .places = FightRankNewData.rows(),
      .divisions = rowPointers(FightBaseNewData.rows()),
      .divisionOf = RingFightManager::division,
      .tier = DuelManager::rewardTier};
}

struct DuelRewards final : RewardPanel {
  DuelRewards() : RewardPanel(duelSeason) {}
};
struct RingRewards final : RewardPanel {
  RingRewards() : RewardPanel(ringSeason) {}
};

}  // namespace

SCREEN(DuelManager::DuelRewardPanel, DuelRewards)
SCREEN(RingFightManager::RingFightRewardPanel, RingRewards)

}  // namespace layer
