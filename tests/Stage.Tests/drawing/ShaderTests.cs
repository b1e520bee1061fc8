using System;
using System.Numerics;
using System.Text;
using Stage.Drawing;
using Xunit;
using GLEnum = Silk.NET.OpenGL.GLEnum;

namespace Stage.Tests;

[Collection("Engine")]
public class ShaderTests
{
    private const string Start = """
        #property color _Light 0 1 0 1
        #ifdef VERTEX
        void main() { gl_Position = _ViewProjection * _ObjectToWorld * vec4(vertexPosition, 1); }
        #else
        void main()
        {
        """;

    private static readonly Colour _red = new(1, 0, 0), _green = new(0, 1, 0), _blue = new(0, 0, 1);

    [Fact]
    public void A_value_of_the_material_goes_before_a_global_one_and_that_before_the_default() => WindowHost.Draw(8, 8, (engine, display) =>
    {
        SceneDrawingTests.MakeCamera();
        var material = new Material(new Shader("Light", Start + "pixel = _Light;\n#ifdef DARK\npixel.rgb *= 0.5;\n#endif\n}\n#endif"));
        SceneDrawingTests.MakeSquare(0, 0, material);
        (Action Change, Colour Expected)[] steps =
        [
            (() => { }, _green),
            (() => ShaderGlobals.SetColour("_Light", _blue), _blue),
            (() => material.SetColour("_Light", _red), _red),
            (() => material.SetKeyword("DARK", true), new Colour(0.5f, 0, 0)),
            (() => material.SetKeyword("DARK", false), _red),
            (() => ShaderGlobals.SetKeyword("DARK", true), new Colour(0.5f, 0, 0)),
        ];
        foreach ((Action change, Colour expected) in steps)
        {
            change();
            engine.Run(1);
            display.Capture().AssertPixel(4, 4, expected);
        }
    });

    [Fact]
    public void An_array_of_one_material_doesnt_reach_the_next() => WindowHost.Draw(40, 20, (engine, display) =>
    {
        SceneDrawingTests.MakeCamera();
        var shader = new Shader("Bars", $$"""
            #property colors _Bars 2
            #property floats _Shares 2
            {{Start}}
            pixel = _Bars[1] * _Shares[1] + vec4(0, 0, 0, 1);
            }
            #endif
            """);
        Material full = new(shader), partly = new(shader), none = new(shader);
        full.SetColours("_Bars", [_green, _red, _blue]);
        full.SetFloats("_Shares", [0, 1]);
        partly.SetColours("_Bars", [_green, _red]);
        partly.SetFloats("_Shares", [1]);
        foreach ((Material material, float x) in ((Material, float)[])[(full, -12), (partly, 0), (none, 12)]) SceneDrawingTests.MakeSquare(x, 0, material);
        engine.Run(1);
        Picture seen = display.Capture();
        seen.AssertPixel(8, 10, _red);
        seen.AssertPixel(20, 10, Colour.Black);
        seen.AssertPixel(32, 10, Colour.Black);
        Assert.Equal([0, 1], full.GetFloats("_Shares"));
    });

    [Fact]
    public void A_shader_with_a_mistake_is_logged_once_and_drawn_in_a_loud_colour() => WindowHost.Draw(8, 8, (engine, display) =>
    {
        SceneDrawingTests.MakeCamera();
        var material = new Material(new Shader("Corvane/Broken", Start + "pixel = _Lihgt;\n}\n#endif"));
        material.SetKeyword("DARK", true);
        SceneDrawingTests.MakeSquare(0, 0, material);
        engine.Run(3);
        display.Capture().AssertPixel(4, 4, new Colour(1, 0, 1));
    }, log =>
    {
        string error = Assert.Single(log);
        Assert.Contains("Corvane/Broken [DARK]", error, StringComparison.Ordinal);
        Assert.Contains("0:6(", error, StringComparison.Ordinal);
    });

    /// <summary>Some drivers refuse all others, even in comments.</summary>
    [Fact]
    public void Drivers_get_the_letters_of_ascii_alone() => WindowHost.Draw(8, 8, (engine, display) =>
    {
        SceneDrawingTests.MakeCamera();
        SceneDrawingTests.MakeSquare(0, 0, new Material(new Shader("Light", Start + "pixel = _Light; // grün\n}\n#endif")));
        engine.Run(1);
        Silk.NET.OpenGL.GL gl = display.Device.Gl;
        Span<uint> shaders = stackalloc uint[2];
        gl.GetAttachedShaders((uint)gl.GetInteger(GLEnum.CurrentProgram), out _, shaders);
        foreach (uint shader in shaders)
        {
            gl.GetShaderSource(shader, (uint)gl.GetShader(shader, GLEnum.ShaderSourceLength), out _, out string source);
            Assert.Contains("pixel = _Light; // gr?n", source, StringComparison.Ordinal);
            Assert.True(Ascii.IsValid(source));
        }
    });

    /// <summary>The mistake in the shader shows that it was compiled. Nothing waits for that before the first picture.</summary>
    [Fact]
    public void The_shader_of_a_material_from_a_file_is_compiled_before_it_is_seen() => WindowHost.Draw(8, 8, (engine, _) =>
    {
        IReadFromData read = new Material(new Shader("Corvane/Broken", Start + "pixel = _Lihgt;\n}\n#endif"));
        read.WhenRead();
        engine.Run(1);
        Log.Warning("The first picture is there.");
        engine.Run(3);
        GC.KeepAlive(read);
    }, static log => Assert.Collection(log,
        static first => Assert.StartsWith("The first picture", first, StringComparison.Ordinal),
        static error => Assert.Contains("Corvane/Broken", error, StringComparison.Ordinal)));

    /// <summary>The texture is red at the left and green at the right.</summary>
    [Fact]
    public void A_texture_scrolls_past_its_end() => WindowHost.Draw(20, 20, (engine, display) =>
    {
        SceneDrawingTests.MakeCamera();
        var texture = new Texture(new Picture(2, 1) { [0, 0] = _red, [1, 0] = _green }) { Filter = TextureFilter.Nearest, Wrap = TextureWrap.Repeat };
        var material = new Material(Shader.Find("Unlit"));
        SceneDrawingTests.MakeSquare(0, 0, material).Sprite = new Sprite { Texture = texture, PixelsPerUnit = 0.25f };
        foreach ((float offset, Colour left) in (ValueTuple<float, Colour>[])[(0, _red), (7.5f, _green), (-1, _red)])
        {
            material.MainTextureOffset = new Vector2(offset, 0);
            engine.Run(1);
            display.Capture().AssertPixel(8, 10, left);
        }
    });
}
