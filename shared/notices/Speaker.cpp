/*
 * Puts an NPC's name and figure into a dialogue screen; an id that NpcData doesn't know is printed
 * and changes nothing.
 */
#include "shared/notices/Speaker.h"

#include "core/print.h"
#include "host/Pattern.h"
#include "host/Texts.h"
#include "schema/Host.h"

namespace layer {

void Speaker::show(int64_t npcId, std::string_view name, std::string_view place) {
  auto npc = NpcData.Get(npcId);
  if (!npc) return printError(str("NPC信息是空的:", npcId));
  screen_.child(name).setText(ScriptCallHost::GetStringByName(npc->name));
  // This overwrites figure_, so an earlier figure must have gone through release() first.
  figure_ = screen_.scene().createPattern({Pattern::npc, npcId, npc->modelscal}, screen_.child(place));
  if (!figure_) printError(str("NPC模型加载失败:", npcId));
}
void Speaker::release() {
  if (Node figure = std::exchange(figure_, {})) screen_.scene().releasePattern(figure);
}

}  // namespace layer
