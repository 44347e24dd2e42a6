/*
 * Puts the four dress collections, which live in managers of their own, behind one page number.
 * collection() turns the page into a collection, and the red dot and the opening of the panel work
 * through what it returns. The strength hint, the jump targets and the names given to MODULE lead
 * to isRed() or openDressPage(), so a change there reaches these ways in as well.
 */
#include "shared/looks/DressManager.h"

#include "core/Module.h"
#include "host/CellMarks.h"
#include "host/Screens.h"
#include "shared/guides/GuideManager.h"
#include "shared/guides/StrengthHint.h"
#include "shared/looks/BubbleManager.h"
#include "shared/looks/HeadFrameManager.h"
#include "shared/looks/HeadManager.h"
#include "shared/looks/TrumpetBubbleManager.h"
#include "shared/player/Me.h"
#include "shared/player/Sex.h"
#include "shared/ways/JumpTarget.h"

namespace layer {
namespace DressManager {

constexpr int64_t functionId = 207;

DressCollection& collection(int64_t page) {
  switch (page) {
    case framePage: return HeadFrameManager::frames;
    case bubblePage: return BubbleManager::bubbles;
    case trumpetPage: return TrumpetBubbleManager::trumpets;
    default: return HeadManager::heads;
  }
}

Worn worn() {
  const int64_t sex = PlayerInfo::me().sex, bubble = BubbleManager::bubbles.worn(),
                trumpet = TrumpetBubbleManager::trumpets.worn();
  // A bubble id of 0 means that none is chosen, so the default goes by sex: 1 for a man, 3 for a
  // woman, 2 for any other value.
  return {
      .head = HeadManager::heads.worn(),
      .frame = HeadFrameManager::frames.worn(),
      .bubble = bubble              ? bubble
                : sex == Sex::man   ? 1
                : sex == Sex::woman ? 3
                                    : 2,
      .trumpet = trumpet ? trumpet : 1};
}

void drawItem(Node place, int64_t page, const DressBaseRow& item) {
  const Node picture = place.child("Picture"), playing = place.child("Picture_Gif");
  picture.setActive(!item.Gif);
  playing.setActive(item.Gif != 0);
  auto play = [&](std::string_view atlas) {
    ScriptCallHost::Play(playing, {str(atlas, item.Icon, "_"), {item.Gif, 2}});
  };
  auto show = [&](std::string_view name, std::string_view usual) {
    picture.setSprite(str("Atlas44/", name.empty() ? usual : name));
  };
  switch (page) {
    case bubblePage: return item.Gif ? play("Atlas44/") : show(item.Pic1, "44_box_LiaoTianDiBan_01");
    case trumpetPage: return item.Gif ? play("Atlas03/") : show(item.Pic, "44_bb_LaBa001");
  }
  if (item.Gif) ScriptCallHost::AddUIEmotion(playing, item.Gif);
  else picture.setSprite("Atlas998/" + item.Icon);
}

bool isRed() {
  if (GuideManager::isLocked(functionId)) return false;
  for (int64_t page = headPage; page <= trumpetPage; ++page)
    if (collection(page).hasRedPoint()) return true;
  return false;
}

void openDressPage(int64_t page, Callback<> back, int64_t id, bool isQuickUse) {
  DressCollection& all = collection(page);
  // back is called here only while the gate is closed; otherwise it moves into the visit and the
  // panel keeps it.
  if (!all.kind.gate.isOpenOrSays()) return back();
  // A page below headPage, such as 0, opens as headPage, since the panel counts its tabs from
  // there.
  DressPanel.Open({std::max<int64_t>(page, headPage), id, std::move(back)});
  // An item that is already unlocked is left alone: its next raise would add a star, and quick use
  // must not ask for that.
  if (auto item = isQuickUse ? all.find(id) : nullptr; item && !item->isActive && all.nextRaise(*item).can())
    all.raise(id);
}

const StrengthHint hint{{.group = 21, .functionId = functionId, .causes = {{48, isRed}}}};

template <DressPage page>
void jump(const JumpRequest& to) {
  openDressPage(page, to.back);
}
const JumpTarget jumps[]{
    {{HeadManager::gate.functionId}, jump<headPage>},
    {{HeadFrameManager::gate.functionId}, jump<framePage>},
    {{BubbleManager::gate.functionId}, jump<bubblePage>},
    {{TrumpetBubbleManager::gate.functionId}, jump<trumpetPage>}};

}  // namespace DressManager

MODULE(
    "manager/DressManager", DressManager, knownAs("OpenDressChildPanel", openDressPage),
    knownAs("IsRedPoint", isRed))

}  // namespace layer
