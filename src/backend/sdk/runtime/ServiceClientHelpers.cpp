/*
 * Keeps a program-wide table from a module and class name to the functions that make its
 * configuration and client. Modules fill it through Register, and the Create functions look in it
 * through Find. One lock guards the table, and it isn't held while a factory runs.
 */
#include "backend/sdk/runtime/ServiceClientHelpers.h"

#include <boost/algorithm/string/replace.hpp>
#include <mutex>

namespace Morvo
{
namespace
{
struct OptionalModules
{
    std::mutex lock;
    std::map<std::pair<std::string, std::string>, ServiceClientHelpers::Factories> factories;

    static OptionalModules& Instance()
    {
        // Never destroyed, so that modules can still deregister from destructors of static
        // objects, whatever their order.
        static auto& modules = *new OptionalModules;
        return modules;
    }
};

/// The same for a client's class and its configuration's.
std::pair<std::string, std::string> ModuleKey(const std::string& assemblyName, const std::string& className)
{
    // Both "SyncClient" and "SyncConfig" give "SyncConfig", so Find accepts either name. Every
    // "Client" in the name is replaced, not just the last.
    return {assemblyName, boost::replace_all_copy(className, "Client", "Config")};
}
}

void ServiceClientHelpers::Register(const std::string& assemblyName, const std::string& clientClassName,
                                    Factories factories)
{
    auto& modules = OptionalModules::Instance();
    std::scoped_lock guard(modules.lock);
    // A second registration under the same key replaces the first.
    modules.factories[ModuleKey(assemblyName, clientClassName)] = std::move(factories);
}

void ServiceClientHelpers::Deregister(const std::string& assemblyName, const std::string& clientClassName)
{
    auto& modules = OptionalModules::Instance();
    std::scoped_lock guard(modules.lock);
    modules.factories.erase(ModuleKey(assemblyName, clientClassName));
}

ClientConfig ServiceClientHelpers::CreateServiceConfig(const std::string& assemblyName,
                                                       const std::string& configClassName)
{
    return Find(assemblyName, configClassName).config();
}

ServiceClientHelpers::Factories ServiceClientHelpers::Find(const std::string& assemblyName,
                                                           const std::string& className)
{
    auto& modules = OptionalModules::Instance();
    std::scoped_lock guard(modules.lock);
    const auto found = modules.factories.find(ModuleKey(assemblyName, className));
    if (found == modules.factories.end())
        throw MorvoClientException(
            fmt::format("The module {} with the class {} isn't part of this program", assemblyName, className));
    // Returned by value, so the caller's functions stay usable when another thread deregisters the
    // module.
    return found->second;
}
}
