#include "shared/screens/CommonPrefabUI.h"

#include "features/guild/GuildManager.h"
#include "features/player/PlayerInfo.h"
#include "host/Screens.h"
#include "schema/GuildManager.h"
#include "shared/cells/Safe.h"

namespace CommonPrefabUI {

void removeUIItem(Node parent) { removeDynamicChild(parent, ""); }
void removeDynamicChild(Node parent, std::string_view keptName) {
  for (Node child : parent.children())
    if (child.name() != keptName) child.destroy();
}

void loadGuildHead(Node parent, bool showListButton) {
  auto guild = GuildManager::_GuildBaseData();
  bool hasGuild = PlayerInfo::haveGuild();
  if (hasGuild && !guild) return;

  auto before = parent.children();
  Node head = ScriptCallHost::SyncLoadUIPrefab("UI/Prefabs/GuildPanel/GuildHeadPanel", parent);
  if (!head) return;
  for (Node child : before) child.destroy();
  head.child("HasGuild").setActive(hasGuild);
  head.child("NoGuild").setActive(!hasGuild);
  head.child("NoGuild/Btn_Create").onPress(GuildManager::CreateGuild);
  if (!hasGuild) return;

  Node has = head.child("HasGuild");
  has.child("Name").setText(CW::safe(guild->m_strGuildName));
  has.child("Contribution").setText(PlayerInfo::me().gangCont);
  has.child("Level").setText(guild->m_nLevel);
  has.child("Btn_List").onPress([] { GuildManager::openGuildList(); });
  has.child("Btn_List").setActive(showListButton);

  auto level = GuildLevelData.Get(guild->m_nLevel);
  int64_t needed = level ? level->Exp : 0;
  has.child("TopLevel").setActive(needed <= 0);
  has.child("Exp").setActive(needed > 0);
  if (needed <= 0) return;
  has.child("Exp").setFill(double(guild->m_nExp) / double(needed));
  has.child("Exp/Text").setText(str(guild->m_nExp, "/", needed));
}

}  // namespace CommonPrefabUI
