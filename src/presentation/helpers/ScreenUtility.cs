using System;
using System.Collections.Generic;
using Stage;
using Stage.Device;

namespace CV.Praxel;

/// <summary>The size and shape of the picture, looked at once a frame, and who wants to hear of changes.</summary>
public static class ScreenUtility
{
    private static readonly PerEngine<State> _state = new(static () => new State());

    /// <summary>What is new, while those that listen are told.</summary>
    public static ChangedProperty StateChanges => Now.Changes;

    public static (int Width, int Height) ScreenSize
    {
        get
        {
            SingletonInit();
            return Now.Size;
        }
    }

    /// <summary>Unknown until something else has been asked for.</summary>
    public static ScreenOrientation Orientation => Now.Orientation;

    private static State Now => _state.Current;

    /// <summary>Width by height.</summary>
    public static float ScreenAspect() => (float)ScreenSize.Width / ScreenSize.Height;

    /// <param name="invokeNow">Whether the action also runs at once.</param>
    /// <param name="forceFirst">Puts it behind the others, and not before them.</param>
    public static void RegisterScreenEvents(Action action, bool invokeNow = true, bool forceFirst = false)
    {
        SingletonInit();
        Now.Listeners.Insert(forceFirst ? Now.Listeners.Count : 0, action);
        if (invokeNow && Now.LastSize.Width != 0) action();
    }

    public static void UnScreenEvents(Action action) => Now.Listeners.Remove(action);

    /// <summary>Begins to look, once.</summary>
    public static void SingletonInit()
    {
        if (Now.IsLooking) return;
        Now.IsLooking = true;
        // After all updates, and before anything is laid out.
        Stage.Engine.Current.Steps.Add(FrameSlot.Tweens, int.MinValue, Look);
        Look();
    }

    private static void Look()
    {
        State now = Now;
        if (Screen.Width == 0) return;
        now.Size = (Screen.Width, Screen.Height);
        bool isWide = now.Size.Height < now.Size.Width;
        now.Orientation = (Screen.Orientation, isWide) switch
        {
            (ScreenOrientation.LandscapeRight, true) => ScreenOrientation.LandscapeRight,
            (ScreenOrientation.PortraitUpsideDown, false) => ScreenOrientation.PortraitUpsideDown,
            _ => isWide ? ScreenOrientation.LandscapeLeft : ScreenOrientation.Portrait,
        };
        if (now.Orientation != now.LastOrientation) now.Changes |= ChangedProperty.Orientation;
        if (now.Size != now.LastSize) now.Changes |= ChangedProperty.Size;
        if (now.Changes == ChangedProperty.None) return;
        (now.LastSize, now.LastOrientation) = (now.Size, now.Orientation);
        foreach (Action listener in (Action[])[.. now.Listeners]) Guarded.Run(listener);
        now.Changes = ChangedProperty.None;
    }

    [Flags]
    public enum ChangedProperty
    {
        None = 0,
        Orientation = 1,
        Size = 2,
        SafeArea = 4,
    }

    private sealed class State
    {
        public List<Action> Listeners { get; } = [];

        public bool IsLooking { get; set; }

        public ChangedProperty Changes { get; set; }

        public (int Width, int Height) Size { get; set; }

        public (int Width, int Height) LastSize { get; set; }

        public ScreenOrientation Orientation { get; set; }

        public ScreenOrientation LastOrientation { get; set; }
    }
}
