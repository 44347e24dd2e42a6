#pragma once

// The one place where the layer goes on line and off line as a whole: the host calls it at login and logout.
namespace layer::SessionManager {

void beginSession();
void endSession();
bool isInitialized();  // the first login has been through

}  // namespace layer::SessionManager
