/*
 * Keeps menus in a stack, the last entry on top, and tells each one whether it is seen and may be
 * touched. Adding ends in Push and removing in Remove; both set _isModifying while they raise
 * notices, and requests that arrive meanwhile go into _queue. ProcessQueue then runs the waiting
 * requests in order and, when none is left, has the stack checked. A menu that Turns holds back
 * stays outside the stack until OnFrame gets it from Turns::Next. OnFrame also offers the back key
 * to the menus from the top down.
 */
#include "ui/menus/MenuManager.h"

#include "engine/core/Clock.h"
#include "engine/core/Input.h"
#include "engine/draw/Artist.h"
#include "engine/ui/Button.h"
#include "ui/menus/Turns.h"

REGISTER_TYPE(MenuManager)

namespace
{
/// The stacks are asked in the order in which they were made; what one of them has used is gone for the next.
std::int64_t frameOfUsedBackKey = -1;

// Ends the stack's hold on a menu. A menu that is kept loses its stack too; one that is destroyed
// leaves the cache first, while its object still exists.
void Discard(MenuManager& stack, IMenu& menu, bool destroy)
{
    menu.SetMenuManager(nullptr);
    if (!destroy)
        return;
    stack.InternalResourceCache().DeregisterInstance(menu.MenuObject());
    Destroy(&menu.MenuObject());
}

void Notify(const std::function<void()>& notice)
{
    Guarded("A menu's notice failed", notice);
}
}

void MenuManager::OnCreated()
{
    SetMenuParent(menuParent);
}

void MenuManager::SetMenuParent(SceneObject* parent)
{
    SceneObject* next = parent ? parent : &Object();
    if (next == _activeParent)
        return;
    _activeParent = next;
    // From the bottom up, the order that CheckIntegrity expects of the siblings.
    for (const MenuState& state : _stack)
        if (state.menu)
            state.menu->MenuObject().SetParent(next, false);
}

SceneObject& MenuManager::MenuParent() const
{
    return *_activeParent;
}

IResourceCache& MenuManager::InternalResourceCache()
{
    if (!_cache)
        _cache = &ResourceCache::DefaultInstance();
    return *_cache;
}

void MenuManager::ClearUnusedResourceCache(bool unloadUnusedAssets)
{
    InternalResourceCache().ClearUnusedResources();
    if (unloadUnusedAssets)
        Artist::Tidy();
}

// ---- Questions

const MenuManager::MenuState* MenuManager::FindState(const IMenu* menu) const
{
    const auto found =
        std::find_if(_stack.begin(), _stack.end(), [=](const MenuState& state) { return state.menu == menu; });
    // A destroyed menu's entry holds null, so a question about null must not match it.
    return menu && found != _stack.end() ? &*found : nullptr;
}

std::vector<IMenu*> MenuManager::MenuStack() const
{
    std::vector<IMenu*> menus;
    for (const MenuState& state : _stack)
        if (state.menu)
            menus.push_back(state.menu);
    return menus;
}

bool MenuManager::IsMenuVisible(const IMenu* menu) const
{
    const MenuState* state = FindState(menu);
    return state && state->isVisible;
}

bool MenuManager::IsMenuInteractable(const IMenu* menu) const
{
    const MenuState* state = FindState(menu);
    return state && state->isInteractable;
}

bool MenuManager::IsTopMenu(const IMenu* menu) const
{
    return menu && !_stack.empty() && _stack.back().menu == menu;
}

bool MenuManager::IsMenuInStack(const IMenu* menu) const
{
    return FindState(menu);
}

bool MenuManager::WillBeInStack(const IMenu* menu) const
{
    bool isStacked = IsMenuInStack(menu);
    // The last request for the menu decides: stacked, then queued for removal and for adding
    // again, gives true.
    for (const MenuOperation& operation : _queue)
        if (operation.menu == menu)
            isStacked = operation.action == MenuPendingAddingToStack;
    return isStacked;
}

// ---- Opening

bool MenuManager::CanStack(SceneObject* object, IMenu* menu) const
{
    const std::string& type = TypeInfo::Of(*this).fullName;
    if (!menu || !object)
        Log::Error("null menu sent to AddMenuToStack in {}.", type);
    else if (IsMenuInStack(menu))
        Log::Error("{} has already been added to the stack.", NameOf(menu));
    else if (object->IsTemplate())
        Log::Error("{} must be an existing menu and not a prefab.  Try calling CreateAndAddMenu instead.",
                   NameOf(menu));
    else
        return true;
    return false;
}

void MenuManager::StackExisting(IMenu& menu)
{
    menu.MenuObject().SetParent(_activeParent, false);
    AddMenuToStack(menu);
}

SceneObject* MenuManager::CreateMenuObject(const SceneObject* prefab)
{
    if (prefab)
        return &Instantiate(*prefab, _activeParent);
    Log::Error("null prefab sent to in CreateAndAddMenu {}", TypeInfo::Of(*this).fullName);
    return nullptr;
}

void MenuManager::LogWrongComponents(const SceneObject& object, const std::string& wanted)
{
    Log::Error("{} must have exactly one {} component", object.Name(), wanted);
}

std::string MenuManager::NameOf(const IMenu* menu)
{
    return const_cast<IMenu*>(menu)->MenuObject().Name();
}

void MenuManager::AddMenuToStack(IMenu& menu)
{
    menu.SetMenuManager(this); // also while it waits, so that it can be closed again
    if (_isModifying)
        _queue.push_back({&menu, MenuPendingAddingToStack});
    else
        Push(menu);
}

void MenuManager::Push(IMenu& menu)
{
    // This may be called from ProcessQueue, so a menu that has to wait must still let the rest of
    // the queue run.
    if (Turns::MustWait(menu))
    {
        Turns::Wait(menu);
        return ProcessQueue();
    }
    _isModifying = true;
    _stack.push_back({&menu});
    // Before the notices, so that the new menu and those below already know their state when
    // MenuAddedToMenuManager is called.
    UpdateMenus();
    Notify([&] { menu.MenuAddedToMenuManager(*this); });
    Notify([&] { menu.MenuDidBecomeTopMenu(); });
    TopMenuChanged.Raise(*this);
    MenuManagerChanged.Raise(*this);
    // Cleared before the queue runs; otherwise a queued removal would go straight back into the
    // queue.
    _isModifying = false;
    ProcessQueue();
}

// ---- Closing

void MenuManager::RemoveMenu(IMenu* menu, bool destroy)
{
    RemoveMenuFromStack(menu, destroy);
}

void MenuManager::RemoveMenu(SceneObject* object, bool destroy)
{
    if (!object)
    {
        Log::Error("null sceneObject sent to RemoveMenu in {}", TypeInfo::Of(*this).fullName);
        return;
    }
    const auto menus = object->FindAll<IMenu>();
    if (menus.size() == 1)
        RemoveMenuFromStack(menus.front(), destroy);
    else
        LogWrongComponents(*object, "IMenu");
}

void MenuManager::RemoveMenuFromStack(IMenu* menu, bool destroy)
{
    const std::string& type = TypeInfo::Of(*this).fullName;
    if (!menu)
    {
        Log::Error("null menu sent to RemoveMenuFromStack in {}", type);
        return;
    }
    if (!menu->MenuManager() || menu->MenuObject().IsDying())
        Log::Error("Destroyed or already removed {} sent to RemoveMenuFromStack in {}", NameOf(menu), type);
    // Changing _stack now would upset the loops and notices of the change in progress, so the
    // request waits.
    if (_isModifying)
    {
        _queue.push_back({menu, MenuPendingRemovalFromStack, destroy});
        return;
    }
    for (std::size_t place = _stack.size(); place-- > 0;)
        if (_stack[place].menu == menu)
            return Remove(place, destroy);
    // Not in the stack, but perhaps still held back by Turns; then it goes without a removal
    // notice, since it was not added.
    if (Turns::StopWaiting(*menu))
        Discard(*this, *menu, destroy);
    else
        Log::Error("Trying to remove {} which isn't in the stack", NameOf(menu));
    ProcessQueue();
}

void MenuManager::Remove(std::size_t place, bool destroy)
{
    _isModifying = true;
    // Taken before the entry is erased. The test for wasTop needs the old size too: of three
    // menus, place 2 is the top.
    IMenu& menu = *_stack[place].menu;
    const bool wasTop = place + 1 == _stack.size();
    _stack.erase(_stack.begin() + std::ptrdiff_t(place));
    Notify([&] { menu.MenuRemovedFromMenuManager(*this); });
    UpdateMenus();
    if (wasTop && !_stack.empty() && _stack.back().menu)
        Notify([&] { _stack.back().menu->MenuDidBecomeTopMenu(); });
    // After the notices, so that the menu still names this stack as its own while it hears of its
    // removal.
    Discard(*this, menu, destroy);
    if (wasTop)
        TopMenuChanged.Raise(*this);
    MenuManagerChanged.Raise(*this);
    _isModifying = false;
    ProcessQueue();
}

// ---- Changes that waited

void MenuManager::ProcessQueue()
{
    // One request a call: Push and RemoveMenuFromStack carry it out and lead back here, so the
    // check sees the stack once it has settled.
    if (_queue.empty())
        return CheckIntegrity();
    const MenuOperation operation = _queue.front();
    // Taken out before it runs, as running it calls this method again.
    _queue.pop_front();
    if (!operation.menu)
        ProcessQueue(); // it was destroyed meanwhile
    else if (operation.action == MenuPendingRemovalFromStack)
        RemoveMenuFromStack(operation.menu, operation.destroy);
    else
        Push(*operation.menu);
}

/// From the top down: each menu may hide or disable those below it. A menu hears only what has changed for it.
void MenuManager::UpdateMenus()
{
    Button::LookAgain();
    // With A, B and C from the bottom up and B hiding those below, C and B are visible and A is
    // not; once false, it stays false down to the bottom.
    bool isVisible = true;
    for (std::size_t i = _stack.size(); i-- > 0;)
        if (IMenu* menu = _stack[i].menu)
        {
            if (std::exchange(_stack[i].isVisible, isVisible) != isVisible)
                Notify([&] { menu->SetMenuToBeVisible(isVisible); });
            isVisible &= !menu->DoesHideMenusBelowMenu();
        }
    // A pass of its own, after visibility is settled: a menu that hides those below may still
    // leave them touchable, and the reverse.
    bool isInteractable = true;
    for (std::size_t i = _stack.size(); i-- > 0;)
        if (IMenu* menu = _stack[i].menu)
        {
            if (std::exchange(_stack[i].isInteractable, isInteractable) != isInteractable)
                Notify([&] { menu->SetMenuInteractability(isInteractable); });
            isInteractable &= !menu->DoesBlockInteractionBelowMenu();
        }
}

// Reports the first irregularity and repairs nothing. Siblings need not be adjacent: places 0, 2,
// 5 pass, while a 1 after the 2 is reported.
void MenuManager::CheckIntegrity() const
{
    const std::string& type = TypeInfo::Of(*this).fullName;
    int lastPlace = -1;
    for (const MenuState& state : _stack)
    {
        if (!state.menu)
            return Log::Error("menu exists in {} but it's destroyed", type);
        const SceneObject& object = state.menu->MenuObject();
        if (object.Parent() != _activeParent)
            return Log::Error("{} was moved to a different parent outside of the {}", object.Name(), type);
        if (object.SiblingIndex() < lastPlace)
            return Log::Error("{} has had it's sibling index moved since it was added to {}", object.Name(), type);
        lastPlace = object.SiblingIndex();
    }
}

// ---- The back key

void MenuManager::OnFrame()
{
    // One menu a frame at most gets its turn here; Push asks MustWait again.
    if (IMenu* next = Turns::Next(*this))
        StackExisting(*next);
    if (!Input::KeyWentDown(Key::Back) || frameOfUsedBackKey == Clock::frame)
        return;
    // A menu that closes itself in its handler is put in the queue, so _stack keeps its size
    // during the loop; the removal follows in ProcessQueue below.
    const bool wasModifying = std::exchange(_isModifying, true);
    for (std::size_t i = _stack.size(); i-- > 0;)
    {
        const MenuState state = _stack[i];
        bool isUsed = false;
        if (state.menu && state.isVisible && state.isInteractable)
            Notify([&] { isUsed = state.menu->HandleAndroidBackNavigation(); });
        if (!isUsed)
            continue;
        frameOfUsedBackKey = Clock::frame;
        break;
    }
    _isModifying = wasModifying;
    ProcessQueue();
}
