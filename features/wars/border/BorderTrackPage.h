#pragma once
#include "features/wars/border/BorderInvasionManager.h"
#include "screens/Page.h"
#include "screens/VisitListener.h"
#include "shared/screens/Effect.h"

namespace layer {

// The texts in which the pages of the two tracks differ. Without `dates` the page shows those of the season.
struct TrackTexts {
  BorderInvasionManager::Points points;
  std::string_view buyToken, token, name, second, dates, goal, top, common, high;
};
inline constexpr TrackTexts conquestTrack{
    .points = BorderInvasionManager::conquest,
    .buyToken = "BJRQText117",
    .token = "BJRQText118",
    .name = "BJRQText103",
    .second = "BJRQText104",
    .dates = {},
    .goal = "BJRQText115",
    .top = "BJRQText116",
    .common = "BJRQText123",
    .high = "BJRQText124"};
inline constexpr TrackTexts honorTrack{
    .points = BorderInvasionManager::honor,
    .buyToken = "BJRQText120",
    .token = "BJRQText122",
    .name = "BJRQText131",
    .second = "BJRQText119",
    .dates = "BJRQText203",
    .goal = "BJRQText126",
    .top = "BJRQText127",
    .common = "BJRQText196",
    .high = "BJRQText197"};

// One track of rewards (BorderInvasionManager::Track). The player claims them
// here, and buys points or the token.
class BorderTrackPage final : public Page, public VisitListener {
 public:
  BorderTrackPage(Page& owner, std::string_view path, const TrackTexts& texts)
      : Page(owner, path), texts_(texts) {}

 private:
  using Track = BorderInvasionManager::Track;

  Controls controls() override;
  void disable() override;
  void gone() override;

  const Track& track() const { return BorderInvasionManager::track(texts_.points); }
  void drawStep(Node cell, int64_t index);
  void showFirstToClaim(Node list);
  void followScroll(double part);
  bool sellsPoints() const;
  bool hasPrice() const;
  void buyPoints();
  void buyToken();

  const TrackTexts& texts_;
  Effects effects_;
  double part_ = 0;  // how far the list was moved, 0 to 1
  // Places of two steps: the first to claim, to which the list was moved, and
  // the one that shows beside the list.
  int64_t front_ = -1, ahead_ = -1;
};

}  // namespace layer
