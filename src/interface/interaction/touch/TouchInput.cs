using System;
using System.Collections.Generic;
using CV.Praxel;
using Stage;
using Stage.Drawing;
using Stage.Input;

namespace Ossia;

/// <summary>
/// Offers each new touch to the handlers below its object, the deepest first, until one takes it. It reaches them through any screen
/// that lies above: stories switch their colliders off meanwhile.
/// </summary>
[FrameOrder(-1)]
public class TouchInput : ScriptBehaviour
{
    private static readonly PerEngine<TouchTable> _tables = new(static () => new TouchTable());

    private readonly List<TouchHandler> _handlers = [];

    /// <summary>Sees what is touched.</summary>
    [Authored]
    public Camera? Camera { get; set; }

    /// <summary>Without a camera of its own: the main one, or else that of the screens.</summary>
    [Authored]
    public bool UseMainCamera { get; set; }

    /// <summary>The touches of this frame. One that has ended stays for another frame, as it was before.</summary>
    public static IEnumerable<Touch> Touches => Table.Touches.Values;

    private static TouchTable Table => _tables.Current.Refresh();

    public static bool TryGetTouch(int id, out Touch touch) => Table.Touches.TryGetValue(id, out touch);

    public static Touch? GetTouch(int id) => TryGetTouch(id, out Touch touch) ? touch : null;

    /// <summary>Whether a handler has taken it.</summary>
    public static bool IsUsed(Touch touch) => Table.Used.Contains(touch.Id);

    public static void Use(Touch touch) => Table.Used.Add(touch.Id);

    /// <summary>Whether it was released in this frame.</summary>
    internal static bool HasEnded(int id) => Table.Ended.Contains(id);

    protected override void EachFrame() => HandleTouches();

    protected virtual void HandleTouches()
    {
        foreach (Touch touch in Stage.Input.Touches.All)
        {
            if (touch.Phase != TouchPhase.Began || IsUsed(touch)) continue;
            Camera? camera = Camera is { IsAlive: true } own ? own : UseMainCamera ? Camera.Main : UIManager.Instance?.UICamera;
            _handlers.Clear();
            AddHandlers(Transform);
            if (!Offer(camera, touch, hasPriority: true)) Offer(camera, touch, hasPriority: false);
        }
    }

    private void AddHandlers(Transform from)
    {
        if (!from.SceneObject.IsActiveInHierarchy) return;
        foreach (Transform child in from.Children) AddHandlers(child);
        if (from.SceneObject.Get<TouchHandler>() is { IsActiveAndEnabled: true } handler) _handlers.Add(handler);
    }

    private bool Offer(Camera? camera, Touch touch, bool hasPriority)
    {
        foreach (TouchHandler handler in _handlers)
        {
            if (handler.IsAlive && handler.HasPriority == hasPriority && handler.HandleTouch(camera, touch)) return true;
        }

        return false;
    }

    /// <summary>The touches of all scenes. They are read once a frame, however many components ask.</summary>
    private sealed class TouchTable
    {
        private long _frame;

        public Dictionary<int, Touch> Touches { get; } = new(5);

        public HashSet<int> Used { get; } = [];

        public HashSet<int> Ended { get; } = [];

        public TouchTable Refresh()
        {
            if (_frame == Time.Frame) return this;
            _frame = Time.Frame;
            // A touch that isn't reported any more has ended: its end may have come in a scene without this component.
            foreach (int id in Touches.Keys)
            {
                if (!Ended.Contains(id) && IsThere(id)) continue;
                Touches.Remove(id);
                Used.Remove(id);
            }

            Ended.Clear();
            foreach (Touch touch in Stage.Input.Touches.All)
            {
                if (touch.IsOver) Ended.Add(touch.Id);
                else Touches[touch.Id] = touch;
            }

            return this;
        }

        private static bool IsThere(int id)
        {
            foreach (Touch touch in Stage.Input.Touches.All)
            {
                if (touch.Id == id) return true;
            }

            return false;
        }
    }
}

public static class TouchExtensions
{
    /// <inheritdoc cref="TouchInput.IsUsed"/>
    public static bool IsUsed(this Touch touch) => TouchInput.IsUsed(touch);

    public static void Use(this Touch touch) => TouchInput.Use(touch);
}
