#pragma once

#include <functional>
#include <memory>
#include <string>

/// A level that isn't part of the installed game, on its way from a remote catalog. When it has arrived, its scene can
/// be loaded like any other.
class SceneDownload
{
public:
    virtual ~SceneDownload() = default;
    virtual bool IsDone() const = 0;
    virtual float PercentComplete() const = 0; // from 0 to 1
    virtual std::string Failure() const = 0;   // empty when there was none

    /// Who brings such levels. None: the build has no remote content.
    static inline std::function<std::shared_ptr<SceneDownload>(const std::string& downloadReference)> Start;
};
