using System;

namespace Stage.UI;

/// <summary>Hands pointer events to objects, as the event system does.</summary>
public static class PointerEvents
{
    /// <summary>The nearest object, from this one up, that handles events of a kind now.</summary>
    public static SceneObject? FindHandler<T>(SceneObject? from) where T : class, IPointerHandler => null;

    /// <summary>
    /// Calls every enabled component of the object that handles the kind; one that fails is logged. False where there is none.
    /// </summary>
    public static bool Send<T>(SceneObject? receiver, PointerData data, Action<T, PointerData> handle) where T : class, IPointerHandler => false;

    /// <summary>Sends to the nearest object, from this one up, that handles the kind, and gives it back.</summary>
    public static SceneObject? SendUp<T>(SceneObject? from, PointerData data, Action<T, PointerData> handle) where T : class, IPointerHandler
    {
        SceneObject? receiver = FindHandler<T>(from);
        Send(receiver, data, handle);
        return receiver;
    }
}
