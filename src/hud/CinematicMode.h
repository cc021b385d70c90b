#pragma once

class DefaultMenu;

// Scripted sequences: the player watches, without touches, HUD and signs. They may overlap; the last one ends it.
DefaultMenu* StartCinematicMode(); // the window that takes the input
void EndCinematicMode();
void EndCinematicMode(float delay);

/// For a sequence that is one routine.
class CinematicScope
{
public:
    CinematicScope();
    ~CinematicScope();
    CinematicScope(const CinematicScope&) = delete;
    CinematicScope& operator=(const CinematicScope&) = delete;
};
