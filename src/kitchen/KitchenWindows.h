#pragma once

class ApplianceScript;
class DefaultMenu;

// How the kitchen's windows open.
/// Whoever has learned a recipe there comes to `appliance`, if there is one.
DefaultMenu* ShowRecipeUnlockWindow(ApplianceScript* appliance = nullptr);
DefaultMenu* ShowOrderListWindow();
DefaultMenu* ShowForemanMenu();
