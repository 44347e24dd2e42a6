/*
 * Holds three kinds of fight room to the same rules for when a room's panel may open by itself and
 * what happens when no room comes. Each case pairs a room with its panel, the call that asks for
 * it and the server's answer, and the tests loop over these cases. Within a case the steps build
 * on one another, since the room and the open panels carry over from step to step.
 */
#include "features/rooms/FightRoom.h"

#include "features/couples/fights/CoupleFightManager.h"
#include "features/duels/RingFightManager.h"
#include "features/trials/heaven/TripleHeavenManager.h"
#include "headless/Frame.h"
#include "schema/CoupleFightManager.h"
#include "schema/RingFightManager.h"
#include "schema/TripleHeavenManager.h"
#include "screens/detours.h"
#include "tests/Game.h"

namespace {

struct FightRooms : InGame {
  struct Case {
    // This has to be a reference: the second test recognises a room by its address.
    const FightRoom& room;
    std::string_view panel;
    void (*ask)(Callback<> back);
    Function<void()> answer;
  };
  const Case cases[3] = {
      {RingFightManager::room, "CrossServerPanel", RingFightManager::openScreen,
       [this] { receive(msg::GS2U_GetCroFightRingRet{.m_season = 4}); }},
      {TripleHeavenManager::room, "TripleHeavenPanel", TripleHeavenManager::openScreen,
       [this] { receive(msg::GS2U_GetThreeHeavenInfoRet{}); }},
      {CoupleFightManager::room, "LoverFightPanel", CoupleFightManager::openScreen,
       [this] { receive(msg::GS2U_GetCoupleFightRet{.m_fightCount = 3}); }}};

  // The default id stays the same from call to call, so a repeat is news of a known room; passing
  // 10 makes it a new one.
  void tells(const FightRoom& room, int64_t id = 9) {
    receive(msg::GS2U_RoomShortInfo{.m_mapAI = room.definition.mapAi, .m_roomID = id, .m_masterID = 7});
    tick();
  }
};

// A player who looks at another screen stays in the room, and that screen stays open.
TEST_F(FightRooms, OpenForNewRoomsAndForWhoeverAsks) {
  receive(msg::GS2U_GetCroFightRingRet{.m_season = 4});  // otherwise the ring's screen would ask for it
  for (const auto& [room, panel, ask, answer] : cases) {
    SCOPED_TRACE(panel);
    tells(room);
    EXPECT_TRUE(isOpen(panel)) << "somebody has taken the player along";

    detours::cover(100);
    forgetSent();
    tells(room);
    EXPECT_FALSE(isOpen(panel)) << "a vote covers it";
    detours::uncover();
    EXPECT_TRUE(isOpen(panel) && room.info());

    // From here on room 9 is known and must not push its panel in front of the player, though its
    // data is kept.
    leavingAll({[] {}, [] {}}).leave();
    tells(room);
    EXPECT_FALSE(isOpen(panel)) << "the player looks at somebody";
    EXPECT_TRUE(room.info());

    ask({});
    answer();
    headless::runFrame(60);  // a phone call: the game sleeps for a minute
    tells(room);
    EXPECT_TRUE(isOpen(panel)) << "they have asked for it themselves";
    detours::close(panel);
    tick();
    if (room.info()) room.leave();
    // A different id counts as a new room, so the panel opens again although nobody asked.
    tells(room, 10);
    EXPECT_TRUE(isOpen(panel));
    detours::close(panel);
    tick();
  }
}

TEST_F(FightRooms, WhoWaitsForOneInVainIsLedBack) {
  for (const auto& [room, panel, ask, answer] : cases) {
    if (&room == &TripleHeavenManager::room) continue;  // its screen shows without a room
    SCOPED_TRACE(panel);
    int64_t back = 0;
    ask([&] { ++back; });
    answer();
    // Throws away earlier texts, so that the last check sees just the one about the missing
    // answer.
    floatTexts();
    headless::runFrame(60);  // a phone call: the game sleeps for a minute
    // The long frame must not use up the waiting time: after 3 more seconds the player still
    // waits, and after 5 the callback has run once.
    tick(3);
    EXPECT_EQ(back, 0);
    tick(2);
    EXPECT_EQ(back, 1);
    EXPECT_EQ(floatTexts(), "The server doesn't answer.");
  }
}

}  // namespace
