/*
 * Draws the two guild pages on which levels grow, with a row for each building and for each
 * science. Rows are filled from the shared guild state and from config tables keyed by id and
 * level, and they are drawn again when an event says that this state changed. A press only sends a
 * message, so a new level shows once the server's news has arrived.
 */
#include "config/columns.h"
#include "core/textAndNumbers.h"
#include "features/guild/GuildPages.h"
#include "host/Texts.h"
#include "screens/VisitListener.h"
#include "screens/restingButtons.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/Currencies.h"
#include "shared/player/Me.h"

namespace layer {

using ScriptCallHost::phrase;

namespace GuildManager {
namespace {

class Buildings final : public Page, public VisitListener {
 public:
  explicit Buildings(Page& owner) : Page(owner, "Buildings") {}

 private:
  Controls controls() override {
    return {
        {"Awards", says([] { return phrase("Guild_AddedAwards", rewardBonus()); })},
        {"Building", hidden()},
        {"List", copies(
                     "Building",
                     [] {
                       // Buildings are numbered without gaps from hall to lastBuilding, and the
                       // three loops of this class rely on that.
                       List<int64_t> all;
                       for (int64_t building = hall; building <= lastBuilding; ++building)
                         all.push_back(building);
                       return all;
                     },
                     &Buildings::draw)},
    };
  }
  void enable() override { redrawsOn(changed); }
  // Red points are marked only as the player leaves, so they stay in sight during the visit. Only
  // buildings that are red now are marked.
  void gone() override {
    for (int64_t building = hall; building <= lastBuilding; ++building)
      if (isBuildingRed(building)) markLookedAt(aBuilding + building);
  }

  // One number that changes whichever building was raised. The raise message hands it to until().
  static int64_t totalLevels() {  // of all buildings
    int64_t sum = 0;
    for (int64_t building = hall; building <= lastBuilding; ++building)
      sum = math::sum(sum, buildingLevel(building));
    return sum;
  }
  // Takes AttrAdd in pairs of attribute and value: (2, 5) and (3, 1) give the phrase Guild_Gives2
  // with 5, a comma, then Guild_Gives3 with 1. Without pairs the text is empty.
  static std::string attributesText(const GuildBuildingRow& row) {
    std::string all;
    for (const auto& [attribute, value] : rowsOf<2>(row.AttrAdd))
      all += str(all.empty() ? "" : ", ", phrase(str("Guild_Gives", attribute), value));
    return all;
  }
  void draw(Node row, int64_t building) {
    const int64_t level = buildingLevel(building);
    // At the top level the table has no row for level + 1, so next is empty and its part of the
    // row is hidden. A missing present row just gives no attributes.
    auto now = GuildBuildingData.Get(key(building, level)),
         next = GuildBuildingData.Get(key(building, level + 1));
    row.child("Name").setText(phrase(str("Guild_Building", building)));
    row.child("Level").setText(str("Lv.", level));
    row.child("Gives").setText(attributesText(now.orEmpty()));
    row.child("Next").setActive(bool(next));
    if (next) {
      const std::string more = attributesText(*next);
      // Cleared when the next level adds no attributes, so that no text from an earlier draw
      // remains.
      row.child("Next/Gives").setText(more.empty() ? "" : phrase("Guild_GivesNext", more));
      row.child("Next/Needs")
          .setText(
              building == hall ? phrase("Guild_Funds", next->NeedItem)
                               : phrase("Guild_FundsAndHall", next->NeedItem, next->HallLv));
    }
    // Hidden for those who may not raise and at the full level. If only the means are lacking it
    // is grey but still takes a press, which then tells why.
    Node raise = row.child("Btn_Raise");
    raise.setActive(isOfficer() && !nextLevel(building).isFull());
    raise.setGrey(!nextLevel(building).can());
    raise.setRedPoint(isBuildingRed(building));
    raise.child("Text").setText(phrase("Guild_Build"));
    onPressOnceRead(raise, str(level), [building] {
      // Asked again at the press, since the answer may have changed after the row was drawn.
      if (const Raise step = nextLevel(building); !step.can()) return CommonNotice::floatText(step.why);
      // Another officer may have raised it meanwhile, and the guild would pay for the level after that.
      send(
          msg::U2GS_GetMyGuildInfo{},
          After{unlessChanged(
              [building] { return buildingLevel(building); },
              [building] { send(msg::U2GS_GuildBuildingLevelUp{building}, until(totalLevels)); })});
    });
  }
};

class Sciences final : public Page {
 public:
  explicit Sciences(Page& owner) : Page(owner, "Sciences") {}

 private:
  Controls controls() override {
    return {
        {"Sum", says([] { return phrase("Guild_ScienceSum", sumOfScienceLevels()); })},
        {"Held", says([] { return phrase("Guild_Contribution", PlayerInfo::amountOf(contribution)); })},
        {"Science", hidden()},
        {"List", copies("Science", sciences, &Sciences::draw)},
    };
  }
  // The player's own contribution is watched too, because "Held" shows it.
  void enable() override { redrawsOn(redPoints, changed, contributionChanged); }

  void draw(Node row, int64_t id) {
    const int64_t level = scienceLevel(id);
    const auto& science = GuildscienceData.Get(key(id, level)).orEmpty();
    // The lower of two limits: with MaxLv 20 and a highest level of 15, a science at 15 shows
    // 15/15 and loses its button.
    const int64_t most = std::min(science.MaxLv, highestScienceLevel());
    row.child("Name").setText(phrase(str("Guild_Science", id)));
    row.child("Level").setText(str(level, "/", most));
    row.child("Locked").setText(phrase("Guild_FromLevel", science.LockLv));
    row.child("Locked").setActive(PlayerInfo::myLevel() < science.LockLv);
    Node learn = row.child("Btn_Learn");
    learn.setActive(level < most && PlayerInfo::myLevel() >= science.LockLv);
    learn.setRedPoint(isScienceRed(id));
    // The price is the second number of Needs: {7, 300} gives 300, and a shorter list gives 0.
    const int64_t price = science.Needs.size() > 1 ? science.Needs[1] : 0;
    learn.child("Text").setText(phrase("Guild_Learn", price));
    // Compares the price that was drawn with what the player holds, and sends only if that is
    // enough. The message names the science alone, not the price.
    learn.onPress([id, price, way = wayBack()] {
      if (hasAllOrShows({{contribution, price}}, "Guild_NoContribution", way))
        send(msg::U2GS_GuildScienceLevelUp{id});
    });
  }
};

}  // namespace

std::unique_ptr<Page> makeBuildings(Page& owner) { return std::make_unique<Buildings>(owner); }
std::unique_ptr<Page> makeSciences(Page& owner) { return std::make_unique<Sciences>(owner); }

}  // namespace GuildManager
}  // namespace layer
