/*
 * Draws the camp's state over its map and leads to the fire, the drinks, the ranks and the
 * envelopes. News of the camp, the ranks or the envelopes ends in refresh(), which may speak,
 * adjusts the size of the fire and then redraws. Which groups are visible follows from the time
 * left for feast and fight, asked anew at each drawing. Rewards for treat points are requested
 * from the server by a press on their row.
 */
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "features/guild/GuildManager.h"
#include "features/guild/bonfire/GuildBonfire.h"
#include "features/guild/camp/GuildCampManager.h"
#include "features/guild/camp/bossDamage.h"
#include "features/guild/envelopes/RedEnvelopes.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"

namespace layer {

using namespace GuildCampManager;
using ScriptCallHost::phrase;

namespace {

// Stands over the camp's map, and tells how the feast goes, then how the fight does.
class InfoPanel final : public PanelScript {
  // The groups follow one another: the countdown to the feast, the feast, then the boss once
  // feastLeft() is 0 and the fight is on. Only the treats span both feast and fight. The
  // conditions are asked when drawing, which is why the countdowns are handed redraw().
  Controls controls() override {
    return {
        {"Starts", showsWhile([] { return !isRunning() && untilFeast() > 0; }),
         countsDown("GuildStationPanel_Starts", untilFeast, Node::Timer::hours, &InfoPanel::redraw)},
        {"Feast", showsWhile([] { return feastLeft() > 0; })},
        {"Feast/Left",
         countsDown("BanquetRewardInfo_Left", feastLeft, Node::Timer::minutes, &InfoPanel::redraw)},
        {"Feast/Exp", says([] { return phrase("BanquetRewardInfo_Exp", amount(info().m_exp)); })},
        {"Feast/Coins", says([] { return phrase("BanquetRewardInfo_Coins", amount(info().m_coin)); })},
        {"Feast/Bonus", says([] {
           // The text takes the sum first, then the player's own share, then the guild's: 20 from
           // the guild and 5 of one's own are passed as 25, 5, 20.
           const auto& [all, own] = std::pair(info().m_guild_ratio, info().m_personal_ratio);
           return phrase("BanquetRewardInfo_Bonus", math::sum(all, own), own, all);
         })},
        {"Feast/Grew", says([] { return phrase("BanquetRewardInfo_Grew", guildBonusGrowth()); }),
         showsWhile([] { return guildBonusGrowth() > 0; })},
        {"Feast/Envelopes", says([] {
           return phrase(
               "BanquetRewardInfo_Envelopes", GuildManager::envelopeGoldToday(),
               GuildManager::envelopeGoldLimit());
         })},
        {"Feast/Btn_Drink", label("BanquetRewardInfo_Drink"), press(openDrinks)},
        {"Feast/Btn_Fire", label("BanquetRewardInfo_Fire"), redPoint(fireIsRed), press([this] {
           // Redraws at once, so the button's red point follows fireIsRed() without waiting for
           // news.
           walkToFire();
           redraw();
         })},

        // Rewards for treat points can be taken until the fight is over.
        {"Treats", showsWhile([] { return feastLeft() > 0 || bossIsFought(); })},
        {"Treats/Points", says([] { return phrase("BanquetRewardInfo_Points", treatPoints()); })},
        {"Treats/Awards/Award", hidden()},
        {"Treats/Awards", copies("Treats/Awards/Award", treatRewards, drawReward)},

        {"Boss", showsWhile([] { return feastLeft() == 0 && bossIsFought(); })},
        {"Boss/Left",
         countsDown("BanquetRewardInfo_BossLeft", bossTimeLeft, Node::Timer::minutes, &InfoPanel::redraw)},
        {"Boss/Btn_Ranks", label("GuildStationPanel_Ranks"), press([] { GuildBossRankPanel.Open({}); })},

        {"Btn_Bonfire", label("BanquetRewardInfo_Bonfire"),
         press([] { GuildBonfire::GuildBonfireHarvestPanel.Open(); })},
        {"Btn_Envelopes", label("RedPackage_Title"), press([] { RedEnvelopes::RedEnvelopeListPanel.Open(); }),
         redPoint([] { return RedEnvelopes::countHere() > 0; })},
        {"Btn_Leave", label("BanquetRewardInfo_Leave"), press(GuildBonfire::quitMap)},
    };
  }
  // The envelopes' event belongs here because their button carries a red point. The call at the
  // end covers whatever was known before the screen began to listen.
  void enable() override {
    for (auto event : {newInfo, updated, ranksChanged, RedEnvelopes::envelopesChanged})
      on(event, &InfoPanel::refresh);
    refresh();
  }

  static std::string amount(int64_t number) { return ScriptCallHost::GetNumberString(number); }

  // The fire grows with each stage of treat points.
  void refresh() {
    // Counts the stages reached: with rewards at 10, 20 and 30 points and 25 points so far, it is
    // 2.
    const int64_t stages = std::ranges::count_if(
        treatRewards(), [](const TreatReward& reward) { return reward.points <= treatPoints(); });
    if (fireIsRed()) speakOnce();  // first: the voice for a larger fire would keep this one from being heard
    // Stores the new stage and compares the old one, so the fire is lit only when the stage
    // differs: from 2 to 3 lights it, a further update at 3 does not. Once the feast is over,
    // fire_ is left untouched.
    if (feastLeft() > 0 && std::exchange(fire_, stages) != stages) lightFire(stages);
    redraw();
  }

  // Whether an update answers the request for a reward: gains at the fire come in the same message.
  static bool tellsRewards(const msg::GS2U_GuildCampInfoUpdate& news) {
    constexpr int64_t taken = 9;  // the number of m_award_mask
    return std::ranges::any_of(news.m_updates, [](const auto& change) { return change.m_index == taken; });
  }
  // A row is grey until its points are reached, then has a red point until the reward is taken.
  // Rows count from 0 while rewardTaken() counts from 1, so the first row asks for 1.
  static void drawReward(Node row, const TreatReward& reward, int64_t index) {
    const bool taken = rewardTaken(index + 1), reached = reward.points <= treatPoints();
    row.child("Points").setText(reward.points);
    row.child("Taken").setActive(taken);
    row.setRedPoint(reached && !taken);
    row.setGrey(!reached);
    // Copies the reward and both flags, as the row outlives this call. They stay as they were when
    // drawn, until an update draws the row again.
    row.onPress([=] {
      if (reached && !taken)
        send(msg::U2GS_GuildCampGetSatgeAward{.m_stage = reward.stage}, when<tellsRewards>());
    });
  }

  // No count of stages can be -1, so the first refresh during a feast lights the fire even at
  // stage 0.
  int64_t fire_ = -1;
  RankPage players_{*this, "Boss/Ranks", damageOf(topRanks, Ranks::players)};
  RankPage guilds_{*this, "Boss/Guilds", damageOf(topRanks, Ranks::guilds)};
};

}  // namespace

SCREEN(GuildCampManager::GuildCampInfoPanel, InfoPanel)

}  // namespace layer
