#pragma once

class DefaultMenu;

// How the kitchen's windows open.
DefaultMenu* ShowRecipeUnlockWindow();
DefaultMenu* ShowOrderListWindow();
DefaultMenu* ShowForemanMenu();
