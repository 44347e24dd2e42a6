#include "features/chat/GestureManager.h"

#include <set>

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/message.h"
#include "core/timer.h"
#include "host/PlayerPrefs.h"
#include "schema/GestureManager.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"

namespace layer {
namespace GestureManager {
namespace {

struct State {
  std::set<int64_t> unlocked;
  int64_t shown = 0;  // the gesture that the player has shown last
};
AccountState<State> state;

std::string startKey(int64_t id) { return str(PlayerInfo::me().id, id); }

// What the server tells

void GS2U_EmojiList(const msg::GS2U_EmojiList& all) {
  for (int64_t id : all.m_emojiIDList)
    if (EmojiData.Get(id)) state->unlocked.insert(id);
}
void GS2U_SendEmojiRet(const msg::GS2U_SendEmojiRet& reply) {
  if (refused(reply.m_errCode)) return;
  GesturePanel.Close();
  state->shown = reply.m_emojiID;
  PlayerPrefs::SetInt(startKey(reply.m_emojiID), int64_t(timer::time()));
}
void GS2U_EmojiActiveByLevelUp(const msg::GS2U_EmojiActiveByLevelUp&) { say("你激活了新表情!"); }

const Handlers handlers{GS2U_EmojiList, GS2U_SendEmojiRet, GS2U_EmojiActiveByLevelUp};

}  // namespace

// What others ask

List<Gesture> gestures() {
  // Unlocked ones come first, by their id; then those that a level unlocks, then those for an item. Before
  // the server has sent which are unlocked, all stand as in the table.
  const bool isTold = !state->unlocked.empty();
  std::vector<std::pair<std::tuple<bool, int64_t, int64_t>, Gesture>> ranked;
  for (const EmojiRow& row : EmojiData.rows()) {
    const bool isUnlocked = state->unlocked.contains(row.ID);
    const int64_t way = isTold && !row.active.empty() ? row.active[0][0] : 0;
    ranked.push_back({{!isUnlocked, isUnlocked ? 0 : way, isUnlocked ? row.ID : 0}, {row.ID, isUnlocked}});
  }
  std::ranges::stable_sort(ranked, {}, &decltype(ranked)::value_type::first);
  List<Gesture> all;
  for (const auto& [rank, action] : ranked) all.push_back(action);
  return all;
}

double pauseLeft() {
  auto row = state->shown ? EmojiData.Get(state->shown) : nullptr;
  if (!row) return 0;
  const double since = timer::time() - double(PlayerPrefs::GetInt(startKey(state->shown)));
  return std::max(double(row->CD) / 1000 - since, 0.);
}

}  // namespace GestureManager

namespace EmojiPanelManager = GestureManager;  // its name outside the layer
MODULE("manager/EmojiPanelManager", EmojiPanelManager)

}  // namespace layer
