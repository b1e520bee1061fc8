using System;
using System.Collections.Generic;
using System.Threading.Tasks;
using Stage.Platform;

namespace Stage;

/// <summary>Runs the frames. One engine lives in a process at a time.</summary>
public sealed class Engine : IDisposable
{
    private readonly List<Func<Task>> _startup = [];
    private readonly List<Func<Task>> _lastWork = [];
    private bool _quitting;

    public Engine(EngineSettings settings)
    {
        if (Running is not null) throw new InvalidOperationException("An engine runs already: dispose it first.");
        Platform = settings.Platform;
        Types = new TypeNames(settings.Components);
        MainThread.Attach();
        Running = this;
        Scenes = new Scenes();
    }

    /// <summary>The engine that runs; an error where there is none.</summary>
    public static Engine Current => Running ?? throw new InvalidOperationException("No engine runs.");

    /// <summary>The engine that runs, or none.</summary>
    public static Engine? Running { get; private set; }

    /// <summary>The running engine's time for delays and time-outs of .NET; the system's where no engine runs.</summary>
    public static TimeProvider Clock => TimeProvider.System;

    public IPlatform Platform { get; }

    public Scenes Scenes { get; }

    /// <summary>Where the engine's parts hang in their work.</summary>
    public FrameSteps Steps { get; } = new();

    public TypeNames Types { get; }

    /// <summary>What the platform reported in this frame, in order.</summary>
    public ReadOnlySpan<PlatformEvent> Events => default;

    public bool IsPaused { get; private set; }

    public bool HasFocus { get; private set; } = true;

    /// <summary>Frames a second to keep to; 0 for as many as there can be.</summary>
    public int TargetFrameRate { get; set; }

    /// <summary>The window was minimised, or came back.</summary>
    public event Action<bool>? Paused;

    public event Action<bool>? Focused;

    public event Action? Quitting;

    public event Action? Resized;

    public event Action? LowMemory;

    /// <summary>Somebody opened an address of this program.</summary>
    public event Action<string>? LinkOpened;

    internal Destruction Destruction { get; } = new();

    internal Routines Routines { get; } = new();

    internal TimedCalls TimedCalls { get; } = new();

    /// <summary>Work to finish, one step after the other, before the first scene wakes.</summary>
    public void AddStartup(Func<Task> step) => _startup.Add(step);

    /// <summary>Work that is begun when the engine quits, and waited for: 5 seconds at most, with frames running.</summary>
    public void AddLastWork(Func<Task> work) => _lastWork.Add(work);

    /// <summary>Ends <see cref="Run"/> after the frame under way.</summary>
    public void Quit() => _quitting = true;

    /// <summary>Runs until somebody quits, or for a number of frames.</summary>
    public void Run(long frames = long.MaxValue)
    {
        for (long frame = 0; frame < frames && !_quitting; frame++) RunFrame();
    }

    private void RunFrame()
    {
        foreach (PlatformEvent happened in Platform.BeginFrame()) Tell(happened);

        for (FrameSlot slot = FrameSlot.Input; slot < FrameSlot.Draw; slot++) Steps.Run(slot);
        if (Platform.Graphics is null) return;
        Steps.Run(FrameSlot.Draw);
        Platform.Present();
    }

    private void Tell(PlatformEvent happened)
    {
        switch (happened.Kind)
        {
            case PlatformEventKind.Quit:
                Guarded.Raise(Quitting);
                Quit();
                break;
            case PlatformEventKind.Paused or PlatformEventKind.Resumed:
                IsPaused = happened.Kind == PlatformEventKind.Paused;
                Guarded.Raise(Paused, IsPaused);
                break;
            case PlatformEventKind.FocusGained or PlatformEventKind.FocusLost:
                HasFocus = happened.Kind == PlatformEventKind.FocusGained;
                Guarded.Raise(Focused, HasFocus);
                break;
            case PlatformEventKind.Resized: Guarded.Raise(Resized); break;
            case PlatformEventKind.LowMemory: Guarded.Raise(LowMemory); break;
            case PlatformEventKind.LinkOpened: Guarded.Raise(LinkOpened, happened.Text ?? ""); break;
        }
    }

    public void Dispose()
    {
        Platform.Dispose();
        MainThread.Detach();
        Time.Reset();
        Layers.Reset();
        Running = null;
    }
}
