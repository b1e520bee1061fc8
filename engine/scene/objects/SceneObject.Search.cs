using System;
using System.Collections.Generic;

namespace Stage;

/// <summary>Components are found by class, base class or interface: parents before children, in the order of adding.</summary>
public sealed partial class SceneObject
{
    public T? Get<T>() where T : class
    {
        if (!IsAlive) return null;
        foreach (Component component in _components)
        {
            if (component is T found) return found;
        }

        return null;
    }

    public Component? Get(Type type)
    {
        if (!IsAlive) return null;
        foreach (Component component in _components)
        {
            if (type.IsInstanceOfType(component)) return component;
        }

        return null;
    }

    /// <summary>
    /// By the name of the class, the full name where there is a dot. A component of exactly that class goes before derived ones.
    /// </summary>
    public Component? Get(string typeName)
    {
        if (!IsAlive) return null;
        Component? derived = null;
        foreach (Component component in _components)
        {
            Type exact = component.GetType();
            for (Type? type = exact; type != typeof(EngineObject); type = type!.BaseType)
            {
                if ((typeName.Contains('.') ? type!.FullName : type!.Name) != typeName) continue;
                if (type == exact) return component;
                derived ??= component;
                break;
            }
        }

        return derived;
    }

    /// <summary>Searches this object and everything below.</summary>
    public T? GetBelow<T>(bool includeInactive = false) where T : class
    {
        if (!includeInactive && !IsActiveInHierarchy) return null;
        if (Get<T>() is { } found) return found;
        foreach (Transform child in Transform.Children)
        {
            if (child.SceneObject.GetBelow<T>(includeInactive) is { } below) return below;
        }

        return null;
    }

    /// <summary>Searches this object and everything above, nearest first.</summary>
    public T? GetAbove<T>(bool includeInactive = false) where T : class
    {
        for (Transform? at = Transform; at is not null; at = at.Parent)
        {
            if ((includeInactive || at.SceneObject.IsActiveInHierarchy) && at.SceneObject.Get<T>() is { } found) return found;
        }

        return null;
    }

    /// <summary>Adds all that fit to the list, as the other searches with a list do.</summary>
    public void GetAll<T>(List<T> found) where T : class
    {
        if (!IsAlive) return;
        foreach (Component component in _components)
        {
            if (component is T match) found.Add(match);
        }
    }

    public void GetAllBelow<T>(List<T> found, bool includeInactive = false) where T : class
    {
        if (!includeInactive && !IsActiveInHierarchy) return;
        GetAll(found);
        foreach (Transform child in Transform.Children) child.SceneObject.GetAllBelow(found, includeInactive);
    }

    public void GetAllAbove<T>(List<T> found, bool includeInactive = false) where T : class
    {
        for (Transform? at = Transform; at is not null; at = at.Parent)
        {
            if (includeInactive || at.SceneObject.IsActiveInHierarchy) at.SceneObject.GetAll(found);
        }
    }
}
