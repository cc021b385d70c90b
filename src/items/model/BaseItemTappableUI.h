#pragma once

/// What a tap on an object of the board does.
class BaseItemTappableUI
{
public:
    virtual ~BaseItemTappableUI() = default;
    /// It answers either in design mode or outside of it, never in both.
    virtual bool TappableInDesignMode() const { return false; }
    virtual void DidTapItemUi() = 0;
};
