using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Tests.Script;
using Lyrra.Workshop;
using Stage;
using Stage.Tests;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Presentation;

public class UXManagerTests : UXTest
{
    [Fact]
    public void Actions_wait_for_the_serial_tasks_of_now()
    {
        bool isOver = false;
        _manager.Add(Wait(() => isOver, "first"));
        _manager.QueueAction(() => _log.Add("action"));
        _manager.Queue(new NamedEvent("event"));
        _manager.AddSubscription(new EventAction(_manager, (_, _) => _log.Add("event")), new NamedSubscription("event"));
        _manager.Add(Wait(() => isOver, "last"));
        _manager.Update();
        Assert.Equal("", Written);
        isOver = true;
        _manager.Update();
        Assert.Equal("first action event last", Written);
        _manager.QueueAction(() => _log.Add("at once"));
        _manager.QueueAction(null);
        Assert.Equal(("at once", 0), (Written, _manager.Count));
    }

    [Fact]
    public void Scheduled_calls_wait_for_game_time()
    {
        InvokableKey key = _manager.GenerateInvokableKey();
        _manager.ScheduleInvoke(_manager.Now, key, null);
        _manager.RegisterInvokable(key, parameters => _log.Add($"{parameters?[0]} {_manager.AnyInvokesScheduled(key)}"));
        _manager.ScheduleInvoke(_manager.Now, key, ["due"]);
        Assert.Equal("due False", Written);

        _manager.ScheduleInvoke(_manager.Now + TimeSpan.FromSeconds(10), key, ["later"]);
        Play(4);
        Stage.Time.Scale = 0;
        Play(30);
        Stage.Time.Scale = 1;
        Play(5.9);
        Assert.Equal(("", true), (Written, _manager.AnyInvokesScheduled(key)));
        Play(0.2);
        Assert.Equal(("later False", false), (Written, _manager.AnyInvokesScheduled(key)));

        _manager.ScheduleInvoke(_manager.Now + TimeSpan.FromSeconds(1), key, ["never"]);
        _manager.CancelAllInvokes(key);
        _manager.CancelAllInvokes(key);
        Play(2);
        Assert.Equal(("", false), (Written, _manager.AnyInvokesScheduled(key)));
    }

    [Fact]
    public void Timers_go_by_the_clock_of_their_object_and_end_with_it()
    {
        var owner = new Simulation.Owner();
        ValueCollection Tick(string text, ITimeProvider clock)
        {
            var timer = new ProtoInterval
            {
                Name = "timer", Frequency = new() { Value = Value(TimeSpan.FromSeconds(2)) },
                OnTick = new() { Name = "tick", Effects = [new DelegateEffect(_ => _log.Add(text))] },
            };
            var values = new ValueCollection();
            values.Initialize(
                new Dictionary<string, IProtoValue> { ["timer"] = timer },
                ScriptFunctions.Context.With(("delayed_invoke_scheduler", _manager), ("time_provider", clock), ("this", owner)));
            return values;
        }
        ValueCollection plain = Tick("tick", _manager), slow = Tick("slow", new ScaledTimeProvider(_manager, (FixedPointNumber)0.25));
        Play(9);
        Assert.Equal("slow tick tick tick tick", Written.Split(' ').Order().Join(" "));
        owner.IsAlive = false;
        Play(30);
        Assert.Equal("", Written);
        GC.KeepAlive(plain);
        GC.KeepAlive(slow);
    }

    [Fact]
    public void Delayed_calls_come_after_a_frame_a_real_time_or_a_condition()
    {
        bool isReady = false;
        Stage.Time.Scale = 0;
        _manager.DelayedCall(() => _log.Add("frame"));
        _manager.DelayedCall(TimeSpan.FromSeconds(1), () => _log.Add("second"));
        _manager.DelayedCall(() => isReady, () => _log.Add("ready"));
        _manager.CancelTask(_manager.DelayedCall(() => _log.Add("cancelled")));
        Assert.Equal("", Written);
        Play(0.5);
        Assert.Equal("frame", Written);
        isReady = true;
        Play(0.6);
        Assert.Equal("ready second", Written);
        Assert.Equal("until_", Assert.Throws<ArgumentNullException>(() => _manager.DelayedCall(null!, null)).ParamName);
    }

    [Fact]
    public void An_error_leaves_an_update_and_nothing_stays_behind()
    {
        bool isBroken = false;
        _manager.Add(Wait(() => isBroken ? throw new InvalidOperationException("Broken") : false, "never"));
        isBroken = true;
        _manager.QueueAction(() => _log.Add("never"));
        Assert.Equal("Broken", Assert.ThrowsAny<Exception>(_manager.Update).GetBaseException().Message);
        _manager.CancelAll();
        Assert.Equal((0, 0), (_manager.Count, _manager.AsyncTaskManager.Count));
        _manager.QueueAction(() => _log.Add("new"));
        _manager.DelayedCall(() => _log.Add("task"));
        for (int i = 0; i < 2; i++) _manager.Update();
        Assert.Equal("new task", Written);
        Assert.Throws<InvalidOperationException>(((ITaskManager)_manager).Discard);
    }

    [Fact]
    public void Update_hooks_bear_being_added_and_removed_while_they_run()
    {
        var hooks = new List<Action>();
        for (int i = 0; i < 6; i++)
        {
            int number = i;
            hooks.Add(() => _log.Add($"{number}"));
        }
        void Change()
        {
            _log.Add("change");
            foreach (int i in (int[])[0, 2, 3, 4]) _manager.OnUpdate -= hooks[i];
            _manager.OnUpdate += hooks[5];
            _manager.OnUpdate -= Change;
        }
        _manager.OnUpdate += hooks[0];
        _manager.OnUpdate += hooks[1];
        _manager.OnUpdate += Change;
        foreach (int i in (int[])[2, 3, 1, 4]) _manager.OnUpdate += hooks[i];
        _manager.Update();
        Assert.Equal("0 1 change 1", Written);
        _manager.Update();
        Assert.Equal("1 1 5", Written);
        _manager.OnUpdate -= hooks[1];
        _manager.OnUpdate -= hooks[5];
        _manager.Update();
        _manager.OnUpdate -= hooks[1];
        _manager.Update();
        Assert.Equal("1", Written);
    }

    [Fact]
    public void Objects_have_numbers_that_never_come_again()
    {
        var first = new Doll(_manager);
        Assert.Equal((1, (object)first), (first.InstanceID, _manager.GetUX(1L)));
        first.Destroy();
        first.Destroy();
        var second = new Doll(_manager);
        Assert.Equal((2, null), (second.InstanceID, _manager.GetUX(1L)));
        Assert.Equal([second, null], (IEnumerable<object?>)_manager.GetUX(new object[] { 2L, 1L })!);
        Assert.Equal([second], _manager.GetRootUXObjects());
        Assert.Equal(
            "Removing a UXObject that isn't in the Manager",
            Assert.Throws<InvalidOperationException>(() => _manager.RemoveUXObject(first)).Message);
    }

    [Fact]
    public void All_objects_go_though_some_fail_and_one_comes_again_and_again()
    {
        for (int i = 0; i < 3; i++) _ = new Doll(_manager, () => throw new InvalidOperationException("Broken"));
        _ = new Doll(_manager, () => new Doll(_manager));
        Assert.Equal("Broken", Assert.Throws<InvalidOperationException>(_manager.DestroyAllUXObjects).Message);
        Assert.Empty(_manager.GetRootUXObjects());
        Assert.Equal(2, TakeLog().Count);

        void Return() => _ = new Doll(_manager, Return);
        Return();
        _manager.DestroyAllUXObjects();
        Assert.Contains("keep bringing new ones", Assert.Single(TakeLog()));
    }

    [Fact]
    public void Scripts_turn_and_blend_places()
    {
        Context scope = _manager.Context;
        scope.Set("here", new FTransform(new FVector3(0, 0, 0), new FVector3(0, 350, 0), new FVector3(1, 1, 1)));
        scope.Set("there", new ScriptTransform(new FVector3(4, 0, 0), new FVector3(0, 10, 0), new FVector3(3, 3, 3)));
        Scripts.Give(
            scope,
            (Call("dist", Name("there")["position"]), "4.0"),
            (Call("look", Name("there")["position"])["y"], "90.0"),
            (Call("lerp", 1, 3, 0.5), "2.0"),
            (Call("lerp", Name("here"), Name("there"), 0.5)["position"]["x"], "2.0"),
            (Call("lerp", Name("here"), Name("there"), 0.5)["scale"]["x"], "2.0"),
            (Call("dlerp", Name("here"), Name("there"), 0.25)["rotation"]["y"], "90.0"),
            (Name("ux_manager")["now"] == Name("now"), "true"),
            (Name("game_config"), "<null>"));
        var turned = (FTransform)_manager.Lerp(scope["here"], scope["there"], 0.5)!;
        Assert.Equal(0, Math.Sin((double)turned.Rotation.y * Math.PI / 180), 4);
        Assert.Equal(1, Math.Cos((double)turned.Rotation.y * Math.PI / 180), 4);
    }

    [Fact]
    public void Things_at_the_top_stay_in_the_scene_where_the_session_began()
    {
        Scene home = Engine.Scenes.Active;
        Assert.Equal(home, _manager.MakeAtHome(() => new SceneObject("it")).Scene);
        Assert.Equal(home, Engine.Scenes.Active);
    }

    private void Play(double seconds)
    {
        for (int i = 0; i < (int)Math.Round(seconds * 60); i++)
        {
            Engine.Run(frames: 1);
            _manager.Update();
        }
    }

    private WaitTask Wait(Func<bool> until, string name)
    {
        WaitTask task = WaitTask.Get(name);
        (task.Until, task.OnComplete) = (until, () => _log.Add(name));
        return task;
    }

    /// <summary>Only has a number.</summary>
    private sealed class Doll(UXManager manager, Action? whenDestroyed = null) : UXObject(manager, null, null, null, null)
    {
        protected override void OnDestroy()
        {
            Manager.RemoveUXObject(this);
            whenDestroyed?.Invoke();
        }
    }
}
