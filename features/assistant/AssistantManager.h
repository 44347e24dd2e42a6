#pragma once
#include <optional>
#include <string>

#include "core/List.h"
#include "host/Callback.h"
#include "schema/AssistantManager.h"
#include "screens/Screen.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/notices/AssistantActivity.h"

// The assistant plays the day's jobs for the player, as long as the time runs that they have bought. An icon
// on the main screen names what it does, and makes it go on each second: where the icon can't show, the
// assistant rests.
namespace layer::AssistantManager {

// Events
inline constexpr std::string_view stateChanged = "HostStateRefresh";  // with what it does: a job, or a Doing
inline constexpr std::string_view dotsChanged = "AiFridayIcon_RefreshIconRed";
enum Doing : int64_t { nothing = 0, idles = -1, playsMainTask = -2, searches = -3 };

bool isUnlocked();
bool timeRuns();        // the time that the player has bought
int64_t secondsLeft();  // of that time

inline const Screen<> AssistantPreviewPanel{.path = "ui/AiFriday/AiFridayPreview", .chain = 1500, .layer = 3};
inline const Screen<> AssistantIconPanel{.path = "ui/AiFriday/AiFridayIcon", .chain = 98, .later = true};
void openIcon();  // on maps where it may play
void openScreen(int64_t page = 1, Callback<> closed = {});
void openPreview();  // only while its time doesn't run, and until the player hides it for today
void hidePreviewToday();

// What the player hasn't claimed or looked at yet: on the icon and on the window's pages.
bool rewardIsRed();    // today's reward
bool offerIsRed();     // once a day: the offer to buy time
bool daySweepIsRed();  // once a day: what can be swept
void markOfferSeen();
void markDaySweepSeen();

// The jobs as their page lists them, and whether each is to be played.
struct JobSwitch {
  int64_t job = 0;
  bool isOn = false;
};
void startJobs(List<JobSwitch> jobs);
void stopJobs();

// These buy and use items without asking the player. `then` is called once, however it ends: what was bought
// lies in the bag by then, unless that took more than 10 seconds. The price may come late, and nothing is
// bought if `isWanted` says no by then. `most` is what it may cost, where the player has read a price.
// useItem() tells false if the bag has none, or the server has refused it.
void askForPrices();  // of items that it often buys; asks only once
void buyItem(
    int64_t itemId, int64_t count, Callback<> then, Function<bool()> isWanted, std::optional<Cost> most = {});
void useItem(int64_t itemId, int64_t count, Callback<bool> then = {});
int64_t usableCount(int64_t itemId);  // how many the player has, and may still use today

// Potions for more experience. Only one works at a time.
inline constexpr int64_t commonPotion = 1100037;
int64_t strongestPotion();  // of those that the player has; 0: none
bool potionWorks();         // or has just been drunk
bool mayBuyPotion();        // none works, one may be drunk today, and no purchase has just failed
// Drinks one if none works: a common one, or with `strongest` the strongest that the player has. With `buys`
// a common one is bought if they have none. `then` gets false if the server has refused it.
void drinkExpPotion(
    bool buys, bool strongest, Function<bool()> isWanted, Callback<bool> then = {},
    std::optional<Cost> most = {});

// Pages of the table HelperSetNew, which names the settings.
enum SettingsPage : int64_t { ofDungeons = 2, ofJobs, ofAll };

// A switch that the device keeps for each player.
class Setting {
 public:
  Setting(std::string key, bool fallback) : key_(std::move(key)), fallback_(fallback) {}
  bool isOn() const;
  void set(bool on) const;

 private:
  std::string key_;
  bool fallback_;
};
Setting chore(int64_t id);
Setting daySweep(int64_t number);
Setting dungeonSwept(int64_t id);
Setting sweepOption(int64_t id, bool fallback);
Setting jobPlayed(int64_t job);
enum GeneralSetting : int64_t {
  timeLimitedFirst = 1,
  mainTaskFirst,
  leavesDeadBosses,
  bossLimit,
  jobLimit,
  startsIdleMode,
  smelts
};
Setting generalSetting(GeneralSetting number);

// The options of a job, as the player has set them. The resource dungeons have their own for each tab.
struct Option {
  int64_t id = 0;
  bool fallback = false;
  Setting setting;
};
List<Option> options(int64_t job, int64_t tab = 0);

// The targets that the player chose for a job. Without a value they never chose any: then all count.
std::optional<List<int64_t>> chosenTargets(int64_t job);
void chooseTargets(int64_t job, const List<int64_t>& ids);

}  // namespace layer::AssistantManager
