#include "features/activities/darts/DartManager.h"
#include "features/bosses/field/FieldBossManager.h"
#include "features/couples/trial/CoupleTrialManager.h"
#include "features/guild/GuildManagerPrivate.h"
#include "features/idle/IdleManager.h"
#include "features/login/AntiAddictionManager.h"
#include "features/mail/MailManager.h"
#include "features/promotions/FestivalBattle.h"
#include "features/teams/TeamManager.h"
#include "features/welfare/downloads.h"
#include "headless/Networker.h"
#include "schema/CoupleTrialManager.h"
#include "schema/DartManager.h"
#include "schema/DownloadRewardPanel.h"
#include "schema/FieldBossManager.h"
#include "schema/MailManager.h"
#include "schema/TeamManager.h"
#include "shared/bag/BagMainPanel.h"
#include "shared/gains/GotItems.h"
#include "shared/player/ServerValueManager.h"
#include "tests/Game.h"
#include "tests/coverAndDetour.h"

// Screens that something covers show what is true by now once they are back.

namespace {

struct Covered : InGame {
  void newDay() { eventHub::emit(ServerValueManager::settled); }
};

TEST_F(Covered, AsksAsIfItShowed) {
  const struct {
    std::string_view panel;
    void (*open)();
    Function<void()> happens;
    const RecordType& asks;
  } cases[] = {
      {GuildManager::GuildDungeonPanel.name, [] { GuildManager::GuildDungeonPanel.Open({}); },
       [this] { newDay(); }, msg::U2GS_GetGuildDungeonInfo::type},
      {"TimedBattle", [] { PromotionCenterManager::festivalBattle::FestivalBattlePanel.Open(); },
       [this] { newDay(); }, msg::U2GS_GetDungeonLoveInfo::type},
      {"DartPanel", [] { DartManager::DartPanel.Open({}); }, [this] { newDay(); },
       msg::U2GS_getDartsInfo::type},
      {"LoversDungeonPanel", [] { CoupleTrialManager::CoupleTrialPanel.Open({}); }, [this] { newDay(); },
       msg::U2GS_getDungeonCoupleInfo::type},
      {"EmailMainPanel", [] { MailManager::MailMainPanel.Open({}); },
       [this] { receive(msg::GS2U_NewMailArrive{.m_unread_num = 1}); }, msg::U2GS_RequestMailHead::type},
      {"WildBossActivityTopPanel", [] { FieldBossManager::FieldBossPanel.Open({}); },
       [this] { receive(msg::GS2U_BossActivityAwardNotify{}); }, msg::U2GS_BossActivityInfo::type},
  };
  for (const auto& [panel, open, happens, asks] : cases) {
    SCOPED_TRACE(panel);
    auto isAsked = [&] {
      forgetSent();
      happens();
      return std::ranges::any_of(
          headless::net::sentRecords(), [&](const auto& request) { return request.id == asks.id; });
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

// A vote or a question hides a screen, which then comes back: also one that closes when it hides for
// another reason.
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
      {"AntiAddictionPanel", [] { AntiAddictionManager::AntiAddictionPanel.Open(); }},
      {"Autohost_Reward", [] { IdleManager::IdleRewardPanel.Open({}); }},
      {"Chat_QuickInputPanel",
       [this] {
         press("Chat_MiniPanel", "ChatContent");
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

// If the screen stayed open, another press would ask for the same once more.
TEST_F(Covered, ClosesOnceItsPressIsAnswered) {
  const struct {
    std::string_view panel;
    void (*open)();
    Function<void()> isAnswered;
  } cases[] = {
      {TeamManager::TeamInvitationsPanel.name, [] { TeamManager::TeamInvitationsPanel.Open(); },
       [this] { receive(msg::GS2U_TeamInviteHandleRet{}); }},
      {downloads::DownloadRewardPanel.name, [] { downloads::DownloadRewardPanel.Open(); },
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
