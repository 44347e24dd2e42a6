#include "shared/gains/BossChestPanel.h"

#include "core/lookUp.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "schema/Host.h"
#include "screens/PanelScript.h"
#include "shared/gains/Gains.h"
#include "shared/gains/GotItems.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/screens/Effect.h"

namespace layer {
namespace {

// Adds up currencies and items that are listed several times.
Gains merged(const Gains& gains) {
  Gains sums;
  for (const auto& gain : gains) {
    auto same = lookUp(sums, gain.m_itemId, &ItemCellData::m_itemId);
    if (!same) sums.push_back(gain);
    else same->m_itemNum = math::sum(same->m_itemNum, gain.m_itemNum);
  }
  return sums;
}

class Panel final : public PanelScript {
  Controls controls() override {
    using Earned = msg::GS2U_sendPacketCount;
    auto count = [this](int64_t Earned::* of) { return says([this, of] { return earned_.*of; }); };
    return {
        {"Button", press(&Panel::openBossChest)},
        {"DescText", showsWhile([this] { return !isOpened_; })},
        {"DescText/totalNum", says([this] { return str("X", earned_.m_packetCount); })},
        {"DescText/scoreNum", count(&Earned::m_integral)},
        {"DescText/Label1/Text2", count(&Earned::m_damageNum)},
        {"DescText/Label2/Text2", count(&Earned::m_killGuildNum)},
        {"DescText/Label3/Text2", count(&Earned::m_killNum)},
        {"DescText/Label4/Text2", count(&Earned::m_growthNum)},
    };
  }
  void awake() override { on(&Panel::GS2U_OpenPacketResult); }

  bool onEscKeyDown() override {  // closing the screen instead would lose what is in the chest
    openBossChest();
    return true;
  }
  void openBossChest() {
    if (isOpened_) return say("你已打开此宝箱!");
    // The server opens the chest only once, so the request may go out again after a lost connection.
    send(msg::U2GS_operatePacket{}, forFree, {.otherwise = whileHere(&Panel::Close)});
  }
  void GS2U_OpenPacketResult(const msg::GS2U_operatePacketResult& reply) {
    if (reply.m_result != 0) {
      auto error = ErrorMessageData.Get(reply.m_result);
      CommonNotice::floatText(
          error && !error->ErrorString.empty() ? error->ErrorString : str(reply.m_result));
      return Close();
    }
    if (std::exchange(isOpened_, true)) return;  // the same answer again
    showChest("Prefabs/VFX/UI/UI_xianmengbaoxiang_open");
    redraw();
    timer::delay(1, [got = merged(gains(reply))] {  // also when the screen has gone by then
      CommonNotice::showGained(got);
    });
    after(1, &Panel::Close, closing);
  }
  void showChest(std::string_view effect) { replaceEffect(chest_, effect, child("Vfx")); }
  static void replaceEffect(Node& effect, std::string_view path, Node place) {
    if (effect) effect.destroy();
    effect = playOn(place, path);
  }

  static constexpr std::string_view closing = "redPack";
  msg::GS2U_sendPacketCount earned_;
  bool isOpened_ = false;
  Node chest_, title_;

 public:
  void Show(const msg::GS2U_sendPacketCount& earned) {
    earned_ = earned;
    isOpened_ = false;
    cancel(closing);  // an earlier chest may have been opened a moment ago
    showChest("Prefabs/VFX/UI/UI_xianmengbaoxiang_close");
    replaceEffect(title_, "Prefabs/VFX/UI/HD/UI_gongxihuode5", child("Vfx/VfxTitle"));
  }
};

}  // namespace

SCREEN(BossChest::BossChestPanel, Panel)

}  // namespace layer
