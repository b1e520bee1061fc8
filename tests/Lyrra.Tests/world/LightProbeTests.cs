using System;
using System.Numerics;
using CV.Praxel;
using Stage;
using Stage.Drawing;
using Stage.Tests;
using Xunit;

namespace Lyrra.Tests.Presentation;

public class LightProbeTests : EngineTest
{
    private readonly Shader _plain = new("Plain", "");
    private readonly Shader _probed = new("Corvane/VertexLitCVSH", "");

    public LightProbeTests()
    {
        CVShaderUtility.AddShader(_probed);
        RenderSettings.Current.AmbientLight = Colour.Black;
    }

    /// <summary>Each from the same place, on a model in the middle of the world.</summary>
    [Fact]
    public void Light_becomes_harmonics()
    {
        (Action<CVLightProbe> Add, Vector4 Linear, Vector4 Quadratic, float Last)[] cases =
        [
            (probe => probe.AddDirectionalLight(Colour.White, Vector3.UnitZ, 1), new(0, 0, 0.470588f, 0.088235f), new(0, 0, 0.441176f, 0), 0),
            (probe => probe.AddDirectionalLight(Colour.White, Vector3.UnitX, 1), new(0.470588f, 0, 0, 0.308824f), new(0, 0, -0.220588f, 0), 0.220588f),
            (probe => probe.AddDirectionalLight(Colour.White, new(0, 0.6f, 0.8f), 1), new(0, 0.282353f, 0.376471f, 0.167647f), new(0, 0.423529f, 0.202941f, 0), -0.079412f),
            (probe => probe.AddDirectionalLight(Colour.White, Vector3.UnitZ, 0.04f), default, default, 0),
            (probe => probe.AddAmbientLight(new Colour(0.5f, 0, 0)), new(0, 0, 0, 0.5f), default, 0),
            // 1 / (1 + 25 / 4) of it arrives.
            (probe => probe.AddPointLight(Colour.White, Vector3.UnitZ, 2, 7.25f), new(0, 0, 0.470588f, 0.088235f), new(0, 0, 0.441176f, 0), 0),
            (probe => probe.AddPointLight(Colour.White, Vector3.UnitZ, 1, 7.25f), default, default, 0),
            (probe => probe.AddPointLight(Colour.White, Vector3.Zero, 2, 1), new(0, 0, 0, 0.308824f), new(0, 0, -0.220588f, 0), 0),
        ];
        for (int i = 0; i < cases.Length; i++)
        {
            CVLightProbe probe = MakeModel(new Material(_plain)).SceneObject.Add<CVLightProbe>();
            cases[i].Add(probe);
            Material material = probe.Materials![0]!;
            probe.UpdateMaterial(new CVLightProbe.MaterialInfo { material = material });
            AssertNear(i, cases[i].Linear, material.GetVector("_SHAr"));
            AssertNear(i, cases[i].Quadratic, material.GetVector("_SHBr"));
            AssertNear(i, new Vector4(cases[i].Last, 0, 0, 1), material.GetVector("_SHC") with { Y = 0, Z = 0 });
        }
    }

    [Fact]
    public void Lamps_light_what_is_on_their_layers()
    {
        Renderer model = MakeModel(new Material(_plain));
        model.SceneObject.Add<CVLightProbe>();
        var lamp = new SceneObject("lamp");
        lamp.Add<Light>().Shape = LightShape.Point;
        lamp.Transform.Position = new Vector3(0, 1, 0);
        var light = lamp.Add<CVLight>();
        Assert.True(Green() > 0);
        light.CullingMask = 1 << 5;
        Assert.Equal(0, Green());
        light.CullingMask = LayerMask.Everything;
        Assert.True(Green() > 0);
        light.Light!.Enabled = false;
        Assert.Equal(0, Green());

        float Green()
        {
            Engine.Run(frames: 1);
            return model.SharedMaterial!.GetVector("_SHAg").Y;
        }
    }

    [Fact]
    public void A_shared_material_gets_its_shader_back_from_the_last_probe()
    {
        var material = new Material(_plain);
        CVLightProbe first = MakeModel(material).SceneObject.Add<CVLightProbe>(), second = MakeModel(material).SceneObject.Add<CVLightProbe>();
        Assert.Same(_probed, material.Shader);
        first.Enabled = false;
        Assert.Same(_probed, material.Shader);
        second.SceneObject.DestroyNow();
        Assert.Same(_plain, material.Shader);
    }

    /// <summary>Each time the settings are refreshed, all models below are found again.</summary>
    [Fact]
    public void A_probe_brings_others_for_what_is_below_it()
    {
        var material = new Material(_plain);
        var root = new SceneObject("root");
        Renderer near = MakeModel(material), far = MakeModel(material);
        var group = new SceneObject("group");
        group.Transform.SetParent(root.Transform, false);
        near.Transform.SetParent(group.Transform, false);
        far.Transform.SetParent(near.Transform, false);
        var probe = root.Add<CVLightProbe>();
        (probe.FindChildRenderers, probe.InstantiateMaterial) = (true, true);
        for (int i = 0; i < 2; i++)
        {
            probe.RefreshSettings();
            foreach (Renderer model in (Renderer[])[near, far])
            {
                Assert.Same(_probed, model.Material!.Shader);
                Assert.Same(model.Material, model.SceneObject.Get<CVLightProbe>()!.Materials![0]);
            }

            Assert.NotSame(near.Material, far.Material);
            Assert.Same(_plain, material.Shader);
        }

        Material own = near.Material!;
        probe.Enabled = false;
        Assert.False(own.IsAlive);
        Assert.Null(near.SceneObject.Get<CVLightProbe>());
        Assert.Null(far.SceneObject.Get<CVLightProbe>());
        Assert.Same(material, near.MaterialOf(0));
    }

    [Fact]
    public void Pieces_share_the_table_of_light_maps()
    {
        Texture shared = new(1, 1), own = new(1, 1), late = new(1, 1);
        CVLightmapManager manager = new SceneObject("manager").Add<CVLightmapManager>();
        Renderer model = MakeModel(new Material(_plain)), lost = MakeModel(new Material(_plain));
        CVLightmapData first = Load([own, shared], (model, 1), (lost, 2)), second = Load([shared, null], (lost, 1));
        Assert.Equal([own, shared], LightMaps.Table);
        Assert.Equal((1, new Vector4(0.5f, 0.5f, 0, 0.5f), -1), (model.LightMapIndex, model.LightMapTiling, lost.LightMapIndex));

        first.SceneObject.DestroyNow();
        Assert.Equal([null, shared], LightMaps.Table);
        CVLightmapData third = Load([late], (model, 0));
        Assert.Equal([late, shared], LightMaps.Table);
        Assert.Equal(0, model.LightMapIndex);
        second.SceneObject.DestroyNow();
        Assert.Equal([late], LightMaps.Table);

        SceneObject other = new("another manager");
        other.Add<CVLightmapManager>();
        Engine.Run(frames: 1);
        Assert.False(other.IsAlive);
        Assert.Equal([late], LightMaps.Table);
        manager.SceneObject.DestroyNow();
        Assert.Empty(LightMaps.Table);
        third.SceneObject.DestroyNow();
    }

    private static CVLightmapData Load(Texture?[] maps, params (Renderer Renderer, int Map)[] uses)
    {
        var piece = new SceneObject("piece");
        piece.SetActive(false);
        var data = piece.Add<CVLightmapData>();
        data.lightmaps = maps;
        data.rendererInfo = Array.ConvertAll(uses, static use => new CVLightmapData.RendererInfo
        {
            renderer = use.Renderer, lightmapIndex = use.Map, offsetScale = new Vector4(0.5f, 0.5f, 0, 0.5f),
        });
        piece.SetActive(true);
        return data;
    }

    private static MeshRenderer MakeModel(Material material)
    {
        var model = new SceneObject("model").Add<MeshRenderer>();
        model.SceneObject.Add<MeshFilter>().Shape = MeshShape.Sphere;
        model.SharedMaterial = material;
        return model;
    }

    private static void AssertNear(int number, Vector4 expected, Vector4 actual) =>
        Assert.True(Vector4.Distance(expected, actual) < 0.0001f, $"{number}: {actual} in place of {expected}");
}
