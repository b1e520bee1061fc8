using System;
using System.Linq;
using System.Numerics;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Stage;

namespace Lyrra.Desktop.Demo;

/// <summary>
/// Lets two people of solid bodies, with clips and lights of their own, play a script. It shows them in their village, and gives the script
/// their names. A finger on someone makes them wave.
/// </summary>
internal sealed class DemoStage : DemoScript
{
    private UXManager? _manager;

    protected override Context CreateScope()
    {
        var manager = _manager = new UXManager(SceneObject.AsScriptInspectable());
        manager.AddSubscription(new EventAction(manager, Greet), new NamedSubscription("ux_tapped"));

        Show("village", new ProtoUX { Model = new() { Scenes = ["demo/village/set"], Root = "Square" } });
        Show("keeper", Person("Villager"));
        Show("wanderer", Person("Stranger"));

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

    protected override void WhenDestroyed() => _manager?.DestroyAllUXObjects();

    private static ProtoUX Person(string body) => new()
    {
        Model = new()
        {
            Prefab = $"demo/village/{body}", DefaultBlendTime = 0.2f,
            Animations = new[] { "idle", "walk", "wave", "greet", "talk" }.ToDictionary(static name => name, static name => new ProtoAnimInfo { Name = name }),
        },
        Lights = new()
        {
            ["lantern"] = new()
            {
                Name = "lantern",
                Parent = "Lantern",
                Color = new CVColor(FixedPointNumber.One, (FixedPointNumber)0.72, (FixedPointNumber)0.4, FixedPointNumber.One),
                Range = (FixedPointNumber)3,
                Intensity = FixedPointNumber.One,
            },
        },
    };

    private static void Greet(IEventScope?[] scopes, Event happened) => (happened as NamedEvent)?.Param<ScriptableUXObject>("ux")
        ?.PlayAnimation("greet", (FixedPointNumber)0.2, -FixedPointNumber.One, true, FixedPointNumber.Zero);
}
