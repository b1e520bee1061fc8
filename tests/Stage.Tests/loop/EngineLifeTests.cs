using System;
using System.Collections.Generic;
using System.Linq;
using System.Threading;
using System.Threading.Tasks;
using Stage.Platform;
using Xunit;

namespace Stage.Tests.Loop;

public class EngineLifeTests : EngineTest
{
    private readonly List<string> _seen = [];

    [Fact]
    public void Three_frames_take_three_steps_of_the_clock()
    {
        Engine.Run(frames: 3);
        Assert.Equal((0.05, 0.05f, 3), (Time.ExactNow, Time.Now, Time.Frame));
        Assert.Equal(Platform.Now, Time.Live);
    }

    [Theory]
    [InlineData(30, 0, 30)]
    [InlineData(30, 60, 60)]
    [InlineData(120, 60, 120)]
    [InlineData(0, 60, null)]
    public void Frames_keep_to_the_target_but_never_to_less_than_the_lowest_rate(int target, int lowest, int? kept)
    {
        (Engine.TargetFrameRate, Engine.LowestFrameRate) = (target, lowest);
        Engine.Run(frames: 1);
        Assert.Equal(Platform.Now + 1.0 / kept, Platform.AwaitedMoment);
    }

    [Theory]
    [InlineData(10, 60, 0.9)]
    [InlineData(60, 59.94, 0.9)]
    [InlineData(60, 75, 0.9)]
    [InlineData(60, 144, 1.9)]
    [InlineData(120, 60, 0.9)]
    public void In_step_with_the_display_frames_last_for_whole_pictures(int target, float shown, double pictures)
    {
        (Engine.TargetFrameRate, Engine.LowestFrameRate, Platform.VerticalSync, Platform.RefreshRate) = (target, 60, true, shown);
        Engine.Run(frames: 1);
        Assert.Equal(Platform.Now + pictures / shown, Platform.AwaitedMoment!.Value, 1e-6);
    }

    [Fact]
    public void Scaled_time_follows_its_scale_and_never_jumps()
    {
        int steps = 0;
        Engine.Steps.Add(FrameSlot.Physics, 0, () => steps++);
        Frame(0.1);
        Assert.Equal((0.1f, 0.1f, 5), (Time.Now, Time.Delta, steps));
        Time.Scale = 0.5f;
        Assert.Equal(0.1f, Time.Delta);
        Frame(0.2);
        Assert.Equal((0.2f, 0.1f, 0.2f, 10), (Time.Now, Time.Delta, Time.RealDelta, steps));
        Frame(100);
        Assert.Equal((Math.Round(0.2 + 1 / 3.0, 9), 100.3f, 26), (Math.Round(Time.ExactNow, 9), Time.RealNow, steps));
        Time.Scale = -1;
        Frame(1);
        Assert.Equal(0, Time.Delta);

        void Frame(double seconds)
        {
            Platform.Skip(seconds - 1 / 60.0);
            Engine.Run(frames: 1);
        }
    }

    [Fact]
    public void A_minimised_window_stops_scaled_time_but_not_services()
    {
        Engine.Scenes.Create("told").Add<Told>().Note = _seen.Add;
        Engine.Paused += paused => _seen.Add($"engine paused {paused}");
        Platform.Send(new PlatformEvent(PlatformEventKind.FocusLost));
        Platform.Send(new PlatformEvent(PlatformEventKind.Paused));
        MainThread.Post(() => _seen.Add("posted"));
        Engine.Run(frames: 5);
        Assert.Equal(["focused False", "engine paused True", "paused True", "posted"], _seen);
        Assert.Equal((1 / 60f, 5 / 60f), (Time.Now, Time.RealNow));
        _seen.Clear();
        Platform.Send(new PlatformEvent(PlatformEventKind.Resumed));
        Engine.Run(frames: 2);
        Assert.Equal(["engine paused False", "paused False", "frame", "frame"], _seen);
        Assert.Equal(2 / 60f, Time.Now);
    }

    [Fact]
    public void Quitting_waits_for_work_under_way_and_for_what_comes_of_the_last_call()
    {
        Engine.Scenes.Create("told").Add<Told>().Note = _seen.Add;
        int saves = 0;
        Engine.AddLastWork(async () =>
        {
            saves++;
            await Task.Delay(TimeSpan.FromMilliseconds(50), Engine.Clock);
            _seen.Add($"saved {saves}");
        });
        Platform.Send(new PlatformEvent(PlatformEventKind.Quit));
        Engine.Run(frames: 1000);
        Assert.Equal(["frame", "frame", "frame", "saved 1", "frame", "quitting", "saved 2"], _seen);
        Assert.InRange(Time.Frame, 7, 9);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_last_work_gets_frames(bool isMinimised)
    {
        Engine.Scenes.Create("told").Add<Told>().Note = _seen.Add;
        Engine.AddLastWork(async () =>
        {
            float began = Time.Now;
            await Frame.Seconds(0.05f);
            await Frame.End();
            _seen.Add($"saved {Time.Now > began}");
        });
        if (isMinimised) Platform.Send(new PlatformEvent(PlatformEventKind.Paused));
        Engine.Run(frames: 2);
        _seen.Clear();
        Engine.Quit();
        Engine.Run(frames: 100);
        Assert.Equal("frame, frame, frame, frame, saved True, quitting, saved True", string.Join(", ", _seen));
    }

    [Fact]
    public void The_foreground_clock_stands_still_while_no_frames_come()
    {
        Task timeOut = Task.Delay(TimeSpan.FromSeconds(0.1), Engine.ForegroundClock, TestContext.Current.CancellationToken);
        Task absence = Task.Delay(TimeSpan.FromSeconds(0.1), Engine.Clock, TestContext.Current.CancellationToken);
        Engine.Run(frames: 2);
        long began = Engine.ForegroundClock.GetTimestamp();
        Platform.Send(new PlatformEvent(PlatformEventKind.Paused));
        Engine.Run(frames: 100);
        Assert.Equal((true, false), (absence.IsCompleted, timeOut.IsCompleted));
        Platform.Send(new PlatformEvent(PlatformEventKind.Resumed));
        Engine.Run(frames: 3);
        Assert.False(timeOut.IsCompleted);
        Assert.Equal(3 / 60.0, Engine.ForegroundClock.GetElapsedTime(began).TotalSeconds, 6);
        Engine.Run(frames: 1);
        Assert.True(timeOut.IsCompleted);
    }

    [Fact]
    public void Quitting_does_not_wait_for_ever()
    {
        Engine.Dispose();
        using var engine = new Engine(new EngineSettings { Platform = Platform, LongestLastWork = TimeSpan.FromMilliseconds(20) });
        engine.AddLastWork(() => new TaskCompletionSource().Task);
        engine.Quit();
        engine.Run();
    }

    [Fact]
    public void Posted_work_runs_in_order_with_what_it_posts()
    {
        int endless = 0;
        var poster = new Thread(() =>
        {
            for (int i = 0; i < 3; i++)
            {
                int number = i;
                MainThread.Post(() => _seen.Add($"{number} {MainThread.IsCurrent}"));
            }

            MainThread.Post(() => throw new InvalidOperationException("posted"));
            MainThread.Post(Again);
            _seen.Add($"thread {MainThread.IsCurrent}");
        });
        poster.Start();
        poster.Join();
        Engine.Run(frames: 1);
        Assert.Equal(["thread False", "0 True", "1 True", "2 True"], _seen);
        Assert.Equal(32, endless);
        Assert.Equal(["InvalidOperationException: posted"], TakeLog());

        void Again()
        {
            endless++;
            MainThread.Post(Again);
        }
    }

    [Fact]
    public void The_log_reaches_its_listeners_on_the_main_thread()
    {
        Log.Written += entry =>
        {
            _seen.Add($"{(int)entry.Kind} {entry.Text} {entry.Stack.Length > 0} {MainThread.IsCurrent}");
            Log.Info("a listener that logs makes no chain");
        };
        Log.Info("info");
        Log.Warning("warning");
        Log.Assert(false, "assert");
        Log.Assert(true, "fine");
        var thread = new Thread(() => Log.Error("error"));
        thread.Start();
        thread.Join();
        Task.FromException(new InvalidOperationException("nobody awaits it") { Data = { ["Noted"] = "here" } }).Forget();
        Assert.Equal(4, _seen.Count);
        Engine.Run(frames: 1);
        Assert.Equal(
            [
                "3 info False True", "2 warning True True", "1 assert True True",
                "4 InvalidOperationException: nobody awaits it\nNoted: here True True", "0 error True True",
            ], _seen);
        TakeLog();
    }

    [Fact]
    public void Listeners_of_the_log_hear_of_each_others_errors_but_do_not_talk_for_ever()
    {
        Log.Written += entry =>
        {
            _seen.Add($"first {entry.Text}");
            throw new InvalidOperationException($"about {entry.Text}");
        };
        Log.Written += entry =>
        {
            _seen.Add($"second {entry.Text}");
            Log.Info($"heard {entry.Text}");
        };
        Log.Info("a");
        Log.Info("b");
        string[] one = ["first a", "second a", "second InvalidOperationException: about a", "first heard a"];
        Assert.Equal([.. one, .. one.Select(line => line.Replace(" a", " b").Replace("bbout", "about"))], _seen);
        TakeLog();
    }

    [Fact]
    public void Steps_and_work_can_be_taken_back()
    {
        IDisposable? once = null;
        once = Engine.Steps.Add(FrameSlot.End, 0, () =>
        {
            _seen.Add("once");
            once!.Dispose();
            Engine.Steps.Add(FrameSlot.End, -1, () => _seen.Add("early"));
        });
        Engine.Steps.Add(FrameSlot.End, 0, () => _seen.Add("always"));
        IDisposable? work = null;
        work = Engine.AddLastWork(() =>
        {
            _seen.Add("work");
            work!.Dispose();
            return Task.CompletedTask;
        });
        Engine.AddLastWork(() => Task.CompletedTask).Dispose();
        Engine.AddStartup(() => Task.FromException(new InvalidOperationException())).Dispose();
        Engine.Run(frames: 2);
        Assert.Equal(["once", "always", "early", "always"], _seen);
        Engine.Quit();
        Engine.Run();
        Assert.Single(_seen, "work");
    }

    [Fact]
    public void An_engine_that_another_thread_made_belongs_to_the_one_that_opened_the_window()
    {
        Engine.Dispose();
        static Engine Make() => new(new EngineSettings { Platform = new NullPlatform() });
        using (Engine made = Engine.Make(Make, () => _seen.Add("opened")))
        {
            Assert.True(MainThread.IsCurrent);
            MainThread.Context.Post(_ => _seen.Add("posted"), null);
            made.Run(frames: 1);
            // The next scene waits for work that is added now.
            made.AddStartup(() =>
            {
                _seen.Add("began");
                return Task.CompletedTask;
            });
            made.Run(frames: 1);
        }

        Assert.Equal(["opened", "posted", "began"], _seen);
        Assert.Throws<PlatformException>(() => Engine.Make(MakeInVain, () => throw new PlatformException("There is no window.")));
        Assert.Null(Engine.Running);
        Assert.Equal("ended True", _seen[^1]);

        Engine MakeInVain()
        {
            Engine made = Make();
            made.Disposing += () => _seen.Add($"ended {MainThread.IsCurrent}");
            return made;
        }
    }

    [Fact]
    public void What_other_threads_send_ends_with_an_error_when_the_engine_does()
    {
        Exception? failure = null;
        Thread failing = Start(() => throw new FormatException());
        while (!failing.Join(1)) Engine.Run(frames: 1);
        Assert.IsType<FormatException>(failure);

        // It waits for a frame that never comes.
        Thread late = Start(() => _seen.Add("sent"));
        while (late.ThreadState is not (ThreadState.WaitSleepJoin or ThreadState.Stopped)) Thread.Sleep(1);
        Engine.Dispose();
        late.Join();
        Assert.IsType<InvalidOperationException>(failure);
        Assert.Empty(_seen);

        Thread Start(Action sent)
        {
            var sender = new Thread(() => failure = Record.Exception(() => MainThread.Context.Send(_ => sent(), null)));
            sender.Start();
            return sender;
        }
    }

    [Fact]
    public void State_of_an_engine_reaches_into_no_other()
    {
        int made = 0;
        var state = new PerEngine<string>(() => $"{++made}");
        Assert.Equal(("1", "1"), (state.Current, state.Current));
        state.Known = null;
        Assert.Equal("2", state.Current);
        Engine.Disposing += () => _seen.Add(state.Current);
        Engine.Dispose();
        // State that is asked for on the way out, or between two engines, is as short-lived.
        Assert.Equal((null, "3", "4"), (state.Known, _seen[^1], state.Current));
        using var next = new Engine(new EngineSettings { Platform = new NullPlatform() });
        Assert.Equal((null, "5"), (state.Known, state.Current));
        state.Known = "set";
        Assert.Equal("set", state.Current);
        Assert.Throws<InvalidOperationException>(() => new PerEngine<string>().Current);
    }

    [Fact]
    public void One_engine_lives_at_a_time_and_leaves_nothing_behind()
    {
        Assert.Throws<InvalidOperationException>(() => new Engine(new EngineSettings { Platform = Platform }));
        SceneObject left = Engine.Scenes.Create("left");
        left.Add<Told>().Note = _seen.Add;
        Layers.SetName(9, "Heroes");
        Engine.Run(frames: 1);
        Engine.Dispose();
        Assert.Equal((false, -1, 0, 0), (left.IsAlive, Layers.Number("Heroes"), Time.Frame, Time.Now));
        Assert.Equal(["frame", "destroyed"], _seen);
        Assert.Equal(TimeProvider.System, Engine.Clock);
    }

    private sealed class Told : ScriptBehaviour
    {
        [Authored(false)]
        public Action<string> Note = _ => { };

        protected override void EachFrame() => Note("frame");

        protected override void WhenPaused(bool paused) => Note($"paused {paused}");

        protected override void WhenFocused(bool focused) => Note($"focused {focused}");

        protected override void WhenQuitting() => Note("quitting");

        protected override void WhenDestroyed() => Note("destroyed");
    }
}
