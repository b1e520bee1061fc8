using System.Numerics;
using CV.Engine;
using Stage;
using Stage.Tests;
using Xunit;

namespace Lyrra.Tests.Presentation;

public class ComponentWatcherTests : EngineTest
{
    private readonly SceneObject _lamp;

    public ComponentWatcherTests() => _lamp = Engine.Scenes.Create("Lamp");

    [Fact]
    public void Changes_are_written_twice_a_second_at_most()
    {
        using var lines = new LogLines();
        Assert.True(ComponentWatcher.Add<Transform>(_lamp));
        Assert.False(ComponentWatcher.Add(_lamp, ComponentWatcher.CreateTransformWatcher()) && ComponentWatcher.Add<Transform>(_lamp));
        lines.Clear();
        Engine.Run(frames: 61);
        Assert.Empty(lines);
        _lamp.Transform.LocalPosition = new Vector3(1, 0, 0);
        Engine.Run(frames: 61);
        string[] text = Assert.Single(lines).ReplaceLineEndings("\n").Split('\n');
        Assert.Equal("SceneObject Lamp update:|Transform:|    position: <1, 0, 0>", string.Join('|', text[..3]));
        Assert.Equal("    childCount: 0", text[6]);
    }

    [Fact]
    public void Each_component_below_an_object_is_watched()
    {
        var hidden = new SceneObject("Hidden");
        hidden.Transform.SetParent(_lamp.Transform);
        hidden.SetActive(false);
        hidden.Add<Bright>().Label = "a\"b\\c";
        var template = new ComponentWatcher.Builder<Light>();
        template.Register(static light => light.Label, "label");
        template.Register(static light => light.Target, "target");
        ComponentWatcher.Register(template);
        ComponentWatcher.AddToHierarchy<Bright>(_lamp);
        Assert.Null(_lamp.Get<ComponentWatcher>());
        var watcher = hidden.Get<ComponentWatcher>()!;
        Assert.Equal((true, false, false), (watcher.Contains(template), watcher.Add<Bright>(), watcher.Add<Transform>(template)));

        using var lines = new LogLines();
        hidden.SetActive(true);
        Assert.Equal("SceneObject Hidden enabled:\n(Light)Bright:\n    label: \"a\\\"b\\\\c\"\n    target: <null>\n",
            Assert.Single(lines).ReplaceLineEndings("\n"));
        hidden.Get<Bright>()!.Destroy();
        Engine.Run(frames: 61);
        Assert.Single(lines);
        watcher.Enabled = false;
        watcher.Enabled = true;
        Assert.Equal("SceneObject Hidden enabled:\nBright component not available\n", lines[1].ReplaceLineEndings("\n"));
    }

    private class Light : ScriptBehaviour
    {
        public string? Label;
        public SceneObject? Target;
    }

    private sealed class Bright : Light;
}
