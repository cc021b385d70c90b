#pragma once

#include <filesystem>

/// Claims a folder for as long as it lives, or until the process dies. Only who asks for the same lock is kept out.
class FolderLock
{
public:
    explicit FolderLock(const std::filesystem::path& folder);
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;

    /// A folder that can't be locked at all is nobody's.
    bool IsHeldByAnother() const { return _isHeldByAnother; }

private:
    int _folder;
    bool _isHeldByAnother;
};
