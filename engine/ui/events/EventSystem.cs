using System;
using System.Collections.Generic;
using System.Numerics;
using Stage.Input;

namespace Stage.UI;

/// <summary>
/// Sends what pointers do to the objects under them, before the updates of each frame. Without one that is enabled nothing is sent;
/// mouse, touches and keys can be read all the same.
/// </summary>
public sealed class EventSystem : Behaviour
{
    /// <summary>The one that is enabled; of several, the first one.</summary>
    public static EventSystem? Current => null;

    /// <summary>How many pixels a pressed pointer moves before it drags.</summary>
    [Authored]
    public int DragThreshold
    {
        get => Read(field);
        set => Change(ref field, value);
    } = Gestures.DragThreshold;

    /// <summary>The object that was selected last, by a press or by code.</summary>
    public SceneObject? Selected => null;

    /// <summary>The object under the pointer that was used last.</summary>
    public SceneObject? Focused => null;

    public void Select(SceneObject? element)
    {
    }

    /// <summary>Adds everything under a point of the screen to a list, what lies in front first.</summary>
    public void FindHits(Vector2 screenPoint, List<Hit> hits)
    {
    }
}
