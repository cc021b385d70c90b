#include "engine/core/FolderLock.h"

#include <cerrno>
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

// The folder itself is locked, not a file in it: that also works on a full disk.
FolderLock::FolderLock(const std::filesystem::path& folder)
    : _folder(open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)),
      _isHeldByAnother(_folder >= 0 && flock(_folder, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK)
{
}

FolderLock::~FolderLock()
{
    if (_folder >= 0)
        close(_folder);
}
