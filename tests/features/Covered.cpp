#include "features/activities/darts/DartManager.h"
#include "features/bosses/field/WildBossActivityManager.h"
#include "features/couples/trial/LoversManager.h"
#include "features/guild/GuildManagerPrivate.h"
#include "features/hang/AutohostManager.h"
#include "features/login/AntiAddictionSysManager.h"
#include "features/mail/EmailManager.h"
#include "features/promotions/TimedBattle.h"
#include "features/teams/BaseTeamManager.h"
#include "features/welfare/downloads.h"
#include "headless/Networker.h"
#include "schema/BaseTeamManager.h"
#include "schema/DartManager.h"
#include "schema/DownloadRewardPreview.h"
#include "schema/EmailManager.h"
#include "schema/LoversManager.h"
#include "schema/WildBossActivityManager.h"
#include "shared/bag/PlayerMainPanel.h"
#include "shared/gains/GotItems.h"
#include "shared/player/VariantDataSetInfo.h"
#include "tests/Game.h"
#include "tests/Unseen.h"

// What a screen that is only covered, or left for a while, has shown by then is yesterday's.

namespace {

struct Covered : InGame {
  void newDay() { iochandler::emit(VariantDataSetInfo::settled); }
};

TEST_F(Covered, AsksAsIfItShowed) {
  const struct {
    std::string_view panel;
    void (*open)();
    Function<void()> happens;
    const RecordType& asks;
  } cases[] = {
      {GuildManager::GuildCopyMapPanel.name, [] { GuildManager::GuildCopyMapPanel.Open({}); },
       [this] { newDay(); }, msg::U2GS_GetGuildDungeonInfo::type},
      {"TimedBattle", [] { PromotionCenterManager::battle::TimedBattle.Open(); }, [this] { newDay(); },
       msg::U2GS_GetDungeonLoveInfo::type},
      {"DartPanel", [] { DartManager::DartPanel.Open({}); }, [this] { newDay(); },
       msg::U2GS_getDartsInfo::type},
      {"LoversDungeonPanel", [] { LoversManager::LoversDungeonPanel.Open({}); }, [this] { newDay(); },
       msg::U2GS_getDungeonCoupleInfo::type},
      {"EmailMainPanel", [] { EmailManager::EmailMainPanel.Open({}); },
       [this] { receive(msg::GS2U_NewMailArrive{.m_unread_num = 1}); }, msg::U2GS_RequestMailHead::type},
      {"WildBossActivityTopPanel", [] { WildBossActivityManager::WildBossActivityTopPanel.Open({}); },
       [this] { receive(msg::GS2U_BossActivityAwardNotify{}); }, msg::U2GS_BossActivityInfo::type},
  };
  for (const auto& [panel, open, happens, asks] : cases) {
    SCOPED_TRACE(panel);
    auto isAsked = [&] {
      forgetSent();
      happens();
      return std::ranges::any_of(
          headless::net::sent(), [&](const auto& request) { return request.id == asks.id; });
    };
    open();
    tick();
    EXPECT_TRUE(isAsked());
    detours::cover(0);
    EXPECT_FALSE(isOpen(panel));
    EXPECT_TRUE(isAsked());
    detours::uncover();
    EXPECT_TRUE(isOpen(panel));
    detours::close(panel);
    tick();
    EXPECT_FALSE(isAsked());
  }
}

// A vote or a question hides it, and it is there again: also what closes when it hides otherwise.
TEST_F(Covered, ComesBackAsItWasLeft) {
  const struct {
    std::string_view panel;
    Function<void()> open;
  } cases[] = {
      {"CommonAnim", [] { CommonNotice::showGained({{.m_itemId = 1001, .m_itemNum = 5}}); }},
      {"PlayerItemBagPanel",
       [this] {
         own(1);
         PlayerItemBagPanel.Open();
       }},
      {"AntiAddictionPanel", [] { AntiAddictionSysManager::AntiAddictionPanel.Open(); }},
      {"Autohost_Reward", [] { AutohostManager::Autohost_Reward.Open({}); }},
      {"Chat_QuickInputPanel",
       [this] {
         press("Chat_MiniPanel", "Lines");
         tick();
         type("Chat_MainPanel", "Input", "Hi Rolf");
         press("Chat_MainPanel", "Btn_Quick");
       }},
  };
  table("Item", "ID Name BagType\n1 Wax 1\n");
  tick(2);  // until the chat has greeted
  for (const auto& [panel, open] : cases) {
    SCOPED_TRACE(panel);
    open();
    tick(1);
    ASSERT_TRUE(isOpen(panel));
    const std::string before = headless::show();
    detours::cover(100);
    EXPECT_FALSE(isOpen(panel));
    tick();
    detours::uncover();
    EXPECT_EQ(headless::show(), before);
    ScriptCallHost::TryCloseUIScene(panel);
    tick();
  }
}

// Else the same press would ask for it once more.
TEST_F(Covered, ClosesOnceItsPressIsAnswered) {
  const struct {
    std::string_view panel;
    void (*open)();
    Function<void()> isAnswered;
  } cases[] = {
      {BaseTeamManager::BaseTeamInviteListPanel.name, [] { BaseTeamManager::BaseTeamInviteListPanel.Open(); },
       [this] { receive(msg::GS2U_TeamInviteHandleRet{}); }},
      {downloads::DownloadRewardPreview.name, [] { downloads::DownloadRewardPreview.Open(); },
       [this] { receive(msg::GS2U_DownloadReward{}); }},
  };
  for (const auto& [panel, open, isAnswered] : cases) {
    SCOPED_TRACE(panel);
    open();
    tick();
    EXPECT_TRUE(isOpen(panel));
    unseen(isAnswered);
    EXPECT_FALSE(isOpen(panel));
  }
}

}  // namespace
