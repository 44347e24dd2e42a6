/*
 * Lists the messages kept by GameMessageManager, redraws when they change, and can clear them.
 */
#include "screens/PanelScript.h"
#include "shared/notices/GameMessageManager.h"

namespace layer {

using GameMessageManager::Message;

namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Title", label("GameMsgPanel_Title")},
        {"Btn_Clear", label("GameMsgPanel_Clear"), press(&Panel::clear)},
        {"Messages/Message", hidden()},
        {"Messages", copies("Messages/Message", GameMessageManager::allMessages, draw)},
    };
  }
  void enable() override { redrawsOn(GameMessageManager::changed); }

  // static, since it needs only the line and its message: the panel keeps no messages of its own
  // and hands allMessages itself to copies().
  static void draw(Node line, const Message& message) {
    line.child("Time").setText(message.time);
    line.child("Text").setInLineText(message.text);
  }
  void clear() {
    GameMessageManager::clear();
    Close();
  }
};

}  // namespace

SCREEN(GameMessageManager::GameMessagePanel, Panel)

}  // namespace layer
