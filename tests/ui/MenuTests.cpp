/*
 * Drives a MenuManager with windows that write down what they are told, and checks the order of
 * notices, the queueing of changes made during a notice, the back key and the unloading of
 * templates. Windows append to one shared string, which SetUp clears, so a test can compare a
 * whole sequence at once. Logged errors are gathered beside it, because the manager reports a
 * failing notice there and does not let it reach the caller.
 */
#include "engine/Engine.h"
#include "engine/scene/SceneObject.h"
#include "ui/menus/DefaultMenu.h"
#include "ui/menus/MenuManager.h"
#include "ui/menus/Turns.h"

#include <gtest/gtest.h>

namespace MenuTests
{
std::string told; // what the windows heard, in order

class Window : public DefaultMenu
{
public:
    // Runs once, the next time the window comes to the top.
    std::function<void()> onTop;

    DESCRIBE(Window, (DefaultMenu), ())

private:
    void MenuDidBecomeTopMenu() override
    {
        told += Name() + "^ ";
        // Emptied before the call, so a window that reaches the top again does not repeat its
        // reaction. The local copy also keeps the function alive while it runs.
        if (const auto reaction = std::exchange(onTop, nullptr))
            reaction();
    }
    void SetMenuToBeVisible(bool visible) override
    {
        told += Name() + (visible ? "+ " : "- ");
        DefaultMenu::SetMenuToBeVisible(visible);
    }
};

class MenuTest : public testing::Test
{
protected:
    void SetUp() override
    {
        told.clear();
        stack = &SceneObject::Create("Stack").Add<MenuManager>();
        listening = Log::Listen(
            [this](const LogEntry& entry)
            {
                if (entry.level >= LogLevel::Error)
                    errors.push_back(entry.message);
            });
    }
    // Runs before the fixture's members are destroyed, so errors logged during the reset still
    // find a living list.
    void TearDown() override { Engine::Reset(); }

    Window& Open(const std::string& name, bool hides = false)
    {
        SceneObject& object = SceneObject::Create(name);
        Window& window = object.Add<Window>();
        window.shouldHideMenusBelowMenu = hides;
        return *stack->AddMenu(&window);
    }
    static void PressBack()
    {
        InputState input;
        input.keys = {Key::Back};
        Engine::Step(0.1f, input);
    }

    MenuManager* stack = nullptr;
    std::vector<std::string> errors;
    std::shared_ptr<void> listening;
};
}
REGISTER_TYPE(MenuTests::Window)
using namespace MenuTests;

TEST_F(MenuTest, AWindowThatCoversOthersHidesThemOnce)
{
    Window& a = Open("a");
    Window& b = Open("b", true);
    Window& c = Open("c");
    // The covering window is shown before the one below is hidden, and hears that it is on top
    // last. c hides nothing, so b stays visible but no longer takes input.
    EXPECT_EQ(told, "a+ a^ b+ a- b^ c+ c^ ");
    EXPECT_FALSE(stack->IsMenuVisible(&a));
    EXPECT_TRUE(stack->IsMenuVisible(&b));
    EXPECT_FALSE(stack->IsMenuInteractable(&b));

    told.clear();
    b.CloseMenu();
    // With b gone nothing covers a, so it shows again; it gets no top notice yet because c is
    // still above it.
    EXPECT_EQ(told, "a+ ");
    c.CloseMenu();
    // The string was not cleared, so closing c has added just the top notice.
    EXPECT_EQ(told, "a+ a^ ");
    EXPECT_TRUE(stack->IsMenuInteractable(&a));
    EXPECT_THAT(errors, testing::IsEmpty());
}

TEST_F(MenuTest, WindowsOpenAndCloseOthersFromTheirNotices)
{
    Window& a = Open("a");
    a.allowTouchesBelowMenu = true;
    int closed = 0;
    Window* waiting = nullptr;
    SceneObject& object = SceneObject::Create("b");
    Window& b = object.Add<Window>();
    // Set before the window is added, since the notice comes from within AddMenu. What it asks of
    // the stack has to wait until the notice is over.
    b.onTop = [&]
    {
        waiting = &Open("c");
        EXPECT_FALSE(stack->IsMenuInStack(waiting));
        // This subscription ends with the function, so the count of 1 shows that Closed is raised
        // at once, and that the second close adds nothing.
        const Subscription hears = waiting->Closed.Add([&] { ++closed; });
        waiting->CloseMenu(); // before it has even come
        waiting->CloseMenu();
        Open("d");
        a.CloseMenu();
        throw std::runtime_error("a notice that fails must not freeze the stack");
    };
    stack->AddMenu(&b);
    EXPECT_EQ(closed, 1);
    std::string names;
    for (IMenu* menu : stack->MenuStack())
        names += menu->MenuObject().Name();
    // From the bottom up: a was closed, c never came, and d was still added although the notice
    // threw after asking for it.
    EXPECT_EQ(names, "bd");
    EXPECT_EQ(errors.size(), 1u);
}

TEST_F(MenuTest, AWindowThatIsClosedBeforeItsTurnHoldsUpNobody)
{
    // Static, so it has to be pointed at the stack of this test.
    Turns::speaker = stack;
    SceneObject& celebration = SceneObject::Create("celebration");
    celebration.Add<Turns>();
    Window& waiting = *stack->AddMenu(&celebration.Add<Window>());
    // Having Turns beside it makes the window wait: AddMenu returns it although it is not in the
    // stack yet.
    EXPECT_FALSE(stack->IsMenuInStack(&waiting));
    Window& window = SceneObject::Create("a").Add<Window>();
    window.onTop = [&]
    {
        // Closing the waiting window inside a notice must not block the queue, so b still arrives
        // and the stack ends with a and b.
        waiting.CloseMenu();
        Open("b");
    };
    stack->AddMenu(&window);
    EXPECT_EQ(stack->MenuStack().size(), 2u);
    EXPECT_THAT(errors, testing::IsEmpty());
}

TEST_F(MenuTest, TheBackKeyGoesToTheTopmostWindowThatWantsIt)
{
    Window& bottom = Open("bottom");
    Window& top = Open("top");
    // The top window ignores the key, yet it must not fall through to the one below.
    top.backButtonAction = DefaultMenu::BackButtonAction::None;
    PressBack();
    EXPECT_TRUE(stack->IsMenuInStack(&bottom)); // it takes no input below the other
    top.CloseMenu();
    Engine::Step(0.1f);

    // The older stack is asked first, and one press closes one window.
    MenuManager& game = SceneObject::Create("Game").Add<MenuManager>();
    Window& below = *game.AddMenu(&SceneObject::Create("below").Add<Window>());
    PressBack();
    EXPECT_TRUE(stack->MenuStack().empty());
    EXPECT_TRUE(game.IsMenuInStack(&below));
    PressBack();
    EXPECT_TRUE(game.MenuStack().empty());
}

TEST_F(MenuTest, TemplatesStayWhileAWindowOfTheirsLives)
{
    // A missing template is thrown to the caller and not logged, as the empty error list at the
    // end confirms.
    EXPECT_THROW(stack->CreateAndAddMenuFromResource<DefaultMenu>("MenuPrefabs/NoSuchWindow"),
                 BadResourcePathException);
    const std::string path = "MenuPrefabs/EmptyBlockingWindow";
    auto* window = stack->CreateAndAddMenuFromResource<DefaultMenu>(path);
    IResourceCache& cache = stack->InternalResourceCache();
    // The open window still counts as a use of its template, so clearing spares it; after the
    // close the same call unloads it.
    stack->ClearUnusedResourceCache();
    EXPECT_TRUE(cache.IsResourceLoaded(path));
    window->CloseMenu();
    stack->ClearUnusedResourceCache();
    EXPECT_FALSE(cache.IsResourceLoaded(path));
    EXPECT_THAT(errors, testing::IsEmpty());
}
