#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

class SceneObject;

/// A loaded scene: the roots of the trees in which everything lives. Scenes are authored under content/Scenes.
class Scene
{
public:
    const std::string& Name() const { return _name; }
    const std::vector<SceneObject*>& Roots() const { return _roots; }

    /// Adds a scene to those that are loaded. An empty name makes an empty scene. Throws when it can't be read.
    static Scene& Load(const std::string& name);
    /// The same in place of all that are loaded.
    static Scene& LoadAlone(const std::string& name);
    /// Destroys everything in it, at once, but for what is kept.
    static void Unload(Scene& scene);
    /// The end of a game: also what is kept.
    static void UnloadAll();
    /// Lets a root outlive its scene.
    static void Keep(SceneObject& root);

    static const std::vector<std::unique_ptr<Scene>>& Loaded();
    static Scene* Find(std::string_view name);
    /// Where new objects without a parent go: the scene loaded last, unless another was chosen.
    static Scene& Active();
    static void SetActive(Scene& scene);

    /// All live components of a class or interface, in the order of the scenes and trees. It walks everything:
    /// remember what it finds.
    template<class T>
    static std::vector<T*> FindAll(bool alsoInactive = false);
    template<class T>
    static T* FindFirst();

private:
    friend class SceneObject;
    friend class Lifecycle;

    void HandOverKeptRoots();

    std::string _name;
    std::vector<SceneObject*> _roots;
};
