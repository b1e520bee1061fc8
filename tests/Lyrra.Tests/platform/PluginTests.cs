/*
 * Checks how the plugin manager and its neighbours in CV.Engine pass the life of the program on to
 * their listeners. Services note what they are told in one shared list, and Heard reads and
 * empties that list, so an assertion sees just what came since the one before. Adding Root to a
 * scene starts the manager with the settings Root returns; calls before that step meet a manager
 * that isn't initialized. Engine time moves through Engine.Run, at 60 frames to the second.
 */
using System;
using System.Collections.Generic;
using System.Threading;
using CV.Config;
using CV.Engine;
using Stage;
using Stage.Platform;
using Stage.Tests;
using Xunit;

namespace Lyrra.Tests.Platform;

public class PluginTests : EngineTest
{
    private static readonly BuildConfig _config = BuildConfig.CreateFromJson("""{"name": "x"}""");
    private readonly List<string> _heard = [];

    [Fact]
    public void Services_hear_of_the_program_in_the_order_of_their_registration()
    {
        // Registered before there is a configuration, so its init waits until Root is added.
        CVPluginManager.Register(new Service("a", _heard));
        SceneObject root = Engine.Scenes.Create("Root");
        root.Add<Root>();
        // The manager has started by now, so this one is initialized inside Register.
        CVPluginManager.Register(new FrameService("b", _heard));
        Assert.Equal("a init x,b init x", Heard());
        // Activation comes with the first frame, not with the start. FrameService has no
        // activation to hear of, so b reports its frame alone.
        Engine.Run(frames: 1);
        Assert.Equal("a activate,b frame", Heard());
        Platform.Send(new PlatformEvent(PlatformEventKind.FocusLost));
        Platform.Send(new PlatformEvent(PlatformEventKind.FocusGained));
        Platform.Send(new PlatformEvent(PlatformEventKind.Paused));
        Platform.Send(new PlatformEvent(PlatformEventKind.Resumed));
        Engine.Run(frames: 1);
        Assert.Equal("a unfocused,a focused,a suspend,a activate,b frame", Heard());
        // The program is already active, so a late service is told init and activate at once,
        // without waiting for a frame.
        CVPluginManager.Register(new Service("late", _heard));
        CVPluginManager.Reset();
        Assert.Equal("late init x,late activate,a reset,late reset", Heard());
        Engine.Quit();
        // Quitting still grants one last frame, and shutdown follows it in the order of
        // registration.
        Engine.Run();
        Assert.Equal("b frame,a shutdown,late shutdown", Heard());
    }

    [Fact]
    public void The_manager_says_what_it_needs_and_can_start_anew()
    {
        Assert.Equal("CVPluginManager must be initialized first",
            Assert.Throws<InvalidOperationException>(CVPluginManager.Suspend).Message);
        CVPluginManager.Register(new FrameService("a", _heard));
        // Update works without a configuration: the frame is heard first, and Initialize makes up
        // for the init afterwards.
        CVPluginManager.Update();
        CVPluginManager.Initialize(_config);
        Assert.Equal("a frame,a init x", Heard());
        Assert.Equal("CVPluginManager already initialized",
            Assert.Throws<InvalidOperationException>(() => CVPluginManager.Initialize(null)).Message);
        Assert.NotNull(CVPluginManager.GetPlugin<FrameService>());
        // Cleanup drops the plugins together with the started state, which is why a second
        // Initialize passes below.
        CVPluginManager.Cleanup();
        Assert.Equal((false, null), (CVPluginManager.HasInitialized, CVPluginManager.GetPlugin<FrameService>()));
        CVPluginManager.Initialize(_config);
        Rows.Fail(("ArgumentNullException plugin", () => CVPluginManager.Register<ICVPlugin>(null!)));
    }

    [Fact]
    public void Other_threads_reach_the_main_thread_in_its_next_frame()
    {
        // No Root exists yet, so both ways onto the engine thread refuse instead of storing the
        // work.
        foreach (Action early in new Action[]
        {
            () => CVEngineUtils.CallOnEngineThread(() => { }), () => CVEngineUtils.StartCoroutine(Array.Empty<int>().GetEnumerator()),
        }) Assert.Equal("Must first call CVEngineUtils.Initialize()", Assert.Throws<InvalidOperationException>(early).Message);

        Engine.Scenes.Create("Root").Add<Root>();
        // On the engine thread itself the action runs inside the call, with no frame needed.
        CVEngineUtils.CallOnEngineThread(() => _heard.Add("now"));
        Assert.Equal("now", Heard());
        var worker = new Thread(() =>
        {
            CVEngineUtils.CallOnEngineThread(() => _heard.Add("1"));
            CVEngineUtils.CallOnEngineThread(() => throw new TimeoutException("lost"));
            CVEngineUtils.CallOnEngineThread(() => _heard.Add("2"));
        });
        worker.Start();
        worker.Join();
        // Join makes sure that the three actions are queued in order before the main thread looks;
        // none of them ran on the worker.
        Assert.Equal("", Heard());
        // The failing action ends this Update after 1 and is itself gone from the queue, so the
        // next Update goes on with 2 rather than failing again.
        Assert.Equal("lost", Assert.Throws<TimeoutException>(CVPluginManager.Update).Message);
        Assert.Equal("1", Heard());
        CVPluginManager.Update();
        Assert.Equal("2", Heard());
    }

    [Fact]
    public void A_wait_in_real_time_ignores_the_scale()
    {
        Time.Scale = 0;
        var wait = new WaitForUnscaledSeconds(0.5f);
        // Half a second is 30 frames: after 29 the wait goes on, and the thirtieth ends it, though
        // a scale of 0 holds scaled time still.
        Engine.Run(frames: 29);
        Assert.False(wait.IsOver);
        Engine.Run(frames: 1);
        Assert.True(wait.IsOver);
    }

    [Fact]
    public void Answers_of_the_device_reach_their_callback()
    {
        Assert.Equal("CVpluginListener is not initialized",
            Assert.Throws<InvalidOperationException>(() => CVPluginListener.Instance).Message);
        CVPluginListener.Initialize();
        CVPluginListener listener = CVPluginListener.Instance;
        string stays = listener.RegisterCallback(data => _heard.Add($"stays {data}"), isOneShot: false);
        string once = listener.RegisterCallback(data => _heard.Add($"once {data}"), isOneShot: true);
        // Ids count up from 1 as text, and 0 is the answer for a null callback.
        Assert.Equal(("1", "2", "0"), (stays, once, listener.RegisterCallback(null, isOneShot: true)));
        // A message is an id, a colon and data, cut at the first colon: 1:a:b brings a:b, and a
        // bare 1 brings empty text. The one-shot callback is gone after 2:x, so 2:y finds nobody,
        // like the unknown id 9, and neither raises an error.
        foreach (string message in new[] { "1:a:b", "1", "2:x", "2:y", "9:z" })
            Messages.Post("CVPluginListener", "HandleEngineMessage", message);
        Engine.Run(frames: 2);
        Assert.Equal("stays a:b,stays ,once x", Heard());
    }

    [Fact]
    public void The_device_tells_of_itself()
    {
        // 30 frames are half a second, told as 500,000 microseconds: the uptime follows the
        // engine's frames.
        Engine.Run(frames: 30);
        Platform.Battery = new Battery(Stage.Platform.BatteryState.Charging, 0.37f);
        Assert.Equal((500_000L, 0.37f, CV.Engine.BatteryState.Charging),
            (CVNativeAppUtility.GetSystemUptime(), CVNativeAppUtility.GetBatteryLevel(), CVNativeAppUtility.GetBatteryStatus()));
        Assert.True(CVNativeAppUtility.GetUsedOSMemory() > 0 && CVNativeAppUtility.GetFreeOSMemory() > 0);
    }

    [Fact]
    public void Secrets_are_shortened() => Rows.AreEqual(
        ("abc...ghi", Utils.FirstAndLast("abcdefghij", 3)),
        ("abcde", Utils.FirstAndLast("abcde", 3)),
        ("abc...cde", Utils.FirstAndLast("abcdef", 3)));

    /// <summary>
    /// Empties the list after joining it, so no notice is counted twice. Nothing heard gives an
    /// empty text.
    /// </summary>
    private string Heard()
    {
        string heard = string.Join(',', _heard);
        _heard.Clear();
        return heard;
    }

    private sealed class Root : CVEngineInterconnectComponent
    {
        protected override BuildConfig GetConfig() => _config;
    }

    private sealed class FrameService(string name, List<string> heard) : ICVPerFrameUpdatePlugin
    {
        /// <summary>
        /// The name is read from the configuration received, so the notice also shows which one
        /// arrived; a null one would leave the name blank.
        /// </summary>
        public void Initialize(BuildConfig? config) => heard.Add($"{name} init {config?.GetValue("name", "")}");

        public void OnUpdate() => heard.Add($"{name} frame");
    }

    private sealed class Service(string name, List<string> heard) : ICVAppStatePlugin
    {
        public void Initialize(BuildConfig? config) => heard.Add($"{name} init {config?.GetValue("name", "")}");

        public void OnActivate() => heard.Add($"{name} activate");

        public void OnSuspend() => heard.Add($"{name} suspend");

        public void OnFocused() => heard.Add($"{name} focused");

        public void OnUnfocused() => heard.Add($"{name} unfocused");

        public void OnShutdown() => heard.Add($"{name} shutdown");

        public void OnReset() => heard.Add($"{name} reset");
    }
}
