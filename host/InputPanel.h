#pragma once

// The host's controls for moving and riding.
namespace layer::InputPanel {

void setActive(bool shows);
void SetMountButtonShow(bool shows);
void ResetMountButton();  // the player may have got or lost what to ride on

}  // namespace layer::InputPanel
