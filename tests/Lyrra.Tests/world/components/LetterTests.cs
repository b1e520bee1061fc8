using System;
using System.Linq;
using CV.Praxel;
using Stage;
using Stage.Text;
using Stage.UI;
using Xunit;
using Mode = CV.Praxel.VertexAttributeModifier.AnimationMode;

namespace Lyrra.Tests.Presentation;

public class LetterTests : WidgetTest
{
    /// <summary>How high each letter lies above where it would without an animation, two frames after another text was set.</summary>
    [Theory]
    [InlineData(Mode.Wave, "2 2.8 3.6")]
    [InlineData(Mode.WarpZ, "* * *")]
    [InlineData(Mode.WarpY, "0 0 0")]
    [InlineData(Mode.Dangling, "0 0 0")]
    public void Letters_follow_the_curve_also_in_another_text(Mode mode, string heights)
    {
        MeshTextUI text = MakeText("first", out VertexAttributeModifier modifier);
        (modifier.MeshAnimationMode, modifier.VertexCurve, modifier.CurveScale) = (mode, Curve.Straight(0, 1, 1, 2.2f), 2);
        Restart(modifier);
        Engine.Run(frames: 10);
        Restart(modifier);
        text.Text = "iii";
        Engine.Run(frames: 1);
        float[] moved = Heights(text);
        modifier.DestroyNow();
        Engine.Run(frames: 2);
        float[] plain = Heights(text);
        Assert.Equal(3, plain.Length);
        if (heights == "* * *") Assert.All(moved.Zip(plain), pair => Assert.InRange(pair.First - pair.Second, 1, 6));
        else Assert.Equal(heights, string.Join(' ', moved.Zip(plain, (a, b) => Math.Round(a - b, 1))));
    }

    [Fact]
    public void A_warp_stands_still_until_its_second_key_or_scale_changes()
    {
        MeshTextUI text = MakeText("warped", out VertexAttributeModifier modifier);
        modifier.MeshAnimationMode = Mode.WarpZ;
        Restart(modifier);
        Engine.Run(frames: 5);
        float[] before = Heights(text);
        modifier.VertexCurve[2] = modifier.VertexCurve[2] with { Value = 5 };
        Engine.Run(frames: 5);
        Assert.Equal(before, Heights(text));
        modifier.CurveScale = 3;
        Engine.Run(frames: 5);
        Assert.NotEqual(before, Heights(text));

        // This curve has no length along which letters could lie.
        (modifier.VertexCurve, modifier.CurveScale) = (new Curve(new CurveKey(0, 9)), 1);
        Engine.Run(frames: 5);
        float[] flat = Heights(text);
        modifier.DestroyNow();
        Engine.Run(frames: 2);
        Assert.Equal(flat, Heights(text));
    }

    [Fact]
    public void Colours_go_from_letter_to_letter_and_begin_again_in_a_shorter_text()
    {
        MeshTextUI text = MakeText("0123456789", out VertexAttributeModifier modifier);
        modifier.MeshAnimationMode = Mode.VertexColor;
        // However often it is enabled, one routine runs.
        for (int i = 0; i < 5; i++) Restart(modifier);
        Engine.Run(frames: 24);
        Assert.InRange(Coloured(), 5, 9);
        text.Text = "ab";
        Engine.Run(frames: 12);
        Assert.Equal(2, Coloured());
        text.Text = "";
        Engine.Run(frames: 30);

        int Coloured() => text.Info.Letters.Colours.Chunk(4).Count(corners => corners.Distinct().Single() != new Colour32(255, 255, 255));
    }

    [Fact]
    public void Jittering_letters_come_to_rest_and_a_hidden_text_goes_on_when_it_is_shown()
    {
        MeshTextUI text = MakeText("jitter", out VertexAttributeModifier modifier);
        (modifier.MeshAnimationMode, modifier.SpeedMultiplier) = (Mode.Jitter, 0);
        Restart(modifier);
        Engine.Run(frames: 2);
        Assert.True(Moves());
        text.SceneObject.SetActive(false);
        Engine.Run(frames: 2);
        text.SceneObject.SetActive(true);
        Assert.True(Moves());
        Engine.Run(frames: 10_000);
        Assert.False(Moves());

        bool Moves()
        {
            float[] before = Heights(text);
            Engine.Run(frames: 2);
            return !before.SequenceEqual(Heights(text));
        }
    }

    /// <summary>The lower left, upper left, upper right and lower right corner of a picture that is 200 wide and 100 high.</summary>
    [Fact]
    public void Pictures_are_painted_corner_by_corner()
    {
        (string Modifier, string Colours, string Places)[] cases =
        [
            (""" "CVGradient": { "startColor": "#c80000", "endColor": "#000065" } """, "#000065ff #c80000ff #c80000ff #000065ff", ""),
            (""" "CVGradient": { "gradientType": "Horizontal", "offset": 0.5, "startColor": "#c80000", "endColor": "#000065" } """, "#c80000ff #c80000ff #640032ff #640032ff", ""),
            (""" "VertexColorAdjust": { "vertexColors": [[0.5, 0, 0, 1], [2, 1, 1, 1], [0, 0, 0, -1]] } """, "#800000ff #ffffffff #00000000 #ffffffff", ""),
            (""" "NormalizedPosAsUV1": {} """, "", "<0, 0> <0, 1> <1, 1> <1, 0>"),
        ];
        foreach ((string modifier, string colours, string places) in cases)
        {
            SceneObject made = Make($$""" "components": { "Canvas": {} }, "children": [ { "rect": { "size": [200, 100] }, "components": { "RawImage": {}, {{modifier}}, "Seen": {} } } ] """);
            Engine.Run(frames: 1);
            Seen seen = made.GetBelow<Seen>()!;
            if (colours != "") Assert.Equal((modifier, colours), (modifier, string.Join(' ', seen.Vertices.Select(vertex => vertex.Colour))));
            if (places != "") Assert.Equal((modifier, places), (modifier, string.Join(' ', seen.Vertices.Select(vertex => vertex.UV2))));
        }
    }

    private sealed class Seen : MeshModifier
    {
        public GraphicVertex[] Vertices { get; private set; } = [];

        public override void ModifyMesh(GraphicMesh mesh) => Vertices = mesh.Vertices.ToArray();
    }

    private static void Restart(Behaviour behaviour) => (behaviour.Enabled, behaviour.Enabled) = (false, true);

    private static float[] Heights(MeshText text) =>
        [.. text.Info.Letters.Positions.Chunk(4).Select(corners => MathF.Round((corners[0].Y + corners[2].Y) / 2, 3))];

    private MeshTextUI MakeText(string text, out VertexAttributeModifier modifier)
    {
        SceneObject made = Make(""" "active": false, "components": { "Canvas": {} }, "children": [ { "rect": { "size": [300, 60] }, "components": { "VertexAttributeModifier": {}, "MeshTextUI": {} } } ] """);
        var shown = made.GetBelow<MeshTextUI>(includeInactive: true)!;
        (shown.Font, shown.Text) = (Font, text);
        made.SetActive(true);
        modifier = shown.SceneObject.Get<VertexAttributeModifier>()!;
        return shown;
    }
}
