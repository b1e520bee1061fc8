using System;
using System.Collections.Generic;
using System.Linq;
using Xunit;

namespace Stage.Tests.Scenes;

public class SceneTests : EngineTest
{
    private readonly Source _source = new();

    public SceneTests() => Engine.Scenes.Source = _source;

    [Fact]
    public void Scenes_come_beside_or_in_place_of_others()
    {
        var (old, kept, below) = (Engine.Scenes.Create("old"), Engine.Scenes.Create("kept"), Engine.Scenes.Create("below"));
        below.Transform.SetParent(kept.Transform);
        Engine.Scenes.Keep(below);
        var settings = new List<string>();
        Engine.Scenes.SettingsRead += read =>
            settings.Add($"{read.Scene.Name} {read.Values["fog"]} {Engine.Scenes.Find("Main 1") == null}");

        Operation<Scene> boot = Engine.Scenes.Load("scenes/Boot", additive: true);
        Assert.False(boot.IsDone);
        Engine.Run(frames: 1);
        Assert.Equal((true, "Boot", "scenes/Boot"), (boot.Status == OperationStatus.Succeeded, boot.Result!.Name, boot.Result.Address));
        Assert.Equal([" Boot"], Sleeper.Seen);
        Assert.Equal(["", "Boot"], Names());
        Assert.True(old.IsAlive);

        Operation<Scene> main = Engine.Scenes.Load("Main");
        Engine.Run(frames: 1);
        Assert.Equal(["Main"], Names());
        Assert.Equal((false, true, true), (old.IsAlive, kept.IsAlive, below.IsAlive));
        Assert.Equal(below, Engine.Scenes.Find("below"));
        Assert.Equal(["Boot True True", "Main True True"], settings);
        Assert.Equal(main.Result, Engine.Scenes.Create("new").Scene);
        Assert.False(boot.Result.IsLoaded);

        Operation<Scene> gone = Engine.Scenes.Unload("Main");
        Engine.Run(frames: 1);
        Assert.Equal((OperationStatus.Succeeded, 1), (gone.Status, Engine.Scenes.Loaded.Count));
        Assert.True(Engine.Scenes.Create("still").Scene!.IsLoaded);
    }

    [Theory]
    [InlineData("Missing", "There is no scene 'Missing'.")]
    [InlineData("Broken", "it is broken")]
    public void What_cannot_be_loaded_ends_with_an_error_and_changes_nothing(string name, string error)
    {
        SceneObject old = Engine.Scenes.Create("old");
        bool told = false;
        Operation<Scene> load = Engine.Scenes.Load(name);
        load.Completed += _ => told = true;
        Engine.Run(frames: 1);
        Assert.Equal((OperationStatus.Failed, error, null, true), (load.Status, load.Error!.Message, load.Result, told));
        Assert.True(old.IsAlive);
        Assert.Equal(OperationStatus.Failed, Engine.Scenes.Unload(name).Status);

        Assert.Empty(TakeLog());
        Engine.Scenes.Load(name);
        Engine.Run(frames: 1);
        Assert.Equal([error], TakeLog());
    }

    [Fact]
    public void Scenes_wake_in_the_order_in_which_they_were_asked_for_and_after_the_start_up()
    {
        var started = new System.Threading.Tasks.TaskCompletionSource();
        Engine.AddStartup(() => started.Task);
        _source.Slow = new Operation<SceneContent>();
        Engine.Scenes.Load("Slow", additive: true);
        Engine.Scenes.Load("Quick", additive: true);
        Engine.Run(frames: 2);
        Assert.Equal([""], Names());
        _source.Slow.Succeed(new SceneContent());
        Engine.Run(frames: 2);
        Assert.Equal([""], Names());
        started.SetResult();
        Engine.Run(frames: 2);
        Assert.Equal(["", "Slow", "Quick"], Names());
    }

    [Fact]
    public void What_a_scene_makes_while_it_begins_outlives_the_scene_that_loaded_it()
    {
        Maker.Made.Clear();
        Engine.Scenes.Load("Boot");
        Engine.Run(frames: 1);
        Operation<Scene> main = Engine.Scenes.Load("Maker", additive: true);
        main.Completed += _ => Engine.Scenes.Unload("Boot");
        Engine.Run(frames: 10);
        Assert.Equal(["Maker"], Names());
        Assert.Equal(["woken True", "started True"], Maker.Made.Select(made => $"{made.Name} {made.IsAlive}"));

        // A scene that only visits leaves the active one as it is.
        Engine.Scenes.Load("Visit", additive: true);
        Engine.Run(frames: 1);
        Assert.Equal(main.Result, Engine.Scenes.Active);
        Engine.Scenes.Unload("Maker");
        SceneObject late = Engine.Scenes.Create("late");
        Engine.Run(frames: 1);
        Assert.Equal("Visit", late.Scene!.Name);
    }

    [Fact]
    public void No_scene_wakes_once_the_end_was_told()
    {
        Engine.Quitting += () => Engine.Scenes.Load("Late", additive: true);
        Engine.AddLastWork(async () => await Frame.Count(3));
        Engine.Quit();
        Engine.Run();
        Assert.Equal([""], Names());
    }

    private string[] Names() => [.. Engine.Scenes.Loaded.Select(scene => scene.Name)];

    public override void Dispose()
    {
        base.Dispose();
        Sleeper.Seen.Clear();
    }

    private sealed class Source : ISceneSource
    {
        public Operation<SceneContent>? Slow { get; set; }

        public Operation<SceneContent>? Load(string nameOrAddress)
        {
            if (nameOrAddress == "Missing") return null;
            if (nameOrAddress == "Slow") return Slow;
            var operation = new Operation<SceneContent>();
            if (nameOrAddress == "Broken")
            {
                operation.Fail(new InvalidOperationException("it is broken"));
                return operation;
            }

            var content = new SceneContent();
            SceneObject first = SceneObject.CreateTemplate($"{nameOrAddress} 1");
            first.Add<Sleeper>();
            if (nameOrAddress == "Maker") first.Add<Maker>();
            content.Objects.Add(first);
            content.Settings["fog"] = true;
            operation.Succeed(content);
            return operation;
        }
    }

    /// <summary>Notes which scenes are loaded when it wakes.</summary>
    private sealed class Sleeper : ScriptBehaviour
    {
        public static List<string> Seen { get; } = [];

        protected override void WhenWoken() => Seen.Add(string.Join(' ', Engine.Current.Scenes.Loaded.Select(scene => scene.Name)));
    }

    private sealed class Maker : ScriptBehaviour
    {
        public static List<SceneObject> Made { get; } = [];

        protected override void WhenWoken() => Made.Add(new SceneObject("woken"));

        protected override void WhenStarted() => Made.Add(new SceneObject("started"));
    }
}
