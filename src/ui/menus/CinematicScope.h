#pragma once

/// The player watches: no touches, no HUD, for as long as this lives. Scopes may overlap; the last one ends it.
class CinematicScope
{
public:
    CinematicScope();
    ~CinematicScope();
    CinematicScope(const CinematicScope&) = delete;
    CinematicScope& operator=(const CinematicScope&) = delete;
};
