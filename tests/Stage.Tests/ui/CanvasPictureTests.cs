/*
 * Checks what the user interface really draws, by reading pixels of a captured picture and
 * counting draw calls. A test builds a scene inside WindowHost.Draw, runs a frame or two, and
 * compares; many then change the same scene and look again, so the steps build on each other. Add,
 * AddMask and MakeCircle make the parts, with places measured from the lower left corner of the
 * parent. Pixels are picked where just one rule decides the colour, and draw calls show what
 * pixels can't: what was joined, hidden or left out.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using Stage.Drawing;
using Stage.Text;
using Stage.UI;
using Xunit;

namespace Stage.Tests.UI;

/// <summary>
/// Classes in one xUnit collection don't run at the same time. That matters here because Add
/// reaches the engine through the static Engine.Current.
/// </summary>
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
        // On the canvas this reaches from (50, -10) to (110, 5), but the window ends it at 60 to
        // 80 across and at 0 below. Only the strip up to a height of 5 is left to see.
        Add(window, new Rect(-10, -10, 60, 15), _red);

        SceneObject shape = Add(canvas, new Rect(0, 60, 40, 40), Colour.White);
        shape.Get<Image>()!.Style = ImageStyle.FilledLine;
        // Half of the line leaves the left 20 of 40 units, so the blue child is seen at 10 and cut
        // off at 30. The white shape itself is hidden and only lends its outline.
        shape.Get<Image>()!.FillAmount = 0.5f;
        shape.Add<Mask>().ShowsGraphic = false;
        Add(shape, new Rect(0, 0, 40, 40), _blue);
        engine.Run(2);

        Picture seen = display.Capture();
        seen.AssertPixel(10, 10, _red);
        // Blue at half strength over red gives half of both; at (60, 60) there is only black
        // below, so half of the blue is left.
        seen.AssertPixel(35, 35, new Colour(0.5f, 0, 0.5f));
        seen.AssertPixel(60, 60, new Colour(0, 0, 0.5f));
        seen.AssertPixel(70, 2, _red);
        seen.AssertPixel(70, 10, Colour.Black);
        seen.AssertPixel(85, 2, Colour.Black);
        seen.AssertPixel(10, 80, _blue);
        seen.AssertPixel(30, 80, Colour.Black);

        // Nothing changes in the next three frames, so no mesh may be built and no buffer filled
        // again.
        long filled = engine.UI.Drawing.FillCount, built = engine.UI.Meshes.BuildCount;
        engine.Run(3);
        Assert.Equal((filled, built), (engine.UI.Drawing.FillCount, engine.UI.Meshes.BuildCount));
    });

    [Fact]
    public void Overlays_lie_above_cameras_by_their_sorting_order_then_by_the_hierarchy() => WindowHost.Draw(40, 40, (engine, display) =>
    {
        var camera = engine.Scenes.Create("camera").Add<Camera>();
        (camera.Clear, camera.Background) = (CameraClear.Colour, new Colour(0, 1, 0));
        Canvas[] canvases = [.. Enumerable.Range(0, 3).Select(_ => engine.Scenes.Create("canvas", rectangle: true).Add<Canvas>())];
        Colour[] colours = [_red, _blue, Colour.White];
        for (int i = 0; i < 3; i++) Add(canvases[i].SceneObject, new Rect(0, 0, 30, 30), colours[i]);
        // With 7 it stays above the orders of 0 and 5 used below, although its parent canvas is at
        // times the lowest. That is why its corner is black as long as the parent is an overlay.
        Canvas nested = Add(canvases[0].SceneObject, new Rect(0, 0, 10, 10), Colour.Black).Add<Canvas>();
        (nested.OverridesSorting, nested.SortingOrder) = (true, 7);
        (Action Change, Colour Seen)[] steps =
        [
            (() => { }, Colour.White),
            (() => canvases[1].SortingOrder = 5, _blue),
            (() => canvases[0].SortingOrder = 5, _blue),
            (() => canvases[0].Transform.SiblingIndex = 9, _red),
            (() => (canvases[0].Mode, canvases[0].Camera) = (CanvasMode.Camera, camera), _blue),
            (() => canvases[1].Enabled = canvases[2].Enabled = false, _red),
        ];
        foreach ((Action change, Colour seen) in steps)
        {
            change();
            engine.Run(1);
            Picture picture = display.Capture();
            picture.AssertPixel(20, 20, seen);
            picture.AssertPixel(35, 35, new Colour(0, 1, 0));
            if (canvases[0].Mode == CanvasMode.Overlay) picture.AssertPixel(5, 5, Colour.Black);
        }

        (canvases[0].Mode, nested.Enabled) = (CanvasMode.Overlay, false);
        engine.Run(1);
        display.Capture().AssertPixel(5, 5, _red);
    });

    [Fact]
    public void Texts_are_seen_in_the_scene_and_end_at_their_box_where_they_are_to() => WindowHost.Draw(100, 100, (engine, display) =>
    {
        // A half height of 50 shows 100 units on 100 pixels, so sizes in the scene can be read as
        // pixels.
        var camera = engine.Scenes.Create("camera").Add<Camera>();
        (camera.Clear, camera.IsOrthographic, camera.OrthographicSize) = (CameraClear.Colour, true, 50);
        camera.Transform.Position = new Vector3(0, 0, -10);
        var text = engine.Scenes.Create("text", rectangle: true).Add<MeshTextScene>();
        // A stroke through the whole picture.
        (text.Text, text.FontSize, text.Alignment, text.Wraps) = ("———", 200, TextAlignment.MiddleCenter, false);
        (text.RectTransform.SizeDelta, text.Colour) = (new Vector2(40, 100), _red);
        engine.Run(1);
        int seen = CountRed();
        Assert.InRange(seen, 500, 5000);

        text.Overflow = TextOverflow.Mask;
        engine.Run(1);
        // The stroke crosses all 100 columns and the box is 40 wide, so masking leaves about 0.4
        // of the red pixels. Comparing with the first count makes the thickness of the stroke drop
        // out.
        Assert.Equal(0.4, (double)CountRed() / seen, 0.05);
        // The mask is taken off again so that the layers alone explain why nothing is seen.
        text.Overflow = TextOverflow.Overflow;
        camera.Layers = LayerMask.Nothing;
        engine.Run(1);
        Assert.Equal(0, CountRed());

        int CountRed()
        {
            Picture picture = display.Capture();
            int count = 0;
            for (int i = 0; i < 10_000; i++) count += picture[i % 100, i / 100].R > 128 ? 1 : 0;
            return count;
        }
    });

    [Fact]
    public void Pictures_mask_as_smoothly_as_they_are() => WindowHost.Draw(100, 100, (engine, display) =>
    {
        SceneObject canvas = engine.Scenes.Create("canvas", rectangle: true);
        canvas.Add<Canvas>();
        SceneObject round = AddMask(canvas, new Rect(5, 5, 90, 90), ImageStyle.Plain);
        SceneObject inner = AddMask(round, new Rect(0, 0, 90, 90), ImageStyle.Sliced);
        Add(inner, new Rect(0, 0, 90, 90), Colour.White);
        // Both are turned off for the first picture, so that only the outer mask shapes the white
        // square. The second picture then differs by the inner mask alone.
        inner.Get<Mask>()!.Enabled = inner.Get<Image>()!.Enabled = false;
        engine.Run(1);
        Picture once = display.Capture();
        // The rim of a circle 90 wide is about 283 pixels long. A hard edge would have next to no
        // grey ones, a blurred one far too many.
        Assert.InRange(CountGrey(once), 100, 500);
        once.AssertPixel(50, 50, Colour.White);
        once.AssertPixel(8, 8, Colour.Black);

        // A mask in a mask fades what lies in both by both.
        inner.Get<Mask>()!.Enabled = inner.Get<Image>()!.Enabled = true;
        engine.Run(1);
        Picture twice = display.Capture();
        (int x, int y) = Enumerable.Range(0, 10_000).Select(i => (X: i % 100, Y: i / 100)).First(at => once[at.X, at.Y].R is > 100 and < 200);
        // Strengths multiply: 128 under one mask becomes 128 * 128 / 255, about 64, under two. The
        // margin allows for rounding.
        Assert.Equal(once[x, y].R * once[x, y].R / 255, twice[x, y].R, 4.0);

        // Other shapes still end where they do, one after the other at the same place.
        round.Destroy();
        // Both masks cover the same place, so the blue child is seen only if its own mask works
        // where the red one has just been used.
        foreach (Colour colour in (Colour[])[_red, _blue])
        {
            SceneObject filled = AddMask(canvas, new Rect(5, 5, 90, 90), ImageStyle.FilledCircle);
            Add(filled, new Rect(0, 0, 90, 90), colour);
        }

        engine.Run(1);
        display.Capture().AssertPixel(50, 50, _blue);
        display.Capture().AssertPixel(8, 8, Colour.Black);

        int CountGrey(Picture picture) => Enumerable.Range(0, 10_000).Count(i => picture[i % 100, i / 100].R is > 20 and < 235);
    });

    [Fact]
    public void Pictures_in_turns_are_drawn_together_unless_they_lie_over_each_other() => WindowHost.Draw(100, 100, (engine, display) =>
    {
        SceneObject canvas = engine.Scenes.Create("canvas", rectangle: true);
        canvas.Add<Canvas>();
        var other = new Texture(1, 1, TextureFormat.Alpha8);
        other.SetPixels([255]);
        for (int i = 0; i < 10; i++)
        {
            Add(canvas, new Rect(0, i * 10, 30, 10), _red);
            // The other texture keeps a blue square out of the same draw call as the red bars. Yet
            // it lies over the bar of its own row only, so all bars can be drawn first and all
            // squares after them.
            Add(canvas, new Rect(10, i * 10, 10, 10), _blue).Get<Image>()!.Sprite = new Sprite { Texture = other };
        }

        SceneObject last = Add(canvas, new Rect(50, 0, 10, 10), Colour.White);
        engine.Run(1);
        int calls = display.Device.Counts.DrawCalls;
        display.Capture().AssertPixel(15, 5, _blue);

        ((RectTransform)last.Transform).AnchoredPosition -= new Vector2(40, 0);
        engine.Run(1);
        Assert.Equal(calls + 1, display.Device.Counts.DrawCalls);
        display.Capture().AssertPixel(15, 5, Colour.White);
        display.Capture().AssertPixel(15, 15, _blue);
        // Drawn strictly in the order of the hierarchy, the ten pairs would take about 20 calls.
        Assert.InRange(calls, 2, 4);
    });

    /// <summary>A page lies above another one, and is still fading in at first.</summary>
    [Theory]
    [InlineData(1, 0, true)]
    [InlineData(0.5f, 0, false)]
    [InlineData(1, 1, false)]
    public void What_an_opaque_page_covers_isnt_drawn(float alpha, float gap, bool isHidden) => WindowHost.Draw(100, 100, (engine, display) =>
    {
        SceneObject canvas = engine.Scenes.Create("canvas", rectangle: true);
        canvas.Add<Canvas>();
        Add(canvas, new Rect(0, 0, 100, 50), _red).Get<Image>()!.Sprite = MakeCircle(20);
        SceneObject sorted = Add(canvas, new Rect(0, 50, 100, 50), _red);
        // The upper half is a canvas of its own, so the page has to hide things across canvases
        // and not just in the one it belongs to.
        sorted.Add<Canvas>().OverridesSorting = true;
        engine.Run(1);
        Assert.Equal(2, display.Device.Counts.DrawCalls);

        // A gap of 1 leaves the first column of pixels uncovered, which is enough to keep what
        // lies below.
        SceneObject page = Add(canvas, new Rect(gap, 0, 100, 100), _blue);
        page.Add<CanvasGroup>().Alpha = alpha;
        (var own, SceneObject button) = (page.Add<Canvas>(), Add(page, new Rect(0, 0, 100, 100), Colour.Clear));
        (own.OverridesSorting, own.SortingOrder) = (true, 1);
        engine.Run(1);
        // Hidden, only the page is drawn; the clear button adds no call. Otherwise the count stays
        // at 2 although there are three pictures, as the page has no sprite, like the upper half,
        // and can share its call.
        Assert.Equal(isHidden ? 1 : 2, display.Device.Counts.DrawCalls);
        display.Capture().AssertPixel(50, 75, new Colour(1 - alpha, 0, alpha));
        // A button without a colour takes clicks all the same.
        var hits = new List<Hit>();
        new GraphicHits(engine.UI).Find(new Vector2(50, 75), hits);
        Assert.Equal(button, hits[0].Object);
    });

    [Fact]
    public void Only_what_is_seen_of_a_long_list_is_drawn() => WindowHost.Draw(100, 100, (engine, display) =>
    {
        SceneObject canvas = engine.Scenes.Create("canvas", rectangle: true);
        canvas.Add<Canvas>();
        SceneObject view = Add(canvas, new Rect(0, 0, 100, 50), Colour.Clear), content = Add(view, new Rect(0, 0, 100, 5000), Colour.Clear);
        view.Add<RectMask>();
        Texture[] textures = [new(1, 1), new(1, 1)];
        for (int row = 0; row < 1000; row++)
        {
            // Two pictures with different textures lie on each other in each row, and rows overlap
            // by one unit. Nothing can be joined that way, so the number of calls tells how many
            // pictures are drawn.
            foreach (Texture texture in textures)
                Add(content, new Rect(0, row * 5, 100, 6), _red).Get<Image>()!.Sprite = new Sprite { Texture = texture };
        }

        foreach (int scrolled in (int[])[0, -2002])
        {
            ((RectTransform)content.Transform).AnchoredPosition = new Vector2(0, scrolled);
            engine.Run(1);
            // The view is 50 high and a row begins at each 5. At 0 it shows 10 rows, thus 20
            // pictures; at -2002 it cuts through the first and last of 11 rows, thus 22, out of
            // 2000.
            Assert.InRange(display.Device.Counts.DrawCalls, 20, 25);
            display.Capture().AssertPixel(50, 48, new Colour(0, 0, 0));
        }
    });

    private static SceneObject AddMask(SceneObject parent, Rect place, ImageStyle style)
    {
        SceneObject shape = Add(parent, place, Colour.White);
        (shape.Get<Image>()!.Sprite, shape.Get<Image>()!.Style) = (MakeCircle(90), style);
        shape.Add<Mask>().ShowsGraphic = false;
        return shape;
    }

    /// <summary>With a rim as soft as a pixel.</summary>
    private static Sprite MakeCircle(int size)
    {
        byte[] pixels = new byte[size * size];
        var centre = new Vector2(size / 2f);
        for (int i = 0; i < pixels.Length; i++)
        {
            // Half a pixel is added to measure from the middle of the pixel, with i % size as its
            // column and i / size as its row.
            float distance = Vector2.Distance(centre, new Vector2(i % size + 0.5f, i / size + 0.5f));
            // The strength falls from full to nothing over the last pixel of the radius. With a
            // size of 90, a distance of 44 or less gives 255, 44.5 gives 127 and 45 gives 0.
            pixels[i] = (byte)(Math.Clamp(size / 2f - distance, 0, 1) * 255);
        }

        var texture = new Texture(size, size, TextureFormat.Alpha8);
        texture.SetPixels(pixels);
        // Borders of half the size meet in the middle. Sliced to its own size, the picture is all
        // corners and looks just like the plain one, which the test with two masks relies on.
        return new Sprite { Texture = texture, Border = new Vector4(size / 2f) };
    }

    /// <summary>
    /// A new element becomes the last child and so lies above its earlier siblings. It needs a
    /// running engine.
    /// </summary>
    private static SceneObject Add(SceneObject parent, Rect place, Colour colour)
    {
        SceneObject element = Engine.Current.Scenes.Create("element", rectangle: true);
        var rect = (RectTransform)element.Transform;
        rect.SetParent(parent.Transform, keepWorld: false);
        // With both anchors in one corner the size delta is the size itself, and with the pivot
        // there too the position is the lower left corner of the place.
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = Vector2.Zero;
        (rect.AnchoredPosition, rect.SizeDelta) = (place.Min, place.Size);
        element.Add<Image>().Colour = colour;
        return element;
    }
}
