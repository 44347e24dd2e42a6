/*
 * Joins a dialog's way back with that of the screen below: leaving goes from the top down, coming
 * back restores the lower screen first.
 */
#include "screens/wayOver.h"

#include "screens/Page.h"

WayBack wayOver(std::string_view below, const WayBack& dialog) {
  const UIScene scene = ScriptCallHost::OnlyFindActiveUIScene(below);
  const auto screen = scene ? dynamic_cast<Page*>(scene.script()) : nullptr;
  const WayBack way = screen ? screen->wayBack() : WayBack();
  return {
      [=] {
        dialog.leave();
        way.leave();
      },
      [=] {
        way.back();
        dialog.back();
      }};
}
