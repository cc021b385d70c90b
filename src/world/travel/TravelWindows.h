#pragma once

#include <string>

class DefaultMenu;

/// The map of the levels, in place of whatever window is open.
DefaultMenu* ShowExpeditionMenu();
/// The same with a pointer at one of them.
void ShowWayToLevel(const std::string& levelIdentifier);
