#pragma once

// Binds all handlers of messages at login, and releases most of them at logout. The host calls both.
namespace layer::SessionManager {

void beginSession();
void endSession();
bool isInitialized();  // a session has begun since the start

}  // namespace layer::SessionManager
