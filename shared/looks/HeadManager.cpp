/*
 * Holds the collection of heads and builds the widget that shows a head in its frame. The three
 * create functions end in show(), which gets the widget under the parent, looks up both rows,
 * draws each part as a still or a moving picture and then sets the career mark, scale and
 * position. The two for the player's own head read the worn ids at the time of the call.
 */
#include "shared/looks/HeadManager.h"

#include "core/Module.h"
#include "core/print.h"
#include "host/Screens.h"
#include "shared/cells/Prefabs/loadOnce.h"
#include "shared/looks/HeadFrameManager.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerEvents.h"

namespace layer {
namespace HeadManager {

DressCollection heads{{
    .base = PHeadBaseData,
    .stars = PHeadStarData,
    .albums = PHeadAlbumData,
    .page = headPage,
    .gate = gate,
    .mark = "DressHeadResolveRedPoint",
    .putOn = "佩戴成功",
    .takenOff = "头像已恢复成默认头像",
    .changed = PlayerInfo::headChanged,
    .star = sendDressRequest<msg::U2GS_PlayerHeadAddStar>,
    .feed = sendDressRequest<msg::U2GS_PhotoAlbumAddLv>,
    .wear = sendDressRequest<msg::U2GS_ChangePlayerHead>,
    .handlers = hearsDress<
        heads, msg::GS2U_PlayerHeadUpdate, msg::GS2U_HeadAlbumUpdate, msg::GS2U_PlayerHeadAddStarRet,
        msg::GS2U_PhotoAlbumAddLvRet, msg::GS2U_ChangePlayerHead>(),
}};

namespace {

const DressBaseRow& defaultHead(int64_t career) {
  for (const auto& row : PHeadBaseData.rows())
    if (row.Character == career) return row;
  // static, because the caller gets a reference that must outlive this call.
  static const DressBaseRow none{};
  return none;
}

// Draws a still or a moving picture: the widget has a node for each.
void draw(Node item, std::string_view still, std::string_view moving, const DressBaseRow& row, bool moves) {
  // Both nodes are set each time, as a widget that is used again may still show the other kind.
  item.child(still).setActive(!moves);
  item.child(moving).setActive(moves);
  if (moves) ScriptCallHost::AddUIEmotion(item.child(moving), row.Gif);
  else item.child(still).setSprite("Atlas998/" + row.Icon);
}

}  // namespace

static Node show(
    Node parent, int64_t headId, std::optional<int64_t> career, int64_t frameId, std::optional<double> scale,
    bool tellsCareer) {
  constexpr double width = 132;  // of the widget at scale 1
  if (!parent) {
    printError("传入的头像父物体为空！！！！！！！！！！！！！！！！！！！！！！！");
    return {};
  }
  const int64_t job = career.value_or(PlayerInfo::me().career);
  const double room = parent.size().width;  // 0: the engine doesn't know it
  // The widget is scaled by the parent's width alone: a parent 66 wide gives 66 / 132 = 0.5. A
  // given scale wins, and an unknown width gives 1.
  const double size = scale.value_or(room > 0 ? room / width : 1);
  const Node item = Prefabs::loadOnce(parent, "HeadItem(Clone)", "UI/Prefabs/DressPanel/HeadItem");
  if (!item) return item;
  auto head = PHeadBaseData.Get(headId), frame = PHeadFrameData.Get(frameId);
  const DressBaseRow& shown = head ? *head : defaultHead(job);
  // A default head stays a still picture even if its row has a Gif; the default frame below is
  // treated the same way.
  draw(item, "Image_Icon", "Frame_Image_Icon", shown, head && shown.Gif);
  const DressBaseRow& around = frame ? *frame : PHeadFrameData.Get(1).orEmpty();
  draw(item, "Frame", "Frame_Gif", around, frame && around.Gif);
  item.child("JobImage").setActive(tellsCareer);
  if (tellsCareer) item.child("JobImage").setSprite(str("Atlas00/00_ic_job", job));
  item.setScale(size);
  item.setPosition({});
  return item;
}

Node createHead(
    Node parent, int64_t headId, std::optional<int64_t> career, int64_t frameId,
    std::optional<double> scale) {
  // The mark goes by the id passed in, not by the row found: an unknown id other than 0 shows the
  // default head with the mark.
  return show(parent, headId, career, frameId, scale, headId != 0);
}
Node createSelfHead(Node parent, std::optional<double> scale) {
  return createHead(parent, heads.worn(), {}, HeadFrameManager::frames.worn(), scale);
}
Node createSelfHeadWithoutCareer(Node parent) {
  return show(parent, heads.worn(), {}, HeadFrameManager::frames.worn(), {}, false);
}

void reg() { heads.kind.handlers.reg(); }
void unreg() { heads.kind.handlers.unreg(); }

}  // namespace HeadManager

MODULE("manager/HeadManager", HeadManager, reg, knownAs("UnReg", unreg))

}  // namespace layer
