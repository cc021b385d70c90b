#pragma once

class MenuManager;

/// From now on a crash report tells which windows were open.
void LeaveBreadcrumbsOf(MenuManager& windows);
