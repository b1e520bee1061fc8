using System;
using System.Diagnostics;
using Stage.Assets;
using Stage.Content;
using Stage.Device;
using Stage.Drawing;
using Stage.Input;
using Stage.Localization;
using Stage.Particles;
using Stage.Physics;
using Stage.Platform;
using Stage.Skeletons;
using Stage.Sound;
using Stage.Text;
using Stage.Tweens;
using Stage.UI;

namespace Stage;

/// <summary>Runs the frames. One engine lives in a process at a time.</summary>
public sealed partial class Engine : IDisposable
{
    public Engine(EngineSettings settings)
    {
        if (Running is not null) throw new InvalidOperationException("An engine runs already: dispose it first.");
        Platform = settings.Platform;
        _components = settings.Components;
        (_clock, _foregroundClock) = (new EngineClock(Platform), new EngineClock(Platform));
        _longestLastWork = settings.LongestLastWork;
        Application.Begin(this, settings.Application);
        Time.Start(Platform.Now);
        MainThread.Attach();
        Running = this;
        Assets = new AssetLibrary(this);
        Font.AddTo(Assets.Loaders);
        ModelFile.AddTo(Assets.Loaders);
        Localizer = new Localizer(this);
        Tweens = new TweenPlayer(this);
        Input = new InputState(this);
        UI = new UISystem(this);
        Movers = new Movers(Steps);
        Drawn = new DrawnWorld(this);
        Physics = new PhysicsWorld(this);
        Particles = new ParticleWorld(this);
        Skeletons = new SkeletonWorld(this);
        Sound = new SoundEngine(this);
    }

    /// <summary>The engine that runs; an error where there is none.</summary>
    public static Engine Current => Running ?? throw new InvalidOperationException("No engine runs.");

    /// <summary>The engine that runs, or none.</summary>
    public static Engine? Running { get; private set; }

    /// <summary>The running engine's time for delays and time-outs of .NET; the system's where no engine runs.</summary>
    public static TimeProvider Clock => Running?._clock ?? TimeProvider.System;

    /// <summary>The engine's time for time-outs of work that needs frames: it stands still while the window is minimised.</summary>
    public static TimeProvider ForegroundClock => Running?._foregroundClock ?? TimeProvider.System;

    internal static EngineState State { get; private set; } = new();

    public IPlatform Platform { get; }

    public Scenes Scenes { get; } = new();

    /// <summary>Everything that is loaded by key.</summary>
    public AssetLibrary Assets { get; }

    /// <summary>The player's language, and texts in it.</summary>
    public Localizer Localizer { get; }

    public PhysicsWorld Physics { get; }

    public SoundEngine Sound { get; }

    /// <summary>The steps of a frame, in which the engine's parts do their work.</summary>
    public FrameSteps Steps { get; } = new();

    /// <summary>Components, data assets and records by name.</summary>
    public TypeNames Types => field ??= new TypeNames(_components);

    /// <summary>Frames a second to keep to; 0 for as many as there can be.</summary>
    public int TargetFrameRate { get; set; }

    /// <summary>The smallest value that counts for <see cref="TargetFrameRate"/>.</summary>
    public int LowestFrameRate { get; set; }

    /// <summary>
    /// While a loading screen stands. Loads that need a frame for each of their steps would wait for the display most of the time: so frames follow
    /// each other at once, and only some are drawn. What takes longer than <see cref="LongestHurry"/> waits for something else.
    /// </summary>
    public bool Hurries
    {
        get => _hurrySince is { } since && !Assets.WaitsForLoads && Stopwatch.GetElapsedTime(since).TotalSeconds < LongestHurry;
        set => _hurrySince = value ? Stopwatch.GetTimestamp() : null;
    }

    internal InputState Input { get; }

    internal UISystem UI { get; }

    internal DrawnWorld Drawn { get; }

    internal ParticleWorld Particles { get; }

    internal SkeletonWorld Skeletons { get; }

    internal Updates Updates { get; } = new();

    internal Routines Routines { get; } = new();

    internal TimedCalls TimedCalls { get; } = new();

    internal FrameAwaits Awaits { get; } = new();

    internal Destruction Destruction { get; } = new();

    internal TweenPlayer Tweens { get; }

    internal Movers Movers { get; }

    /// <summary>Runs until the program is asked to quit, or for a number of frames.</summary>
    public void Run(long frames = long.MaxValue)
    {
        if (_isInFrame) throw new InvalidOperationException("A frame can't run inside another.");
        BeginStartup();
        for (long frame = 0; frame < frames && !IsOver; frame++)
        {
            _isInFrame = true;
            RunServices();
            if (_hasToldQuitting) RunLastFrame();
            else if (IsResting) RestUntil(Time.ExactRealNow + PausedFrame, roughly: true);
            else RunFrame();
            _isInFrame = false;
            GoOnQuitting();
        }
    }

    /// <summary>The clock, the machine, and work that waits for something outside: this goes on while the window is minimised.</summary>
    private void RunServices()
    {
        ReadPlatform();
        Steps.Run(FrameSlot.Input);
        MainThread.RunPosted();
        _clock.RunTimers();
        _foregroundClock.RunTimers();
        Assets.Run();
        _completions.Run();
        if (!_hasToldQuitting) Scenes.WakeLoaded();
    }

    private void RunFrame()
    {
        bool hurries = Hurries, isSeen = Platform.Graphics is not null && (!hurries || Platform.Now >= _presented + 1 / Platform.RefreshRate);
        Updates.Start();
        while (Time.TakeFixedStep())
        {
            Updates.FixedSteps.Run();
            Steps.Run(FrameSlot.Physics);
        }

        Steps.Run(FrameSlot.Pointer);
        Updates.Frames.Run();
        Routines.Run(atEndOfFrame: false);
        TimedCalls.Run();
        Awaits.Run();
        Steps.Run(FrameSlot.Tweens);
        Steps.Run(FrameSlot.Animation);
        Steps.Run(FrameSlot.Particles);
        Updates.AfterFrames.Run();
        Destruction.Run();
        Steps.Run(FrameSlot.Layout);
        Steps.Run(FrameSlot.Sound);
        bool isSame = isSeen && Drawn.Display?.Prepare() == false;
        if (isSeen && !isSame) Steps.Run(FrameSlot.Draw);
        Routines.Run(atEndOfFrame: true);
        Awaits.RunAtEnd();
        Steps.Run(FrameSlot.End);
        if (isSeen && !isSame)
        {
            Assets.RunFor(_presented + PictureShare / Platform.RefreshRate - Platform.Now);
            Platform.Present(atOnce: hurries);
        }

        if (isSeen) _presented = Platform.Now;
        if (hurries) RestUntil(Time.ExactRealNow + HurriedFrame);
        else if (TargetFrameRate > 0 || isSame) RestUntil(Time.ExactRealNow + FrameTime(isSame), roughly: isSame);
    }

    /// <summary>Waits until a moment. Only loads go on meanwhile.</summary>
    private void RestUntil(double moment, bool roughly = false)
    {
        Assets.RunFor(moment - Platform.Now);
        Platform.WaitUntil(moment, roughly);
    }

    /// <summary>
    /// In step with the display a frame lasts for whole pictures, no more than the rate allows. The last of them is waited for when the frame is
    /// shown: a wait up to its very end would miss one now and then. Without a picture there is nothing to miss, and no other wait.
    /// </summary>
    private double FrameTime(bool isUnseen)
    {
        double rate = TargetFrameRate > 0 ? Math.Max(TargetFrameRate, LowestFrameRate) : Platform.RefreshRate;
        return Platform.VerticalSync
            ? (Math.Max(1, Math.Floor(Platform.RefreshRate / rate + 0.05)) - (isUnseen ? 0 : 0.1)) / Platform.RefreshRate
            : 1 / rate;
    }

    /// <summary>
    /// The last work may go on with frames, but everything was told that this is the end: what hooks and pictures need may be gone.
    /// </summary>
    private void RunLastFrame()
    {
        Routines.Run(atEndOfFrame: false);
        Awaits.Run();
        Routines.Run(atEndOfFrame: true);
        Awaits.RunAtEnd();
        Platform.WaitUntil(Time.ExactRealNow + LastFrame);
    }

    /// <summary>Everything in the scenes is destroyed, with its hooks, and all that is static starts anew for the next engine.</summary>
    public void Dispose()
    {
        if (Running != this) return;
        Scenes.DestroyAll();
        Guarded.Raise(Disposing);
        Application.End();
        Platform.Dispose();
        MainThread.Detach();
        Running = null;
        Time.Start(0);
        State = new EngineState();
    }
}
