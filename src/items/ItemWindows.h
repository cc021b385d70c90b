#pragma once

class BaseItemScript;
class DefaultMenu;

// How the windows about items open.
DefaultMenu* ShowMissingItemWindow(BaseItemScript& item);
DefaultMenu* ShowBoatStorageMenu();
DefaultMenu* ShowDesignWindow();
DefaultMenu* ShowPantryWindow();
