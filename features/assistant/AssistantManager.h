#pragma once
#include <optional>
#include <string>

#include "core/List.h"
#include "host/Callback.h"
#include "schema/AssistantManager.h"
#include "screens/Screen.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/notices/AssistantActivity.h"

// The assistant, which plays the day for the player as long as a bought time runs. It lives in an icon on the
// main screen: that names what it does, and drives it.
namespace layer::AssistantManager {

// Events
inline constexpr std::string_view stateChanged = "HostStateRefresh";  // with a job, or a Doing
inline constexpr std::string_view dotsChanged = "AiFridayIcon_RefreshIconRed";
enum Doing : int64_t { nothing = 0, idles = -1, playsMainTask = -2, searches = -3 };

bool isUnlocked();
bool timeRuns();        // its bought time runs
int64_t secondsLeft();  // seconds of it

inline const Screen<> AssistantPreviewPanel{.path = "ui/AiFriday/AiFridayPreview", .chain = 1500, .layer = 3};
inline const Screen<> AssistantIconPanel{.path = "ui/AiFriday/AiFridayIcon", .chain = 98, .later = true};
void openIcon();  // on maps where it may play
void openScreen(int64_t page = 1, Callback<> closed = {});
void openPreview();  // while its time doesn't run, until the player wants no more of it today
void hidePreviewToday();

// What the player hasn't looked at yet: on the icon and on the window's pages.
bool rewardIsRed();    // today's reward
bool offerIsRed();     // once a day: the offer
bool daySweepIsRed();  // once a day: what can be swept
void markOfferSeen();
void markDaySweepSeen();

// Playing: all that the page of jobs shows, in its order.
struct JobSwitch {
  int64_t job = 0;
  bool isOn = false;
};
void startJobs(List<JobSwitch> jobs);
void stopJobs();

// The purse buys and uses without asking. `then` comes once, however it ends: by then what was bought lies in
// the bag. Nothing is bought any more once `isWanted` says no: the price may come late. Where the player was told one,
// `most` is what it may cost.
void askForPrices();  // of what it often buys, once
void buyItem(
    int64_t itemId, int64_t count, Callback<> then, Function<bool()> isWanted, std::optional<Cost> most = {});
void useItem(
    int64_t itemId, int64_t count, Callback<bool> then = {});  // false: the bag has none, or it was refused
int64_t usableCount(int64_t itemId);  // so many of them the player has, and may still use today

// For more experience: one potion at a time.
inline constexpr int64_t commonPotion = 1100037;
int64_t strongestPotion();  // of those that the player has; 0: none
bool potionWorks();         // or has just been drunk
bool mayBuyPotion();        // the last purchase wasn't in vain, and it may still be drunk today
void drinkExpPotion(
    bool buys, bool strongest, Function<bool()> isWanted, Callback<bool> then = {},  // false: it was refused
    std::optional<Cost> most = {});

// The pages on which tables list settings.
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

// What the player chose for a job; the tab is one of the resource dungeons'.
struct Option {
  int64_t id = 0;
  bool fallback = false;
  Setting setting;
};
List<Option> options(int64_t job, int64_t tab = 0);

// The targets that the player chose for a job: nothing chosen means all.
std::optional<List<int64_t>> chosenTargets(int64_t job);
void chooseTargets(int64_t job, const List<int64_t>& ids);

}  // namespace layer::AssistantManager
