using System;
using System.IO;
using System.Numerics;
using System.Text.Json;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Stage;

namespace Lyrra.Desktop.Demo;

/// <summary>
/// Lets the cast of a story play a script, without its simulation: it shows the bodies and lights of the story's definitions, and gives the script
/// their names. A finger on someone makes them wave.
/// </summary>
internal sealed class DemoStage : DemoScript
{
    [Authored] private string _story = "";

    private UXManager? _manager;

    protected override Context CreateScope()
    {
        GameProtoData data = Load(_story);
        GameProtoData.LoadData(_story, data);
        var manager = _manager = new UXManager(SceneObject.AsScriptInspectable());
        manager.AddSubscription(new EventAction(manager, Greet), new NamedSubscription("ux_tapped"));

        Show("village", new ProtoUX { Model = new() { Scenes = ["demo/village/set"], Root = "Square" } });
        ProtoSimulation simulation = data.ScriptInspect<ProtoUXSimulation>(_story, "ux_sim")!.Sim!;
        foreach (string name in (string[])["keeper", "wanderer"])
        {
            // People get their bodies and lights here. The rest of them follows their simulation, or lies with the story's own files.
            ProtoUX person = ((ProtoScriptedObject)simulation.Extensions![name]).UX!;
            var body = person.Model!;
            Show(name, new ProtoUX
            {
                Model = new() { Prefab = body.Prefab, Animations = body.Animations, DefaultBlendTime = body.DefaultBlendTime },
                Lights = person.Lights,
            });
        }

        return manager.Context
            .Set("whole_view", new FTransform(
                new FVector3(new Vector3(0, 2.6f, -8.4f)), new FVector3(new Vector3(12, 0, 0)), new FVector3(new Vector3(36, 1, 1))))
            .Set("light_set", new GetterSetter<string?>(
                static () => CVLightingManager.CurrentLightSet, static name => CVLightingManager.CurrentLightSet = name, "UX", true));

        void Show(string name, ProtoUX proto) => manager.Context.Set(name, proto.Instantiate(null, null, manager, null));
    }

    protected override void EachFrame()
    {
        base.EachFrame();
        _manager?.Update();
    }

    protected override void WhenDestroyed()
    {
        _manager?.DestroyAllUXObjects();
        GameProtoData.UnloadData(_story);
    }

    internal static GameProtoData Load(string story)
    {
        string folder = Path.Combine(Engine.Current.Assets.Folder, "stories");
        using JsonDocument index = JsonDocument.Parse(File.ReadAllBytes(Path.Combine(folder, "index.json")));
        string version = index.RootElement.GetProperty(story).GetProperty("version").GetString()!;
        return (GameProtoData)CVDeserializer.Deserialize(File.ReadAllBytes(Path.Combine(folder, version)), SerializableTypes.Instance).Object!;
    }

    private static void Greet(IEventScope?[] scopes, Event happened) => (happened as NamedEvent)?.Param<ScriptableUXObject>("ux")
        ?.PlayAnimation("greet", (FixedPointNumber)0.2, -FixedPointNumber.One, true, FixedPointNumber.Zero);
}
