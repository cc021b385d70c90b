#pragma once

/// A manager that stands in the persistent scene. Start-up initialises it once, before anybody uses it.
class IManager
{
public:
    virtual ~IManager() = default;
    virtual void Initialize() = 0;
};
