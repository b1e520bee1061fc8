using System.Numerics;
using Stage.Drawing;
using Stage.UI;
using Xunit;

namespace Stage.Tests.UI;

[Collection("Engine")]
public class CanvasPictureTests
{
    private static readonly Colour _red = new(1, 0, 0), _blue = new(0, 0, 1);

    [Fact]
    public void Graphics_lie_over_each_other_fade_with_their_groups_and_end_at_masks() => WindowHost.Draw(100, 100, (engine, display) =>
    {
        SceneObject canvas = engine.Scenes.Create("canvas", rectangle: true);
        canvas.Add<Canvas>();
        Add(canvas, new Rect(0, 0, 50, 50), _red);
        SceneObject faded = Add(canvas, new Rect(25, 25, 50, 50), _blue);
        faded.Add<CanvasGroup>().Alpha = 0.5f;

        SceneObject window = Add(canvas, new Rect(60, 0, 20, 20), Colour.Clear);
        window.Add<RectMask>();
        Add(window, new Rect(-10, -10, 60, 15), _red);

        SceneObject shape = Add(canvas, new Rect(0, 60, 40, 40), Colour.White);
        shape.Get<Image>()!.Style = ImageStyle.FilledLine;
        shape.Get<Image>()!.FillAmount = 0.5f;
        shape.Add<Mask>().ShowsGraphic = false;
        Add(shape, new Rect(0, 0, 40, 40), _blue);
        engine.Run(2);

        Picture seen = display.Capture();
        seen.AssertPixel(10, 10, _red);
        seen.AssertPixel(35, 35, new Colour(0.5f, 0, 0.5f));
        seen.AssertPixel(60, 60, new Colour(0, 0, 0.5f));
        seen.AssertPixel(70, 2, _red);
        seen.AssertPixel(70, 10, Colour.Black);
        seen.AssertPixel(85, 2, Colour.Black);
        seen.AssertPixel(10, 80, _blue);
        seen.AssertPixel(30, 80, Colour.Black);

        long filled = engine.UI.Drawing.FillCount, built = engine.UI.Meshes.BuildCount;
        engine.Run(3);
        Assert.Equal((filled, built), (engine.UI.Drawing.FillCount, engine.UI.Meshes.BuildCount));
    });

    private static SceneObject Add(SceneObject parent, Rect place, Colour colour)
    {
        SceneObject element = Engine.Current.Scenes.Create("element", rectangle: true);
        var rect = (RectTransform)element.Transform;
        rect.SetParent(parent.Transform, keepWorld: false);
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = Vector2.Zero;
        (rect.AnchoredPosition, rect.SizeDelta) = (place.Min, place.Size);
        element.Add<Image>().Colour = colour;
        return element;
    }
}
