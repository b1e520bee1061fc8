using System;
using System.Collections.Generic;

namespace Stage.UI;

/// <summary>Hands pointer events to objects, as the event system does.</summary>
public static class PointerEvents
{
    /// <summary>The nearest object, from this one up, where something handles events of a kind now.</summary>
    public static SceneObject? FindHandler<T>(SceneObject? from) where T : class, IPointerHandler
    {
        if (from == null) return null;
        for (Transform? at = from.Transform; at is not null; at = at.Parent)
        {
            foreach (Component component in at.SceneObject.ComponentList)
            {
                if (component.IsOn && Handles<T>(component)) return at.SceneObject;
            }
        }

        return null;
    }

    /// <summary>
    /// Calls every enabled component of the object that handles the kind; one that fails is logged. False where there is none.
    /// </summary>
    public static bool Send<T>(SceneObject? receiver, PointerData data, Action<T, PointerData> handle) where T : class, IPointerHandler =>
        Send(receiver, data, handle, null);

    /// <summary>Sends to the nearest object, from this one up, that handles the kind, and gives it back.</summary>
    public static SceneObject? SendUp<T>(SceneObject? from, PointerData data, Action<T, PointerData> handle)
        where T : class, IPointerHandler
    {
        SceneObject? receiver = FindHandler<T>(from);
        Send(receiver, data, handle);
        return receiver;
    }

    /// <summary>Calls every enabled component of the object that handles the kind, and lists them.</summary>
    internal static bool Send<T>(SceneObject? receiver, PointerData data, Action<T, PointerData> handle, List<Component>? called)
        where T : class, IPointerHandler
    {
        if (receiver == null) return false;
        bool isHandled = false;
        using Snapshot components = Snapshot.Of(receiver.ComponentList);
        foreach (Component component in components.Items)
        {
            if (!component.IsOn || !Handles<T>(component)) continue;
            called?.Add(component);
            isHandled = true;
            Call(component, data, handle);
        }

        return isHandled;
    }

    /// <summary>
    /// Ends what an earlier event began: calls the components that were called then, even if the object is no longer active, and those
    /// that handle the event now.
    /// </summary>
    internal static void SendEnd<T>(SceneObject? receiver, PointerData data, Action<T, PointerData> handle, List<Component> called)
        where T : class, IPointerHandler
    {
        if (receiver == null) return;
        using Snapshot components = Snapshot.Of(receiver.ComponentList);
        foreach (Component component in components.Items)
        {
            if (component.IsAlive && (component.IsOn || called.Contains(component)) && Handles<T>(component)) Call(component, data, handle);
        }
    }

    private static bool Handles<T>(Component component) =>
        component is T && (component is not EventTrigger trigger || trigger.Handles(typeof(T)));

    private static void Call<T>(Component component, PointerData data, Action<T, PointerData> handle) where T : class =>
        Guarded.Run(static call => call.handle((T)(object)call.component, call.data), (component, data, handle));
}
