#include "backend/sdk/runtime/HttpClientCache.h"

#include "backend/sdk/runtime/HttpClient.h"

namespace Morvo
{
namespace
{
bool UseGlobalHttpClientCache(const ClientConfig& config)
{
    const ProxyConfig proxy = config.GetWebProxy();
    return proxy.username.empty() && proxy.password.empty();
}

std::string CreateConfigUniqueString(const ClientConfig& config)
{
    std::string text =
        fmt::format("AllowAutoRedirect:{}CacheSize:{}", config.allowAutoRedirect, config.HttpClientCacheSize());
    if (config.Timeout())
        text += fmt::format("Timeout:{}", config.Timeout()->count());
    if (config.maxConnectionsPerServer)
        text += fmt::format("MaxConnectionsPerServer:{}", *config.maxConnectionsPerServer);
    return text;
}
}

HttpClientCache::HttpClientCache(const ClientConfig& config)
{
    for (int count = config.HttpClientCacheSize(); count > 0; --count)
        _clients.push_back(std::make_shared<HttpClient>(config.maxConnectionsPerServer));
}

std::shared_ptr<HttpClientCache> HttpClientCache::For(const ClientConfig& config)
{
    if (!config.cacheHttpClient)
        return nullptr;
    if (!UseGlobalHttpClientCache(config))
        return std::make_shared<HttpClientCache>(config);

    static std::mutex lock;
    static auto& caches = *new std::map<std::string, std::shared_ptr<HttpClientCache>>;
    std::scoped_lock guard(lock);
    auto& cache = caches[CreateConfigUniqueString(config)];
    if (!cache)
        cache = std::make_shared<HttpClientCache>(config);
    return cache;
}
}
