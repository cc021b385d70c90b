#pragma once

#include "engine/core/Event.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "ui/menus/IMenu.h"
#include "ui/menus/ResourceCache.h"

#include <deque>
#include <functional>

/// A stack of windows below one object. It shows and hides them, decides which of them take input and brings the back
/// key to the topmost one that wants it. Windows may open and close others from inside any notice: such changes wait
/// until the one under way is over.
class MenuManager : public Component
{
public:
    Ref<SceneObject> menuParent; // none: the stack's own object

    /// After a push, and after the removal of the top menu.
    Event<MenuManager&> TopMenuChanged;
    /// After every push and every removal.
    Event<MenuManager&> MenuManagerChanged;

    /// Moves the menus along.
    void SetMenuParent(SceneObject* parent);
    SceneObject& MenuParent() const;

    /// Stacks a window that stands in a scene already.
    template<class T>
    T* AddMenu(T* menu);
    template<class T>
    T* AddMenu(SceneObject* object);

    /// Makes a window from its template. The initializer runs before the window gets its first notice.
    template<class T>
    T* CreateAndAddMenu(const SceneObject* prefab, const std::function<void(T&)>& initializer = {});
    template<class T>
    T* CreateAndAddMenu(const T* prefab);
    /// Throws BadResourcePathException when there is no such template.
    template<class T>
    T* CreateAndAddMenuFromResource(const std::string& path, const std::function<void(T&)>& initializer = {});

    void RemoveMenu(IMenu* menu, bool destroy);
    void RemoveMenu(SceneObject* object, bool destroy);

    /// The menus, the bottom one first.
    std::vector<IMenu*> MenuStack() const;
    bool IsMenuVisible(const IMenu* menu) const;
    bool IsMenuInteractable(const IMenu* menu) const;
    bool IsTopMenu(const IMenu* menu) const;
    bool IsMenuInStack(const IMenu* menu) const;
    /// In the stack, or about to be.
    bool WillBeInStack(const IMenu* menu) const;

    IResourceCache& InternalResourceCache();
    void SetInternalResourceCache(IResourceCache& cache) { _cache = &cache; }
    /// `unloadUnusedAssets`: also the pictures that nobody shows any more.
    void ClearUnusedResourceCache(bool unloadUnusedAssets = false);

    DESCRIBE(MenuManager, (Component), (menuParent))

private:
    struct MenuState
    {
        Ref<IMenu> menu;
        bool isVisible = false;
        bool isInteractable = false;
    };
    enum class MenuOperationAction
    {
        MenuPendingAddingToStack,
        MenuPendingRemovalFromStack
    };
    using enum MenuOperationAction;
    struct MenuOperation
    {
        Ref<IMenu> menu;
        MenuOperationAction action;
        bool destroy = false;
    };

    void OnCreated() override;
    void OnFrame() override;

    bool CanStack(SceneObject* object, IMenu* menu) const;
    void StackExisting(IMenu& menu);
    void AddMenuToStack(IMenu& menu);
    void RemoveMenuFromStack(IMenu* menu, bool destroy);
    void Push(IMenu& menu);
    void Remove(std::size_t place, bool destroy);
    void ProcessQueue();
    void UpdateMenus();
    void CheckIntegrity() const;
    const MenuState* FindState(const IMenu* menu) const;

    SceneObject* CreateMenuObject(const SceneObject* prefab);
    static void LogWrongComponents(const SceneObject& object, const std::string& wanted);
    static std::string NameOf(const IMenu* menu);
    template<class T>
    T* OnlyMenuOf(SceneObject& object, bool& carriesOneT) const;

    std::vector<MenuState> _stack;
    std::deque<MenuOperation> _queue;
    Ref<SceneObject> _activeParent;
    IResourceCache* _cache = nullptr;
    bool _isModifying = false;
};

// ---------------------------------------------------------------------------------------------------------------

template<class T>
T* MenuManager::OnlyMenuOf(SceneObject& object, bool& carriesOneT) const
{
    const auto wanted = object.FindAll<T>();
    carriesOneT = wanted.size() == 1;
    if (!carriesOneT)
        LogWrongComponents(object, TypeInfo::Of<T>().fullName);
    else if (object.FindAll<IMenu>().size() != 1)
        LogWrongComponents(object, "IMenu");
    else
        return wanted.front();
    return nullptr;
}

template<class T>
T* MenuManager::AddMenu(T* menu)
{
    if (!CanStack(menu ? &menu->Object() : nullptr, menu))
        return nullptr;
    StackExisting(*menu);
    return menu;
}

template<class T>
T* MenuManager::AddMenu(SceneObject* object)
{
    if (!object)
    {
        Log::Error("null sceneObject sent to AddMenu in {}.", TypeInfo::Of(*this).fullName);
        return nullptr;
    }
    bool carriesOneT = false;
    T* menu = OnlyMenuOf<T>(*object, carriesOneT);
    if (!menu && carriesOneT)
        Destroy(object);
    return menu ? AddMenu(menu) : nullptr;
}

template<class T>
T* MenuManager::CreateAndAddMenu(const SceneObject* prefab, const std::function<void(T&)>& initializer)
{
    SceneObject* object = CreateMenuObject(prefab);
    if (!object)
        return nullptr;
    bool carriesOneT = false;
    T* menu = OnlyMenuOf<T>(*object, carriesOneT);
    if (!menu)
    {
        Destroy(object);
        return nullptr;
    }
    if (initializer)
        initializer(*menu);
    AddMenuToStack(*menu);
    return menu;
}

template<class T>
T* MenuManager::CreateAndAddMenu(const T* prefab)
{
    if (prefab)
        return CreateAndAddMenu<T>(&prefab->Object());
    Log::Error("null menu sent to CreateAndAddMenu in {}", TypeInfo::Of(*this).fullName);
    return nullptr;
}

template<class T>
T* MenuManager::CreateAndAddMenuFromResource(const std::string& path, const std::function<void(T&)>& initializer)
{
    IResourceCache& cache = InternalResourceCache();
    const ILoadedResource& loaded = cache.IsResourceLoaded(path) ? cache[path] : cache.LoadResource(path);
    T* menu = CreateAndAddMenu<T>(loaded.Resource(), initializer);
    if (menu)
        cache.RegisterInstance(path, menu->Object());
    return menu;
}
