/*
 * Checks the script members of text components: mesh text, labels, input fields and text
 * animations. Plain properties go through EngineMember.Check, which writes a value, compares the
 * engine and then expects the last value of the row once the object is gone. Gradients and text
 * layout are tested by hand, because there one write affects several values and members are held
 * while the text changes. Create gives each component a rectangle of its own, and Hear collects
 * the old values that change events pass on.
 */
using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using CV.Core;
using Stage;
using Stage.Tests;
using Stage.Text;
using Stage.UI;
using Xunit;

namespace Lyrra.Tests.Script;

public class TextInspectorTests : EngineTest
{
    private static readonly Colour _red = new(1, 0, 0), _white = Colour.White;

    private readonly List<object?> _heard = [];

    [Fact]
    public void Mesh_text()
    {
        MeshTextUI label = Create<MeshTextUI>();
        // The rows run in order, so color.g changes the red written just before. The outline
        // colour is stored in bytes, where 0.5 * 255 is cut to 127. Enum values are written by
        // name in lower case with underscores.
        EngineMember.Check(
            label,
            new("text", "One", () => label.Text, "One", null),
            new("font_size", 24L, () => label.FontSize, 24f, 0f),
            new("color", CVColor.red, () => label.Colour, _red, default(Colour)),
            new("color.g", 0.5, () => label.Colour.G, 0.5f, 0f),
            new("outline_width", FixedPointNumber.Create(0.25), () => label.OutlineWidth, 0.25f, 0f),
            new("outline_color", new CVColor(1, 0.5, 0, 1), () => label.OutlineColour, new Colour32(255, 127, 0), default(Colour32)),
            new("alignment", "middle_right", () => label.Alignment, TextAlignment.MiddleRight, default(TextAlignment)),
            new("page_to_display", 2L, () => label.PageToDisplay, 2, 0),
            new("gradient", true, () => label.HasGradient, true, false),
            new("enabled", false, () => label.Enabled, false, false),
            new("name", "caption", () => label.SceneObject.Name, "caption", "caption"));
    }

    [Fact]
    public void Input_fields_labels_and_animations()
    {
        InputField field = Create<InputField>();
        EngineMember.Check(
            field,
            new("text", "secret", () => field.Text, "secret", null),
            new("content_type", "password", () => field.ContentType, ContentType.Password, ContentType.Standard),
            new("character_limit", 12L, () => field.CharacterLimit, 12, 0),
            new("enabled", false, () => field.Enabled, false, false));

        Label label = Create<Label>();
        EngineMember.Check(
            label, new("text", "Hello", () => label.Text, "Hello", null), new("enabled", false, () => label.Enabled, false, false));

        MeshTextUI shown = Create<MeshTextUI>();
        // The animation has to sit on the same object as the mesh text, since writing its text is
        // checked on that component.
        TextAnimation animation = shown.SceneObject.Add<TextAnimation>();
        EngineMember.Check(
            animation, new("text", "Slowly", () => shown.Text, "Slowly", null), new("enabled", true, () => animation.Enabled, true, false));
    }

    [Fact]
    public void Written_text_of_an_animation_appears_letter_by_letter()
    {
        TextAnimation animation = Create<MeshTextUI>().SceneObject.Add<TextAnimation>();
        ((ISettable)animation.ScriptGet("text")!).Set("Slowly");
        // No frame has run since the write, so the text is set but not yet fully shown.
        Assert.False(animation.IsComplete);
    }

    [Fact]
    public void Corners_and_edges_of_a_gradient_write_the_whole()
    {
        MeshTextUI label = Create<MeshTextUI>();
        // The listener is added to the whole gradient, while the writes go through its parts; it
        // must hear those too.
        object gradient = label.ScriptGet("gradient_color")!;
        ((IBindable)gradient).OnChange!.Add<object?>(Hear);
        ISettable top = (ISettable)gradient.ScriptGet("top")!;
        // An edge writes both of its corners. The second, equal write changes nothing, so one
        // event is expected, carrying the gradient that was white throughout.
        top.Set(CVColor.red);
        top.Set(CVColor.red);
        Assert.Equal(new CornerGradient(_red, _red, _white, _white), label.Gradient);
        Assert.Equal([new CornerGradient(_white, _white, _white, _white)], _heard);

        // The length of the name gives each corner its own blue: 8, 9, 11 and 12 letters become
        // 0.4, 0.45, 0.55 and 0.6, so mixed-up corners would be noticed.
        foreach (string corner in (string[])["top_left", "top_right", "bottom_left", "bottom_right"])
            ((ISettable)gradient.ScriptGet(corner)!).Set(new CVColor(0, 0, corner.Length / 20.0, 1));
        // Rounds to three decimals at most, which hides the small errors of float arithmetic.
        string Read(params string[] keys) =>
            string.Join(' ', keys.Select(key => $"{gradient.ScriptGet(key).ScriptGet("b").UnwrapGettable():0.###}"));
        // An edge reads as the mean of its two corners: top is (0.4 + 0.45) / 2 = 0.425 and left
        // is (0.4 + 0.55) / 2 = 0.475.
        Rows.AreEqual(
            ("0.4 0.45 0.55 0.6", Read("top_left", "top_right", "bottom_left", "bottom_right")),
            ("0.425 0.575 0.475 0.525", Read("top", "bottom", "left", "right")),
            ("UX", gradient.ScriptGet("scope")));

        // A part obtained earlier accepts a write without effect and reads as the default, but a
        // new lookup finds no parts.
        label.DestroyNow();
        top.Set(CVColor.blue);
        Rows.AreEqual(
            (default(CornerGradient), gradient.UnwrapGettable()), (default(Colour), top.UnwrapGettable()),
            (false, gradient.ScriptTryGet("top", out _)));
    }

    [Fact]
    public void Pages_and_layout_follow_the_text_without_another_call()
    {
        MeshTextUI label = Create<MeshTextUI>();
        // The layout is made from a real font, loaded from beside the test program, so that file
        // has to be there.
        label.Font = new FontFamily { Fonts = [Font.Load(Path.Combine(AppContext.BaseDirectory, "fonts/NotoSans/NotoSans-Regular.ttf"))] };
        IScriptInspectable view = label.AsScriptInspectable()!;
        // Both are fetched before any text is written and used to the end, so they must follow the
        // text instead of keeping a first result.
        object pages = view.ScriptGet("page_count")!, layout = view.ScriptGet("text_info")!;
        ((ISettable)view.ScriptGet("text")!).Set("One");
        Rows.AreEqual((1, pages.UnwrapGettable()), (3, ((TextInfo)layout.UnwrapGettable()!).Characters.Count));
        ((ISettable)view.ScriptGet("text")!).Set(string.Join('\n', Enumerable.Repeat("line", 20)));
        // Twenty lines do not fit on one page, and there can't be more pages than lines. The exact
        // number depends on font and size and is left open.
        Assert.InRange((int)pages.UnwrapGettable()!, 2, 20);
        Assert.Same(label.Info, layout.UnwrapGettable());
        label.DestroyNow();
        // With the label gone, the same members give 0 pages and no layout.
        Rows.AreEqual((0, pages.UnwrapGettable()), (null, layout.UnwrapGettable()));
    }

    private static T Create<T>() where T : Component => new SceneObject("text", rectangle: true).Add<T>();

    private void Hear(object? old) => _heard.Add(old);
}
