#pragma once
#include "core/timer.h"
#include "features/promotions/ActivityKind.h"
#include "features/promotions/PromotionCenterManager.h"
#include "headless/Clock.h"
#include "shared/activities/ServerSwitchManager.h"
#include "tests/Game.h"

// It is noon, and the hub of activities is open to the player.
struct Activities : InGame {
  using Activity = PromotionCenterManager::Activity;
  using Player = PromotionCenterManager::Player;
  static constexpr int64_t noon = 1'700'049'600;

  Activities() {
    at(noon);
    opens({86});
    ServerSwitchManager::setSwitch(12, true);
    forgetSent();
  }
  static void at(int64_t time) {
    headless::clock::set(double(time));
    timer::set_cur_ser_time(double(time));
  }

  void tell(const Activity& activity) { receive(msg::GS2U_sendActivityBaseListEx{0, {activity}}); }
  void tell(const Player& player) { receive(msg::GS2U_updatePlayerActivityData{player}); }
  // Opens the activity's page.
  void show(const Activity& activity, const Player& player) {
    tell(activity);
    tell(player);
    ActivityKind::of(activity.m_type).page->Open(activity.m_id);
    forgetSent();
  }
  // "red"; "new": it is red only on the activity's first day; "": it isn't red.
  static std::string dot(const Activity& activity, const Player& player) {
    const auto told = ActivityKind::of(activity.m_type).dot(activity, player);
    return told.red ? "red" : told.orNew ? "new" : "";
  }
  void closeGains() {
    tick(3);
    press("CommonAnim", "BG");
    forgetSent();
  }
  // The request that the last press has sent: action, index, count, list.
  std::string asks() {
    const auto request = sent<msg::U2GS_activityAction>();
    return str(request.m_action, " ", request.m_index, " ", request.m_num, " ", request.m_list);
  }
};
