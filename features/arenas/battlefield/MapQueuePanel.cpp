#include "core/timeText.h"
#include "features/arenas/battlefield/BattlefieldManagerPrivate.h"
#include "host/Texts.h"
#include "schema/AshuraManager.h"
#include "schema/DungeonManager.h"
#include "screens/PanelScript.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/notices/CommonNotice.h"

namespace layer {

using namespace BattlefieldManager;

namespace {

void askAgain(int64_t mapId) {
  constexpr int64_t ashuraGround = -1;
  if (mapId == ashuraGround) send(msg::U2GS_AshuraEnter{}, each);
  else send(msg::U2GS_BattlefieldEnter{.m_mapDataID = mapId}, each);
}

// The map is full: asks for a place again and again, but not for long.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", quits(&Panel::giveUp)},
        {"Title", label("LineUpEnterMap_Title")},
        {"Time", live(says([this] { return durationText("mm:SS", waited_); }))},
    };
  }
  void giveUp() {  // an answer that is still on its way would open the screen again: then it closes at once
    const Callback<> close = [] { MapQueuePanel.Close(); };
    message::follow(msg::GS2U_RequestEnterMapResult::id, {close, close});
    Close();
  }
  // Asks every 5 seconds, for half a minute. Then it waits for the last answer, which may still let the
  // player in: if that says that the map is full, it would open a closed screen again.
  void update(double seconds) override {
    constexpr double pause = 5, most = 30;
    if (DungeonManager::map().id != from_) return Close();
    waited_ = std::min(waited_ + seconds, most + 0.5);  // ends the wait, and still reads as 30 s
    if (waited_ > next_) {
      next_ += pause;
      askAgain(mapId_);
    }
    if (waited_ <= most || message::awaitsReply(msg::GS2U_RequestEnterMapResult::id)) return;
    CommonNotice::askInTurn(
        ScriptCallHost::phrase("当前地图人数已满，是否重新尝试进入战场？"),
        [mapId = mapId_] { askAgain(mapId); });
    Close();
  }

  const int64_t from_ = DungeonManager::map().id;
  int64_t mapId_ = 0;
  double waited_ = 0, next_ = 5;

 public:
  void Show(int64_t mapId) { mapId_ = mapId; }
};

}  // namespace

SCREEN(MapQueuePanel, Panel)

}  // namespace layer
