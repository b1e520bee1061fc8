using System.Numerics;
using Stage.UI;

namespace Stage.Tests.UI;

/// <summary>A test with an overlay canvas of 1280 × 720 pixels.</summary>
public abstract class UITest : EngineTest
{
    protected UITest() => Canvas = Make("Canvas").Add<Canvas>();

    protected Canvas Canvas { get; }

    /// <summary>Makes a rectangle by its lower left corner in the parent's, which is the canvas by default.</summary>
    protected RectTransform Make(string name, Rect place, RectTransform? parent = null)
    {
        var made = (RectTransform)Make(name).Transform;
        made.SetParent(parent ?? Canvas.RectTransform, keepWorld: false);
        made.SetInset(Edge.Left, place.X, place.Width);
        made.SetInset(Edge.Bottom, place.Y, place.Height);
        return made;
    }

    /// <summary>Where a rectangle lies on the screen, in an overlay.</summary>
    protected static Rect PlaceOf(RectTransform element)
    {
        var corners = new Vector3[4];
        element.GetWorldCorners(corners);
        return new Rect(corners[0].X, corners[0].Y, corners[2].X - corners[0].X, corners[2].Y - corners[0].Y);
    }

    private SceneObject Make(string name) => Engine.Scenes.Create(name, rectangle: true);
}
