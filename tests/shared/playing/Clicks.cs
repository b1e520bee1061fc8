using System;
using System.Collections.Generic;
using System.Numerics;
using CV.Praxel;
using Stage.Platform;
using Stage.UI;

namespace Lyrra;

/// <summary>The mouse in the hand of a player.</summary>
internal static class Clicks
{
    /// <param name="run">Runs frames after each of the click's events. Without it the next frame gets all of them.</param>
    public static void Click(this IPlatform device, Vector2 place, Action? run = null)
    {
        foreach (PlatformEvent part in At(place))
        {
            ((NullPlatform)device).Send(part);
            run?.Invoke();
        }
    }

    /// <summary>The events that a mouse sends for a click.</summary>
    public static PlatformEvent[] At(Vector2 place) =>
    [
        new(PlatformEventKind.PointerMoved, 0, place.X, place.Y),
        new(PlatformEventKind.ButtonDown, 0, place.X, place.Y),
        new(PlatformEventKind.ButtonUp, 0, place.X, place.Y),
    ];

    /// <summary>On the screen.</summary>
    public static Vector2 MiddleOf(Button button) => UIHelpers.ScreenRect(button.Transform).Centre;

    /// <summary>The middle of a button, if a click there presses it. None if something else lies there, or just came or went.</summary>
    public static Vector2? Reach(Button button)
    {
        if (!EventSystem.TakesPresses) return null;
        Vector2 place = MiddleOf(button);
        List<Hit> hits = [];
        EventSystem.Current?.FindHits(place, hits);
        return hits is [{ Object: { } hit }, ..] && hit.GetAbove<Button>() == button ? place : null;
    }
}
