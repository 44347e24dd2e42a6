#pragma once
#include <cstdint>
#include <string_view>

#include "config/Chains.h"
#include "core/List.h"
#include "core/Registered.h"
#include "screens/Screen.h"
#include "shared/screens/TaskList.h"
#include "shared/screens/gates.h"

// The welfare screen rewards players for coming, growing and paying. It has a page for each kind of reward.
namespace layer::WelfareManager {

inline constexpr Gate gate{.functionId = 156};

// The pages. A request for a reward names its page by this number, and the reward by its id there.
enum Kind : int64_t {
  login = 1,
  signIn,
  levels,
  happyCard,
  monthCards,
  vip,
  growthFund,
  recharges,
  code,
  phone
};

// A page, which is declared in the source that has its rules.
struct WelfarePage : Registered<WelfarePage> {
  struct Definition {
    Kind kind = login;
    std::string_view name = {};  // a text's key
    int64_t switchId = 0;
    List<TaskShown> (*rewards)() = nullptr;
    // Notes that the server has granted a reward. Rewards marked in a ServerValue
    // don't need it, as news of that come.
    void (*taken)(int64_t id) = nullptr;
    bool (*isDue)() = nullptr;   // it has a red dot; if missing, it has one while a reward can be claimed
    void (*looked)() = nullptr;  // runs when the player has seen the page
    void (*take)(int64_t id, const WayBack& around) = nullptr;  // for pages that also sell something
    std::string (*note)() = nullptr;                            // a text above the rewards
    bool leadsToRecharge = false;
  };
  explicit WelfarePage(
      const Definition& definition, std::source_location at = std::source_location::current())
      : Registered(at, definition.kind), definition(definition) {}
  bool isOpen() const;
  bool isDue() const;
  List<TaskShown> rewards() const;

  const Definition definition;
};
bool anyDue();
bool take(int64_t kind, int64_t id);  // false: nothing was sent

inline constexpr std::string_view changed = "OnBenefitChange";
void tellChange();  // raises `changed`

struct WelfareVisit {
  int64_t kind = 0;  // of the page that opens; 0: the first with a red dot
  Callback<> back = {};
};
inline const Screen<WelfareVisit> WelfareMainPanel{
    .path = "ui/BenefitPanel/BenefitPanel",
    .name = "LoginGiftMainPanel",
    .chain = Chains::welfareScreens,
    .later = true};

bool isLoginRewardTaken(int64_t day);
bool isLevelRewardTaken(int64_t level);

}  // namespace layer::WelfareManager
