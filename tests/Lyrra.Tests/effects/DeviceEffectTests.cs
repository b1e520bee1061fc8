/*
 * Checks effects that reach for the device, such as notifications, links and haptics, and how task
 * managers treat tweens and work beside the queue. A test executes effects on a bare context or
 * queues them on a UXManager. Engine.Run moves the engine's clock and tweens on, but a manager's
 * queue goes on in manager.Update, so tests that wait call both.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using Corvane.Kelvar;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Stage;
using Stage.Device;
using Stage.Tests;
using Stage.Tweens;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Presentation;

public sealed class DeviceEffectTests : EngineTest
{
    private static DateTime Now => Stage.Engine.Clock.GetUtcNow().UtcDateTime;

    /// <summary>The simulation stands where it was saved, three days ago.</summary>
    private static Context Restored() =>
        Context.Create(ScriptFunctions.Context).Set("sim", new ScriptedSim(new ProtoSimulation { Name = "sim" }, Now.AddDays(-3)));

    private static ScheduleNotificationEffect After(Context scope, TimeSpan time, string key) => new()
    {
        At = Value(((ScriptedSim)scope.ScriptGet("sim")!).Now + time), Key = key, Title = Value("Harbour"), Message = Value(@"Caf\u00E9 \u00z"),
        AndroidChannel = Value("unknown"), StatData = Value("visit"),
    };

    [Fact]
    public void A_notification_is_due_when_the_simulation_would_be_there()
    {
        List<(Notification What, float When)> shown = [];
        Application.Notifications.Received += notification => shown.Add((notification, Time.RealNow));
        Context scope = Restored();
        After(scope, TimeSpan.FromSeconds(9), "replaced").Execute(scope);
        // The same key replaces the notification of nine seconds by one of two.
        After(scope, TimeSpan.FromSeconds(2), "replaced").Execute(scope);
        After(scope, TimeSpan.FromSeconds(1), "cancelled").Execute(scope);
        // One tick before the simulation's present is already too late, and without a simulation
        // in the scope, as in the next line, nothing is shown either.
        After(scope, TimeSpan.FromTicks(-1), "late").Execute(scope);
        After(scope, TimeSpan.Zero, "nowhere").Execute(Context.Create());
        new CancelNotificationEffect { Key = "cancelled" }.Execute(scope);
        // The run has to last beyond nine seconds, or a replaced notification that still came
        // would go unseen.
        Engine.Run(frames: 700);
        (Notification what, float when) = Assert.Single(shown);
        // The unknown channel has become the default one.
        Assert.Equal(("Harbour", "Café \\u00z", "visit", "default_channel"), (what.Title, what.Text, what.Data, what.Channel));
        Assert.InRange(when, 1.9f, 2.1f);
    }

    [Theory]
    [InlineData("https://example.com/a", true), InlineData("mailto:me@example.com", true)]
    [InlineData("file:///usr/bin/env", false), InlineData("/usr/bin/env", false)]
    public void Stories_open_addresses_but_no_files(string url, bool isOpened)
    {
        new OpenUrlEffect { Url = Value(url) }.Execute(Context.Create());
        Assert.Equal(isOpened, Platform.OpenedLinks.Count == 1);
        // A refused address leaves one log entry and throws nothing.
        Assert.Equal(isOpened ? 0 : 1, TakeLog().Count);
    }

    [Fact]
    public void What_a_desktop_lacks_holds_nobody()
    {
        var manager = new UXManager(null);
        new PlayTapticsEffect { HapticType = Name("HeavyImpact") }.Queue(manager.Context);
        new ShowWaitingNotificationPromptEffect { Block = Value(true) }.Queue(manager.Context);
        // This context has no task manager to block, and the effect must bear that too.
        new ShowWaitingNotificationPromptEffect { Block = Value(true) }.Execute(Context.Create());
        new MemoryStatEffect { Name = "here" }.Queue(manager.Context);
        manager.Update();
        Assert.Equal(0, manager.Count);
    }

    /// <summary>A killed tween tells nobody.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void A_queue_waits_until_a_tween_is_over_or_killed(bool isKilled)
    {
        var manager = new UXManager(null);
        var tasks = (ITaskManager)manager.Context.ScriptGet("task_manager")!;
        int completed = 0, went = 0;
        Tween tween = Tween.Call(0.5f, () => completed++);
        tasks.Tween(tween);
        // The sum tells the two endings apart: 2 if the tween's own callback came first, 1 if the
        // tween was killed and the callback never ran.
        tasks.Invoke(() => went += 1 + completed, this);
        // Fifteen frames are less than the half second of the tween, so the queue must still wait;
        // twenty more are enough to end it.
        Engine.Run(frames: 15);
        manager.Update();
        Assert.Equal(0, went);
        if (isKilled) tween.Kill();
        else Engine.Run(frames: 20);
        manager.Update();
        Assert.Equal(isKilled ? 1 : 2, went);
    }

    [Fact]
    public void Work_beside_the_queue_goes_to_the_session()
    {
        var manager = new UXManager(null);
        var other = new SerialTaskScheduler(manager);
        GameManager.UX = new GameUX { Manager = manager };
        try
        {
            other.AsyncSerial(tasks => tasks.Wait(1f, this), this);
            other.Async(tasks => tasks.Wait(1f, this));
            // Neither queue holds the two waits: both went to the asynchronous manager of the
            // session that GameManager.UX names.
            Assert.Equal((0, 0, 2), (other.Count, manager.Count, manager.AsyncTaskManager.Count));
        }
        finally
        {
            // GameManager.UX is static and would reach into other tests. The last assertion needs
            // it empty as well, since without a session such work is refused.
            GameManager.UX = null;
        }
        Assert.Throws<InvalidOperationException>(() => other.Async(_ => { }));
    }
}
