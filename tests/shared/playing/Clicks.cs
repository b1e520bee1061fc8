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
        foreach (PlatformEventKind kind in (PlatformEventKind[])[PlatformEventKind.PointerMoved, PlatformEventKind.ButtonDown, PlatformEventKind.ButtonUp])
        {
            ((NullPlatform)device).Send(new PlatformEvent(kind, 0, place.X, place.Y));
            run?.Invoke();
        }
    }

    /// <summary>On the screen.</summary>
    public static Vector2 MiddleOf(Button button) => UIHelpers.ScreenRect(button.Transform).Centre;

    /// <summary>The middle of a button, if a click there presses it. None if something else lies there.</summary>
    public static Vector2? Reach(Button button)
    {
        Vector2 place = MiddleOf(button);
        List<Hit> hits = [];
        EventSystem.Current?.FindHits(place, hits);
        return hits is [{ Object: { } hit }, ..] && hit.GetAbove<Button>() == button ? place : null;
    }
}
