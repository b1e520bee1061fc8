using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using Corvane.Kelvar.UI;
using CV.Praxel;
using Quorrel.UI;
using Stage;
using Stage.Drawing;
using Stage.Platform;
using Stage.Text;
using Stage.UI;

namespace Lyrra.Desktop.Tests.Stories;

/// <summary>Plays the story of the lantern as someone does who sees the square: reads on, drags, and taps what has a sign.</summary>
/// <param name="gift">The thing that is given away: "post", where the lantern hangs, or "key".</param>
/// <param name="run">Runs a frame.</param>
internal sealed class LanternPlayer(string gift, Action run)
{
    private bool _hasAsked;

    /// <summary>The signs, prices and counts that were seen.</summary>
    public HashSet<string> Seen { get; } = [];

    /// <summary>The least way on the screen from one thing that can be dragged to the next.</summary>
    public float Room { get; private set; } = float.MaxValue;

    private static Scenes Scenes => Engine.Current.Scenes;

    private static IEnumerable<SceneObject> Food => new[] { "bread", "apple", "socks" }.Select(Find).OfType<SceneObject>();

    private static IPlatform Device => Engine.Current.Platform;

    /// <summary>The text on the card, or the one over the square.</summary>
    public static string Heard => TextIn("head", "title") ?? TextIn("card", "text") ?? "";

    /// <summary>False while there is nothing to do.</summary>
    public bool GoOn()
    {
        LookAround();
        if (Scenes.Find<PopupDialog>() is { IsShowing: true, CommandButton.Button: { } yes } offer)
        {
            // Clicks the price once, so that a tooltip explains it.
            if (_hasAsked || offer.SceneObject.GetBelow<CostItem>() is not { } price) return Press(yes) || PutTooltipAway();
            _hasAsked = true;
            Device.Click(UIHelpers.ScreenRect(price.Transform).Centre, run);
            return true;
        }

        if (Find("next")?.Get<CVButton>() is { } next) return Press(next);
        string? sign = new[] { gift, "key", "chest" }.FirstOrDefault(static name => Find($"{name}-mark") is not null);
        if (sign is not null) return Tap(sign == "chest" && Find("key") is not null ? "key" : sign);
        if (Find("box") is null || Food.FirstOrDefault() is not { } food) return false;
        Drag(food, SeenAt(Find("box")!));
        return true;
    }

    public void Drag(SceneObject thing, Vector2 to)
    {
        Vector2 from = SeenAt(thing);
        Send(PlatformEventKind.PointerMoved, from);
        Send(PlatformEventKind.ButtonDown, from);
        for (int step = 1; step <= 8; step++) Send(PlatformEventKind.PointerMoved, Vector2.Lerp(from, to, step / 8f));
        Send(PlatformEventKind.ButtonUp, to);
    }

    public bool Tap(string thing)
    {
        if (Find(thing) is not { } found) return false;
        Device.Click(SeenAt(found), run);
        return true;
    }

    /// <summary>Something on the square or the card, if it is there.</summary>
    public static SceneObject? Find(string name) => Scenes.Find(name);

    public static Vector2 SeenAt(SceneObject thing) => ScreenPoints.FromWorld(thing.Transform.Position + new Vector3(0, thing.Name switch { "post" => 1.2f, "chest" => 0.7f, _ => 0.2f }, 0), Camera.Main);

    public void LookAround()
    {
        SceneObject[] food = [.. Food];
        for (int i = 1; i < food.Length; i++) Room = Math.Min(Room, Vector2.Distance(SeenAt(food[i - 1]), SeenAt(food[i])));
        // Somebody has gone away with a lantern, and the words that say so leave room for it.
        if (Find("far light") is { } light && Find("head") is { } words)
        {
            Vector2 place = SeenAt(light);
            bool isHidden = UIHelpers.ScreenRect(UIHelperExtensions.Find(words.Transform, "Plate")!.Transform).Contains(place) || !new Rect(0, 0, Device.Width, Device.Height).Contains(place);
            Seen.Add(isHidden ? "hidden light" : "light");
        }

        if (Scenes.Find<PointerArrow>() is { Alpha: > 0 }) Seen.Add("arrow");
        if (UIPointer.All.Count > 0) Seen.Add("pointer");
        if (Scenes.Find<ToasterMessage>() is { Animating: true }) Seen.Add("toast");
        if (TooltipManager.TooltipActive) Seen.Add($"tooltip: {UIManager.Instance!.Tooltip!.Title!.Text}");
        if (Find("badge")?.GetBelow<MeshText>() is { } count) Seen.Add($"badge: {count.Text}");
    }

    private static string? TextIn(string part, string name) =>
        Find(part) is { } shown ? UIHelperExtensions.Find(shown.Transform, name)?.Get<MeshText>()?.Text : null;

    /// <summary>It may lie over the buttons.</summary>
    private bool PutTooltipAway()
    {
        if (!TooltipManager.TooltipActive) return false;
        Device.Click(UIHelpers.ScreenRect(UIManager.Instance!.Tooltip!.Transform).Centre, run);
        return true;
    }

    private bool Press(Button button)
    {
        if (Clicks.Reach(button) is not { } place) return false;
        Device.Click(place, run);
        return true;
    }

    public void Send(PlatformEventKind kind, Vector2 place)
    {
        ((NullPlatform)Device).Send(new PlatformEvent(kind, 0, place.X, place.Y));
        run();
    }
}
