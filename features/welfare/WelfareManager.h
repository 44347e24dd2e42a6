#pragma once
#include <cstdint>
#include <string_view>

#include "config/Chains.h"
#include "core/List.h"
#include "core/Registered.h"
#include "screens/Screen.h"
#include "shared/screens/TaskList.h"
#include "shared/screens/gates.h"

// What the player is given for being there, growing and paying: a screen with a page for each kind of gift.
namespace layer::WelfareManager {

inline constexpr Gate gate{.functionId = 156};

// Awards of a kind are taken by this number and their own.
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

// A page, told in the source of whoever owns its rules. Its awards stand in the order given.
struct WelfarePage : Registered<WelfarePage> {
  struct Definition {
    Kind kind = login;
    std::string_view name = {};  // a text's key
    int64_t switchId = 0;
    List<TaskShown> (*rewards)() = nullptr;
    void (*taken)(int64_t id) = nullptr;  // as the server has agreed; what it keeps by number it tells itself
    bool (*isDue)() = nullptr;            // its red dot; without it that shows while an award waits
    void (*looked)() = nullptr;           // the player has
    void (*take)(int64_t id, const WayBack& around) = nullptr;  // where it costs something
    std::string (*note)() = nullptr;                            // above the awards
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
bool take(int64_t kind, int64_t id);  // false: another one is under way

inline constexpr std::string_view changed = "OnBenefitChange";
void tellChange();  // raises it

struct WelfareVisit {
  int64_t kind = 0;  // 0: the first page on which something waits
  Callback<> back = {};
};
inline const Screen<WelfareVisit> WelfareMainPanel{
    .path = "ui/BenefitPanel/BenefitPanel", .name = "LoginGiftMainPanel", .chain = Chains::welfareScreens};

bool isLoginRewardTaken(int64_t day);
bool isLevelRewardTaken(int64_t level);

}  // namespace layer::WelfareManager
