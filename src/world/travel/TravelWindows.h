#pragma once

class DefaultMenu;

/// The map of the levels, in place of whatever window is open.
DefaultMenu* ShowExpeditionMenu();
