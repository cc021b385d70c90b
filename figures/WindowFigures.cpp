#include "Figures.h"

#include "engine/Engine.h"
#include "engine/content/Content.h"
#include "engine/content/TemplateReader.h"
#include "engine/core/Types.h"
#include "engine/draw/Renderer.h"
#include "frame/AppInterface.h"
#include "ui/binding/GenericView.h"
#include "ui/binding/ObservableObjectBase.h"
#include "ui/menus/UIManager.h"

namespace WindowFigures
{
class Guest : public ObservableObjectBase
{
public:
    std::string name;
    int orders = 0;
    Sprite face;

    DESCRIBE(Guest, (ObservableObjectBase), (name, orders, face))
};

class GuestBook : public ObservableObjectBase
{
public:
    std::vector<std::shared_ptr<Guest>> guests;

    DESCRIBE(GuestBook, (ObservableObjectBase), (guests))
};
}
REGISTER_TYPE(WindowFigures::Guest)
REGISTER_TYPE(WindowFigures::GuestBook)

namespace
{
using namespace WindowFigures;

constexpr const char* rowFile = R"({
  "rect": { "size": [0, 64] },
  "components": [ { "GenericView": { "property": "manual Guest" } }, { "Panel": { "color": "#FFF7E6", "radius": 18 } } ],
  "children": {
    "Face": { "rect": { "anchor": "left", "position": [10, 0], "size": [48, 48] },
              "components": [ "Image", { "SpriteView": { "property": "parent Guest.face" } } ] },
    "Name": { "rect": { "size": [-300, 0] }, "components": [ "Label", { "TextView": { "properties": [ "parent Guest.name" ] } } ] },
    "Orders": { "rect": { "anchor": "right", "position": [-10, 0], "size": [120, 48] },
                "components": [ "Label", { "TextView": { "properties": [ "parent Guest.orders" ], "textTemplate": "{0} {0:order|orders}" } } ] }
  } })";

constexpr const char* windowFile = R"({
  "extends": "@UI/Window",
  "components": [ { "GenericView": { "property": "manual GuestBook" } }, "DefaultMenu" ],
  "children": { "Frame": { "children": { "List": {
    "extends": "@UI/ScrollList",
    "rect": { "position": [0, -36], "size": [-60, -136] },
    "components": [ { "ListView": { "property": "parent GuestBook.guests", "viewPrefab": "@Bench/Row", "listParent": "@./View/Content" } } ]
  } } } } })";

/// A list of 100 guests opens, bound and drawn.
const Figure windowOpen("window_open_ms",
                        []
                        {
                            Renderer::OpenWithoutWindow({1280, 720});
                            TemplateReader::Read("Bench/Row", "Row", Json::parse(rowFile));
                            TemplateReader::Read("Bench/Window", "Window", Json::parse(windowFile));
                            const auto book = std::make_shared<GuestBook>();
                            for (int i = 0; i < 100; ++i)
                            {
                                const auto guest = std::make_shared<Guest>();
                                guest->name = fmt::format("Guest {}", i);
                                guest->orders = i;
                                guest->face = {"👵"};
                                book->guests.push_back(guest);
                            }
                            AppInterface::UIManager = Instantiate(Content::Template("UI/Interface")).Find<UIManager>();
                            AppInterface::UIManager->Initialize();
                            MenuManager& stack = *AppInterface::UIManager->NormalStack();
                            DefaultMenu* window = nullptr;
                            const auto open = [&]
                            {
                                window = stack.CreateAndAddMenu<DefaultMenu>(&Content::Template("Bench/Window"));
                                window->Find<GenericView>()->SetManualTarget(ObjectRef(book));
                                Engine::Step(0.016f);
                            };
                            const auto close = [&]
                            {
                                if (window)
                                    window->CloseMenu();
                                Engine::Step(0.5f);
                            };
                            open();
                            const double time = TimeOf(open, close);
                            Engine::Reset();
                            Renderer::Close();
                            return time;
                        });
}
