/*
 * Counts down the time after a guild battle and then leads the player out of the map.
 * ContestCountdown does the work: start() fixes the end from the map's settings, the Time control
 * shows what is left, and both the end of the count and the button run Leave(). The derived
 * classes replace just the screen that Leave() may open again and the panels to be covered.
 */
#include "core/timer.h"
#include "features/guild/contest/GuildContendHegemonyManager.h"
#include "features/guild/defence/GuardGuildActivityManager.h"
#include "features/wars/city/KingOfDragonCityManager.h"
#include "schema/Host.h"
#include "screens/PanelScript.h"
#include "shared/dungeons/FBManager/FBManager.h"

namespace {

// After a battle of the guilds: leads out of its map, at once if the player likes.
class ContestCountdown : public PanelScript {
  Controls controls() override {
    return {
        {"Time", countsDown(
                     "OutMapCountdown", [this] { return end_ - timer::time(); }, Node::Timer::seconds,
                     &ContestCountdown::Leave)},
        {"Btn_Leave", label("OutMapCountdown_Leave"), press(&ContestCountdown::Leave)},
    };
  }
  void start() override {
    // Used when the map has no positive SuccessWait: a setting of 20 waits 20 seconds, one of 0
    // waits 30.
    constexpr int64_t usually = 30;
    const int64_t wait = MapsettingData.Get(FBManager::map().id).orEmpty().SuccessWait;
    end_ = timer::time() + double(wait > 0 ? wait : usually);
  }
  void enable() override {
    // An empty string means there is nothing to cover, as in CityCountdown.
    if (const auto results = besides(); !results.empty()) keep(covering(scene(), 103, results));
  }
  void Leave() {
    Close();
    // The panel is closed by now, so the second function holds the address of the screen's
    // definition and not `this`.
    FBManager::goOn([] { FBManager::U2GS_RequestEnterMap(); }, [again = &card()] { again->Open(); });
  }
  virtual const Screen<>& card() const {
    return GuildContendHegemonyManager::GuildContendHegemonyCountdownPanel;
  }
  virtual std::string_view besides() const {  // all else hides
    return "GuildContendHegemonyBattleEndPanel|GuildContendHegemonyWinOrLosePanel";
  }

  double end_ = 0;
};
class DefenceCountdown final : public ContestCountdown {
  const Screen<>& card() const override { return GuardGuildActivityManager::GuardGuildCountdownPanel; }
  std::string_view besides() const override { return "YanmoBattleEndPanel|GuardGuildWinOrLosePanel"; }
};
class CityCountdown final : public ContestCountdown {
  const Screen<>& card() const override {
    return KingOfDragonCityManager::KingOfDragonCityBattleCountdownPanel;
  }
  std::string_view besides() const override { return ""; }  // its manager sees to that
};

}  // namespace

SCREEN(GuildContendHegemonyManager::GuildContendHegemonyCountdownPanel, ContestCountdown)
SCREEN(GuardGuildActivityManager::GuardGuildCountdownPanel, DefenceCountdown)
SCREEN(KingOfDragonCityManager::KingOfDragonCityBattleCountdownPanel, CityCountdown)
