/*
 * Draws the page of a donation activity, decides its red dot and answers items that are pushed to
 * the player. The terms come from the activity, the player's sum and the rewards reached from the
 * player's record. The isDue functions and reachedValue judge a reward for the dot, the lines and
 * the news alike, so these agree with each other. Claims and donations both end in requestAction.
 * A pushed item takes another path: donationOf looks for a running activity that accepts it, and
 * the hub opens there.
 */
#include "core/timeText.h"
#include "features/promotions/ActivityPage.h"
#include "features/promotions/PromotionCenterManagerPrivate.h"
#include "host/PlayerPrefs.h"
#include "host/Texts.h"
#include "schema/ItemBags.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/buying/GoodsPurchase.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/items/PushedKind.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/Me.h"

namespace layer {

using namespace PromotionCenterManager;
using ScriptCallHost::phrase;

// Players donate an item. There are rewards for what each player gives, and for what all players give
// together. The latter can be claimed, or are a bonus for everybody that lasts for a while.
namespace {

constexpr int64_t type = 127;

using Terms = std::decay_t<decltype(Activity().m_donate_roulette[0])>;
using Way = std::decay_t<decltype(Terms().m_consWay[0])>;
using Own = std::decay_t<decltype(Terms().m_playerCond[0])>;
using Shared = std::decay_t<decltype(Terms().m_serverCond[0])>;
using Mine = std::decay_t<decltype(Player().m_player_donate[0])>;

// An activity without terms gives an empty record that lives as long as the program. So callers
// may keep the reference and loop over its lists without a test.
const Terms& termsOf(const Activity& activity) {
  static const Terms none;
  return activity.m_donate_roulette.empty() ? none : activity.m_donate_roulette[0];
}
const Mine& mineOf(const Player& player) {
  static const Mine none;
  return player.m_player_donate.empty() ? none : player.m_player_donate[0];
}

// Ways to donate
constexpr int64_t givesItems = 1;
// With 25 of the item in the bag and 10 needed for each donation, 25 / 10 gives 2. The test for
// m_param2 also keeps a cost of 0 away from the division.
int64_t timesThatFit(const Way& way) {
  if (way.m_way != givesItems || way.m_param2 <= 0) return 0;
  return ItemBags::countOf(way.m_param1) / way.m_param2;
}

// Rewards for the player's own donations, or for those of all players. A claim tells which in m_list.
enum Whose : int64_t { own, shared };

// Without the test for a record, a reward with m_param 0 would count as due against the empty one
// that mineOf returns.
bool isDue(const Own& reward, const Player& player) {
  return !player.m_player_donate.empty() && reward.m_param <= mineOf(player).m_player_sum &&
         !contains(mineOf(player).m_player_awards, reward.m_index);
}
// What the server tells of a reward for all. If it can be claimed: 1 while it waits, 0 once it was taken. If
// it is a bonus: the time since which it lasts. Nothing: the players haven't reached it yet.
std::optional<int64_t> reachedValue(const Shared& reward, const Player& player) {
  for (const auto& [index, value] : mineOf(player).m_server_awards)
    if (index == reward.m_index) return value;
  return {};
}
constexpr int64_t toTake = 1;
// value_or(0) treats a reward that isn't reached like one that was taken: neither can be claimed.
bool isDue(const Shared& reward, const Player& player) {
  return reward.m_type == toTake && reachedValue(reward, player).value_or(0);
}
// Returns 0 for rewards to claim and for a bonus that isn't reached; callers compare with the
// present time, so 0 counts as over. A bonus reached at 1000 with an m_value of 600 lasts until
// 1600.
double lastsUntil(const Shared& reward, const Player& player) {
  const auto since = reward.m_type == toTake ? std::nullopt : reachedValue(reward, player);
  return since ? double(*since) + double(reward.m_value) : 0;
}

ActivityKind::Dot dot(const Activity& activity, const Player& player) {
  // The dot also shows while the bag holds enough for one donation, even if no reward waits. The
  // generic lambda picks the right isDue for each of the two lists.
  const Terms& terms = termsOf(activity);
  auto due = [&](const auto& reward) { return isDue(reward, player); };
  return {
      .red = std::ranges::any_of(terms.m_consWay, timesThatFit) ||
             std::ranges::any_of(terms.m_serverCond, due) || std::ranges::any_of(terms.m_playerCond, due)};
}

List<ItemCellData> itemsOfClaim(const Activity& activity, const msg::ActivityAction& claim) {
  // The index alone doesn't tell which list is meant, so m_list has to choose first.
  const Terms& terms = termsOf(activity);
  return claim.m_list == shared ? cellsOf(terms.m_serverCond, &Shared::m_index, claim.m_index)
                                : cellsOf(terms.m_playerCond, &Own::m_index, claim.m_index);
}

// A reward that all players have reached is marked as new once a day, for as long as it lasts.
std::string newsKey(const Shared& reward) {
  // The day is part of the key, so yesterday's mark no longer matches and needs no reset. The
  // player's id keeps accounts on the same device apart.
  return str("DonationServerRewardInTime", reward.m_index, PlayerInfo::me().id, timer::daysSinceOpening());
}
bool canBeNews(const Shared& reward, const Player& player) {
  return isDue(reward, player) || lastsUntil(reward, player) > timer::time();
}

// PlayerPrefs remembers across visits that a reward was shown as new; news_ remembers which ones
// were new at this visit. lines() reads only news_.
class Panel final : public ActivityPage {
  List<Line> lines() override {
    List<Line> lines;
    for (const Own& reward : termsOf(activity()).m_playerCond) {
      const bool isTaken = contains(mineOf(player()).m_player_awards, reward.m_index);
      // The list `own` goes along with the claim, and itemsOfClaim reads it from there to find the
      // items.
      lines.push_back(
          {.text = phrase("PromotionDonation_Own", reward.m_param),
           .items = cellsOf(reward.m_itemList),
           .button = takeButton(
               isDue(reward, player()), isTaken, actionCallback(Action::claim, reward.m_index, 1, own))});
    }
    for (const Shared& reward : termsOf(activity()).m_serverCond) {
      Line line{
          .text = phrase("PromotionDonation_Shared", reward.m_index), .items = cellsOf(reward.m_itemList)};
      // canBeNews is asked again because the reward may have been taken, or the bonus may have
      // ended, since looked() noted it.
      if (contains(news_, reward.m_index) && canBeNews(reward, player()))
        line.text = phrase("PromotionDonation_News", line.text);
      // An empty optional doesn't equal 0, so a reward that isn't reached yet isn't shown as
      // taken.
      if (reward.m_type == toTake)
        line.button = takeButton(
            isDue(reward, player()), reachedValue(reward, player()) == 0,
            actionCallback(Action::claim, reward.m_index, 1, shared));
      else if (const double end = lastsUntil(reward, player()); end > timer::time())
        line.progress = phrase("PromotionPage_Until", timer::shortDateAndTime(end));
      lines.push_back(std::move(line));
    }
    return lines;
  }

  List<Button> buttons() override {
    List<Button> buttons;
    for (const Way& way : termsOf(activity()).m_consWay) {
      if (way.m_way != givesItems) continue;
      // If this is 0 the button stays, but gets an empty callback.
      const int64_t most = timesThatFit(way);
      buttons.push_back(
          {phrase("PromotionDonation_Give", ItemDisplay::itemName(way.m_param1)),
           most ? donationCallback(way, most) : Callback<>(), most > 0});
    }
    return buttons;
  }
  Callback<> donationCallback(const Way& way, int64_t most) const {
    // The lambda holds copies of the id and the way, so it doesn't depend on the record from which
    // the page was drawn.
    return [id = id(), way, most] {
      GoodsPurchase::DonationSelectPanel.Open(
          {.item = {.m_itemId = way.m_param1, .m_itemNum = way.m_param2},
           .buyText = phrase("PromotionDonation_Donate"),
           .most = most,
           .buy = unlessChanged(
               [id, way] {
                 // Compares the whole way, not just its item: if the cost went from 10 to 20
                 // meanwhile, the amounts in the dialog would be wrong. An activity that is gone
                 // has empty terms and so counts as changed. The qualified name is needed because
                 // the page's own activity() hides the function.
                 return contains(termsOf(PromotionCenterManager::activity(id).orEmpty()).m_consWay, way);
               },
               [id, way](int64_t count) { return requestAction(id, Action::donate, way.m_param1, count); })});
    };
  }
  Controls others() override {
    return {
        {"Total", says([this] { return phrase("PromotionDonation_Total", mineOf(player()).m_player_sum); })}};
  }

  void looked() override {
    for (const Shared& reward : termsOf(activity()).m_serverCond)
      if (canBeNews(reward, player()) && !PlayerPrefs::GetInt(newsKey(reward))) {
        // Must be noted here as well, because the next line makes the stored mark say that the
        // reward is old, while the player is still looking at it.
        news_.push_back(reward.m_index);
        PlayerPrefs::SetInt(newsKey(reward), 1);
      }
  }

  List<int64_t> news_;

 public:
  void Show(int64_t id) {
    // Otherwise news from the last visit would stick to rewards with the same index in another
    // activity.
    news_ = {};
    ActivityPage::Show(id);
  }
};

constexpr Screen<int64_t> PromotionDonationPanel = pageCard("ui/PromotionNew/PromotionNew_Donation");
const ActivityKind kind{{.type = type, .dot = dot, .page = &PromotionDonationPanel, .gives = itemsOfClaim}};

// Players who get enough of the item for a donation are led to the activity that asks for it.
LookupResult<Activity> donationOf(int64_t itemId, bool needsEnough = false) {
  // The first activity that accepts the item wins. With needsEnough the bag must also hold enough
  // for one donation.
  for (int64_t id : activityIdsOfType(type)) {
    const auto promotion = activity(id);
    // An end of 0 means that there is none, so it mustn't be compared with the clock.
    if (promotion->m_endTime && double(promotion->m_endTime) <= timer::time()) continue;
    for (const Way& way : termsOf(*promotion).m_consWay)
      if (way.m_way == givesItems && way.m_param1 == itemId && (!needsEnough || timesThatFit(way)))
        return promotion;
  }
  return {};
}
// `fits` asks only whether a running activity takes this kind of item, `isUseful` also whether the
// player has enough of it.
const PushedKind pushed{
    {.type = PushItemManager::PushType::DonationItem,
     .functionId = gate.functionId,
     .switchId = gate.switchId,
     .fits = [](const ItemRow& item) { return bool(donationOf(item.ID)); },
     .isUseful = [](const msg::BagItemRecord& item) { return bool(donationOf(item.m_cfg_id, true)); },
     .use =
         [](const PushItemManager::Push& push) {
           // Looked up again, since the activity may have ended after the item was pushed; then
           // the press does nothing.
           if (const auto promotion = donationOf(push.item.m_cfg_id))
             openHub(promotion->m_teamType, promotion->m_id);
         },
     .turn = 2}};

}  // namespace

SCREEN(PromotionDonationPanel, Panel)

}  // namespace layer
