using System;
using System.IO;
using System.Linq;
using System.Numerics;
using Stage;
using Stage.Drawing;
using Stage.Tests;
using Xunit;

namespace Lyrra.Desktop.Tests;

/// <summary>The shaders that ship with the program. Each colours a square before a grey background.</summary>
[Collection("Engine")]
public class ShaderTests
{
    private static readonly Colour _red = new(1, 0, 0), _green = new(0, 1, 0), _grey = new(0.25f, 0.25f, 0.25f);

    [Fact]
    public void Every_shader_compiles() => WindowHost.Draw(16, 16, (engine, _) =>
    {
        string folder = Path.Combine(AppContext.BaseDirectory, "content", "shaders");
        string[] names =
        [
            .. Directory.EnumerateFiles(folder, "*.glsl", SearchOption.AllDirectories)
                .Select(file => Path.ChangeExtension(Path.GetRelativePath(folder, file), null).Replace('\\', '/')),
        ];
        Assert.NotEmpty(names);
        foreach (string name in names) AddSquare(name);
        AddCamera();
        engine.Run(1);
    });

    public static TheoryData<string, Action<Material>, Colour> Looks => new()
    {
        { "Corvane/CVActorUnlit", material => material.MainTexture = Plain(_green), _green },
        { "Corvane/CVActorUnlit", material => Dye(material, "0"), _red },
        { "Corvane/CVActorUnlit", material => Dye(material, "2"), _grey },
        { "Corvane/CVActorUnlit", material => material.SetTexture("_MainTex1", Plain(_red)), _red },
        { "Corvane/CVActorUnlit", material => (material.MainTexture, material.Colour) = (Plain(_green), new Colour(1, 1, 1, 0.5f)), _green },
        { "Corvane/Spine/Sprite/CVUnlitDepthOnly", material => material.MainTexture = Plain(_green), _grey },
        { "Corvane/VertexLitCVSH", material => material.SetVector("_SHAg", new Vector4(0, 0, -1, 0)), new Colour(1, 1, 1) },
        { "Corvane/VertexLitCVSH", material => material.SetVector("_SHAg", new Vector4(0, 0, 1, 0)), new Colour(1, 0, 1) },
        { "Corvane/Blur", material => material.MainTexture = Plain(_green), _green },
        { "Scene/Lit", _ => Tint(new Colour(0, 0, 0), _red), _red },
        { "Scene/Lit", Approach, _green },
        { "Scene/Pattern", material => Paint(material, new Colour(0, 0, 0, 0), _green), _green },
        { "Scene/Pattern", material => Paint(material, _red, new Colour(0, 0, 0, 0)), _red },
        { "Scene/Smoke", _ => Tint(new Colour(0, 0, 0), default), new Colour(0, 0, 0) },
        { "Scene/Spark", _ => Tint(new Colour(0, 0, 0), default), _grey },
        { "Corvane/BlurBehind", _ => ShaderGlobals.SetTexture("_GrabBlurTexture", Plain(_red)), _red },
    };

    [Theory]
    [MemberData(nameof(Looks), DisableDiscoveryEnumeration = true)]
    public void Shaders_look_as_they_should(string shader, Action<Material> change, Colour expected) => WindowHost.Draw(16, 16, (engine, display) =>
    {
        AddCamera();
        RenderSettings.Current.AmbientLight = Colour.White;
        change(AddSquare(shader));
        engine.Run(1);
        Tint(Colour.White, default);
        ShaderGlobals.SetVector("_FXLightColor", default);
        display.Capture().AssertPixel(8, 8, expected);
    });

    /// <summary>Gives a layer a mask and a gradient; without a texture of its own, only the first layer is there to be dyed.</summary>
    private static void Dye(Material material, string layer)
    {
        material.SetTexture($"_Mask{layer}", Texture.White);
        material.SetTexture($"_Grad{layer}", Plain(_red));
        if (layer != "0") material.Colour = _grey;
    }

    private static void Tint(Colour factor, Colour added)
    {
        ShaderGlobals.SetColour("_FXTintColor", factor);
        ShaderGlobals.SetColour("_FXTintAdd", added);
    }

    /// <summary>Brings the light that moves through the scene before a green surface in the dark.</summary>
    private static void Approach(Material material)
    {
        material.Colour = _green;
        RenderSettings.Current.AmbientLight = Colour.Black;
        ShaderGlobals.SetVector("_FXLightPosition", new Vector4(0, 0, -1, 1));
        ShaderGlobals.SetVector("_FXLightColor", new Vector4(1, 1, 1, 1));
        ShaderGlobals.SetFloat("_FXLightInvRangeSquared", 0.001f);
    }

    /// <summary>The mask lies on the second and on the fourth colour.</summary>
    private static void Paint(Material material, Colour second, Colour fourth)
    {
        material.SetTexture("_PatternTex", Plain(new Colour(0, 1, 0, 1)));
        material.SetColour("_Color2", second);
        material.SetColour("_Color4", fourth);
    }

    private static Texture Plain(Colour32 colour) => new(new Picture(1, 1) { [0, 0] = colour });

    private static void AddCamera()
    {
        Camera camera = new SceneObject("Camera").Add<Camera>();
        (camera.IsOrthographic, camera.OrthographicSize, camera.Clear, camera.Background) = (true, 1, CameraClear.Colour, _grey);
        camera.Transform.Position = new Vector3(0, 0, -5);
    }

    private static Material AddSquare(string shader)
    {
        MeshRenderer square = new SceneObject(shader).Add<MeshRenderer>();
        square.SceneObject.Add<MeshFilter>().Shape = MeshShape.Quad;
        Shader? found = Shader.Find(shader);
        Assert.NotNull(found);
        return square.SharedMaterial = new Material(found);
    }
}
