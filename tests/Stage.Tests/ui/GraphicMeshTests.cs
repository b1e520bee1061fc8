using System;
using System.Globalization;
using System.Linq;
using System.Numerics;
using Stage.Drawing;
using Stage.Text;
using Stage.UI;
using Xunit;

namespace Stage.Tests.UI;

public class GraphicMeshTests : EngineTest
{
    private readonly SceneObject _canvas;

    public GraphicMeshTests()
    {
        _canvas = Engine.Scenes.Create("canvas", rectangle: true);
        _canvas.Add<Canvas>();
    }

    private T Add<T>(float width, float height) where T : Component, new()
    {
        SceneObject element = Engine.Scenes.Create("element", rectangle: true);
        element.Transform.SetParent(_canvas.Transform, keepWorld: false);
        ((RectTransform)element.Transform).SizeDelta = new Vector2(width, height);
        return element.Add<T>();
    }

    [Theory]
    [InlineData(ImageStyle.Plain, 1, 1)]
    [InlineData(ImageStyle.Sliced, 1, 1)]
    [InlineData(ImageStyle.FilledLine, 0.25f, 0.25f)]
    [InlineData(ImageStyle.FilledCircle, 0.25f, 0.25f)]
    [InlineData(ImageStyle.FilledCircle, 0.6f, 0.6f)]
    public void An_image_covers_its_share_of_the_rectangle(ImageStyle style, float amount, float covered)
    {
        var image = Add<Image>(40, 40);
        image.Sprite = new Sprite { Texture = new Texture(8, 8), Rect = new Rect(0, 0, 8, 8), Border = new Vector4(2, 2, 2, 2) };
        (image.Style, image.FillAmount) = (style, amount);
        Engine.Run(1);
        float area = 0;
        for (int i = 0; i < image.Mesh.Indices.Length; i += 3)
        {
            Vector3 a = At(i), b = At(i + 1), c = At(i + 2);
            area += Vector3.Cross(b - a, c - a).Length() / 2;
        }

        Assert.Equal(covered * 1600, area, 0.05f * 1600 * (style == ImageStyle.FilledCircle ? 1 : 0.01f));

        Vector3 At(int index) => image.Mesh.Vertices[image.Mesh.Indices[index]].Position;
    }

    [Theory]
    [InlineData(ImageFit.Stretch, 40, 20, 0, 1)]
    [InlineData(ImageFit.Contain, 20, 20, 0, 1)]
    [InlineData(ImageFit.Cover, 40, 20, 0.25f, 0.75f)]
    public void A_picture_keeps_its_proportions_where_it_is_to(ImageFit fit, float width, float height, float from, float to)
    {
        var texture = new Texture(8, 8);
        var image = Add<Image>(40, 20);
        (image.Sprite, image.Fit) = (new Sprite { Texture = texture }, fit);
        var raw = Add<RawImage>(40, 20);
        (raw.Texture, raw.Fit) = (texture, fit);
        Engine.Run(1);
        foreach (Graphic graphic in (Graphic[])[image, raw])
        {
            Assert.Equal(new Rect(-width / 2, -height / 2, width, height), graphic.Covered);
            Assert.Equal((from, to), (graphic.Mesh.Vertices[0].UV.Y, graphic.Mesh.Vertices[2].UV.Y));
        }

        raw.Focus = Vector2.One;
        Engine.Run(1);
        Assert.Equal(1, raw.Mesh.Vertices[2].UV.Y);
    }

    /// <summary>A middle of less than a unit would show the texture's smallest copy, in which all its pictures are one.</summary>
    [Theory]
    [InlineData(40, "-20 -10 10 20")]
    [InlineData(21, "-10.5 -0.5 0.5 10.5")]
    [InlineData(20.5f, "-10.25 0 10.25")]
    [InlineData(16, "-8 0 8")]
    public void Corners_have_the_size_that_is_asked_for_and_meet_where_little_is_left_between_them(float size, string expected)
    {
        var image = Add<Image>(size, size);
        image.Sprite = new Sprite { Texture = new Texture(8, 8), Border = new Vector4(2) };
        (image.Style, image.BorderScale) = (ImageStyle.Sliced, 5);
        Engine.Run(1);
        foreach (int axis in (int[])[0, 1])
            Assert.Equal(expected, string.Join(' ', image.Mesh.Vertices.ToArray().Select(vertex => vertex.Position[axis]).Distinct().Order().Select(static place => place.ToString(CultureInfo.InvariantCulture))));
    }

    [Fact]
    public void Colours_go_from_corner_to_corner()
    {
        var image = Add<Image>(40, 40);
        image.Sprite = new Sprite { Texture = new Texture(8, 8), Border = new Vector4(2) };
        (image.Style, image.BorderScale) = (ImageStyle.Sliced, 5);
        var gradient = image.SceneObject.Add<ColourGradient>();
        gradient.Colours = new(Colour.White, Colour.White, Colour.Black, Colour.Black);
        Engine.Run(1);
        foreach (GraphicVertex vertex in image.Mesh.Vertices) Assert.Equal((vertex.Position.Y + 20) / 40 * 255, vertex.Colour.R, 1f);

        gradient.Enabled = false;
        Engine.Run(1);
        Assert.Equal(255, image.Mesh.Vertices[0].Colour.R);
    }

    [Fact]
    public void One_changed_colour_builds_one_mesh_and_lays_nothing_out()
    {
        Label[] labels = [.. Enumerable.Range(0, 100).Select(_ => Add<Label>(100, 20))];
        foreach (Label label in labels) label.Text = "text";
        Engine.Run(3);
        long built = Engine.UI.Meshes.BuildCount;
        labels[7].Colour = Colour.Black;
        Engine.Run(1);
        Assert.Equal((built + 1, 0), (Engine.UI.Meshes.BuildCount, Layout.RunCount));
    }

    [Fact]
    public void A_modifier_finds_the_lower_corners_of_plain_text_where_it_looks_for_them()
    {
        var label = Add<Label>(200, 40);
        label.SceneObject.Add<RedFoot>();
        label.Text = "ab";
        Engine.Run(1);
        GraphicVertex[] vertices = label.Mesh.Vertices.ToArray();
        Assert.Equal([2, 3, 6, 7], Enumerable.Range(0, 8).Where(i => vertices[i].Colour == new Colour32(255, 0, 0)));
        Assert.True(vertices[0].Position.Y > vertices[3].Position.Y && vertices[1].Position.X > vertices[0].Position.X);
    }

    [Fact]
    public void Mesh_text_tells_where_its_letters_are()
    {
        var text = Add<MeshTextUI>(400, 100);
        text.Text = "<b>a</b> bc";
        Engine.Run(1);
        Assert.Equal([(0, true, 0), (1, false, 0), (2, true, 4), (3, true, 8)], text.Info.Characters.Select(c => (c.Index, c.IsVisible, c.FirstVertex)));
        Assert.Equal((12, 2, 1), (text.Info.Letters.Positions.Length, text.Info.Words.Count, text.PageCount));
        Vector3[] corners = text.Info.Letters.Positions;
        Assert.True(corners[1].Y > corners[0].Y && corners[2].X > corners[1].X && corners[3].Y < corners[2].Y);
        text.MaxVisibleCharacters = 3;
        Assert.True(text.HasChanged);
        Engine.Run(1);
        Assert.Equal(8, text.Info.Letters.Positions.Length);
        Assert.False(text.HasChanged);
        text.SceneObject.DestroyNow();
        Assert.Equal((0, "", 0), (text.PageCount, text.Text, text.Info.Characters.Count));
    }

    [Fact]
    public void Others_may_build_the_letters_and_move_them_with_their_outlines()
    {
        var text = Add<MeshTextUI>(400, 100);
        (text.Text, text.OutlineWidth, text.Rendering) = ("ab", 1, MeshRendering.LeaveToCaller);
        Engine.Run(1);
        Assert.Equal((0, true), (text.Mesh.Vertices.Length, text.HasChanged));
        text.Rebuild();
        Assert.False(text.HasChanged);
        Vector3[] before = [.. text.Mesh.Vertices.ToArray().Select(vertex => vertex.Position)];
        LetterMesh letters = text.Info.Letters;
        for (int i = 4; i < 8; i++) letters.Positions[i].Y += 10;
        text.SetMesh(letters.Mesh);
        Engine.Run(2);
        // Two letters, then their outlines.
        Assert.Equal(
            [0, 0, 0, 0, 10, 10, 10, 10, 0, 0, 0, 0, 10, 10, 10, 10],
            text.Mesh.Vertices.ToArray().Select((vertex, i) => MathF.Round(vertex.Position.Y - before[i].Y, 2)));

        text.Text = "abc";
        Engine.Run(1);
        Assert.Equal((16, true), (text.Mesh.Vertices.Length, text.HasChanged));
        text.Rendering = MeshRendering.Render;
        Engine.Run(1);
        Assert.Equal((24, false), (text.Mesh.Vertices.Length, text.HasChanged));
    }

    [Fact]
    public void A_text_with_an_outline_has_its_own_material()
    {
        var shared = new Material(ShaderLibrary.Sprite);
        MeshText one = Add<MeshTextUI>(100, 20), other = Add<MeshTextUI>(100, 20);
        one.SharedMaterial = other.SharedMaterial = shared;
        one.OutlineWidth = 0.5f;
        one.OutlineWidth = 0.6f;
        Material? own = one.SharedMaterial;
        Assert.Same(shared, other.SharedMaterial);
        Assert.NotSame(shared, own);
        one.SceneObject.DestroyNow();
        Assert.Equal((false, true), (own!.IsAlive, shared.IsAlive));
    }

    [Fact]
    public void Letters_are_stretched_while_a_text_grows_and_drawn_anew_when_it_rests()
    {
        var label = Add<Label>(200, 40);
        label.Text = "text";
        Engine.Run(2);
        int built = label.BuildCount;
        for (int i = 1; i <= 10; i++)
        {
            label.Transform.LocalScale = new Vector3(1 + i * 0.1f);
            Engine.Run(1);
        }

        Assert.Equal(built, label.BuildCount);
        Engine.Run(5);
        Assert.Equal(built + 1, label.BuildCount);
    }

    [Fact]
    public void Letters_appear_one_after_the_other()
    {
        var text = Add<MeshTextUI>(400, 100);
        var animation = text.SceneObject.Add<TextAnimation>();
        animation.SetText("twenty letters or so", hides: true);
        Engine.Run(12);
        Assert.InRange(text.Info.Letters.Positions.Length / 4, 4, 12);
        Assert.False(animation.IsComplete);
        animation.AutoComplete = true;
        Engine.Run(1);
        Assert.Equal(17, text.Info.Letters.Positions.Length / 4);
    }

    [Fact]
    public void Sizes_and_meshes_can_be_had_at_once_even_while_something_is_built()
    {
        var text = Add<MeshTextUI>(100, 100);
        text.SceneObject.Add<SizeFitter>().Width = SizeFit.Preferred;
        (text.Wraps, text.Text) = (false, "a");
        var modifier = text.SceneObject.Add<Updating>();
        Canvas.UpdateAll();
        float narrow = text.RectTransform.Size.X;
        text.Text = "aaa";
        Canvas.UpdateAll();
        Assert.Equal((3 * narrow, 12, 0), (text.RectTransform.Size.X, text.Mesh.Vertices.Length, TakeLog().Count));
        Assert.True(modifier.Calls > 1);
        Assert.Same(text.Info, text.Info);

        // A text that is never seen is only measured.
        text.SceneObject.SetActive(false);
        (text.AutoSize, text.MaxFontSize, text.Text) = (true, 500, "a");
        text.Rebuild(alsoInactive: true);
        float largest = text.ChosenFontSize;
        text.Text = "aaaaaaaaaaaaaa";
        text.Rebuild(alsoInactive: true);
        Assert.InRange(text.ChosenFontSize, 18, largest / 4);
    }

    /// <summary>Wants everything up to date while it is being brought up to date.</summary>
    private sealed class Updating : MeshModifier
    {
        public int Calls { get; private set; }

        public override void ModifyMesh(GraphicMesh mesh)
        {
            Calls++;
            _other ??= SceneObject.Copy(Transform.Parent);
            _other.Get<MeshTextUI>()!.Colour = new Colour(1, 1, Calls / 100f);
            Canvas.UpdateAll();
        }

        private SceneObject? _other;
    }

    private sealed class RedFoot : MeshModifier
    {
        public override void ModifyMesh(GraphicMesh mesh)
        {
            float foot = mesh.Vertices.ToArray().Min(vertex => vertex.Position.Y);
            foreach (ref GraphicVertex vertex in mesh.Vertices)
            {
                if (vertex.Position.Y < foot + 3) vertex.Colour = new Colour32(255, 0, 0);
            }
        }
    }
}
