/*
 * Gathers components from the object trees of the loaded scenes, root by root; the search for one
 * builds the whole list and takes its front.
 */
#pragma once

#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"

template<class T>
std::vector<T*> Scene::FindAll(bool alsoInactive)
{
    std::vector<T*> all;
    for (const auto& scene : Loaded())
        for (const SceneObject* root : scene->_roots)
            for (T* found : root->FindAllBelow<T>(alsoInactive))
                all.push_back(found);
    return all;
}

template<class T>
T* Scene::FindFirst()
{
    const auto all = FindAll<T>();
    return all.empty() ? nullptr : all.front();
}
