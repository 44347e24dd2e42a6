#include "CommonClass/PanelScript.h"
#include "manager/CheckTeamManager.h"
#include "manager/CommonUI/Heads.h"

using namespace CheckTeamManager;

namespace {

// The head of another player; a tap shows more of them.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Head", Trait{.draw =
                           [](Node head) {
                             const auto& player = held().m_battleInfo;
                             CommonUI::LoadPlayerHead(head,
                                                      {.headId = player.m_headID, .career = player.m_career},
                                                      [] { init(held().m_playerID, {}, true); });
                           }}},
        {"Name", says([] { return held().m_battleInfo.m_name; })},
        {"Level", says([] { return held().m_battleInfo.m_level; })},
    };
  }
};

}  // namespace

SCREEN(CheckTeamManager::RemotePlayerPanel, Panel)
