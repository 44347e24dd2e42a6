#pragma once

// The host's controls for moving and riding.
namespace layer::InputPanel {

void setActive(bool shows);
void SetMountButtonShow(bool shows);
void ResetMountButton();  // call it when the player has got or lost something to ride on

}  // namespace layer::InputPanel
