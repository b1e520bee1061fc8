using System;
using System.Collections.Generic;
using System.Diagnostics;
using System.Linq;
using System.Reflection;
using System.Runtime.InteropServices;
using System.Threading;
using System.Threading.Tasks;
using Stage.Platform;

namespace Stage;

/// <summary>How the engine starts and ends, and what the machine reports meanwhile.</summary>
public sealed partial class Engine
{
    private const double PausedFrame = 0.1;
    private const double LastFrame = 0.01;

    /// <summary>Shorter ones would do nothing but wait for other threads.</summary>
    private const double HurriedFrame = 0.002;

    private const double LongestHurry = 10;

    /// <summary>How much of the time between two pictures loads may fill, so that the next one is still there in time.</summary>
    private const double PictureShare = 0.6;

    private readonly EngineClock _clock, _foregroundClock;
    private readonly IReadOnlyList<Assembly> _components;
    private readonly TimeSpan _longestLastWork;
    private readonly PostedWork _completions = new();
    private readonly List<PlatformEvent> _events = [];
    private readonly List<Work> _startup = [];
    private readonly List<Work> _lastWork = [];
    private bool _isInFrame;
    private double _presented;
    private long? _hurrySince;
    private Task? _started;
    private bool _isQuitAsked;
    private Task? _finishing;
    private long _quitSince;
    private bool _hasToldQuitting;

    /// <summary>The platform's events of this frame, in order.</summary>
    public ReadOnlySpan<PlatformEvent> Events => CollectionsMarshal.AsSpan(_events);

    /// <summary>
    /// While the window is minimised, scaled time stands still and only services run, ten times a second. Once the program is asked to
    /// quit, frames go on all the same: the last work may wait for them.
    /// </summary>
    public bool IsPaused { get; private set; }

    public bool HasFocus { get; private set; } = true;

    public event Action<bool>? Paused;

    public event Action<bool>? Focused;

    /// <summary>The last work is done, and the program ends.</summary>
    public event Action? Quitting;

    public event Action? LowMemory;

    /// <summary>An address of this program was opened, in a browser or another program.</summary>
    public event Action<string>? LinkOpened;

    /// <summary>The engine is disposed and its scenes are gone: for what is held outside of them.</summary>
    public event Action? Disposing;

    /// <summary>Whether scenes may wake.</summary>
    internal bool IsStarted => _started is { IsCompleted: true };

    private bool IsResting => IsPaused && !_isQuitAsked;

    private bool IsOver => _hasToldQuitting && (_finishing is { IsCompleted: true } || HasWaitedEnough);

    private bool HasWaitedEnough => Stopwatch.GetElapsedTime(_quitSince) >= _longestLastWork;

    /// <summary>
    /// Makes an engine in a thread of its own while this one works, too: a system can take long to open a window. Then this is the main
    /// thread. Where both fail, the caller's own error counts.
    /// </summary>
    public static Engine Make(Func<Engine> make, Action meanwhile)
    {
        Task<Engine> making = Task.Factory.StartNew(make, CancellationToken.None, TaskCreationOptions.LongRunning, TaskScheduler.Default);
        try
        {
            meanwhile();
        }
        catch
        {
            Task.WaitAny(making);
            if (making.IsCompletedSuccessfully) Take().Dispose();
            throw;
        }

        return Take();

        Engine Take()
        {
            Engine engine = making.GetAwaiter().GetResult();
            MainThread.Take();
            return engine;
        }
    }

    /// <summary>Does ahead of the first frame what needs no window: begins the startup, and reads what was asked for up to now.</summary>
    public void ReadAhead()
    {
        BeginStartup();
        Assets.Finish();
    }

    /// <summary>
    /// Adds work for the beginning of <see cref="Run"/>: one step after the other, with frames running. No scene wakes until it is finished.
    /// Disposing the result takes it away, unless it has begun.
    /// </summary>
    public IDisposable AddStartup(Func<Task> step) => new Work(_startup, step);

    /// <summary>
    /// Adds work that quitting waits for, with frames running, but not for ever: saves that are under way. Disposing the result takes
    /// it away.
    /// </summary>
    public IDisposable AddLastWork(Func<Task> work) => new Work(_lastWork, work);

    /// <summary>
    /// Does the last work now, for a player who goes while the program stays. What was added last begins: it hands its saves to what was there
    /// before.
    /// </summary>
    public Task FinishLastWork() => Task.WhenAll([.. Enumerable.Reverse(_lastWork).Select(static work => work.Finish())]);

    /// <summary>Ends <see cref="Run"/> once the last work is done.</summary>
    public void Quit() => _isQuitAsked = true;

    /// <summary>From any thread: tells callers that something has ended, in the frame's place for that.</summary>
    public void PostCompletion(Action tell) => _completions.Post(static state => ((Action)state!)(), tell);

    private void BeginStartup()
    {
        // Later runs begin it only for new steps. Unoptimised code would allocate for none, too, which tests of single frames count.
        if (_started is null || _startup.Count > 0 && _started.IsCompleted) _started = RunSteps();

        async Task RunSteps()
        {
            while (_startup.Count > 0)
            {
                Work step = _startup[0];
                step.Dispose();
                await step.Finish();
            }
        }
    }

    private void ReadPlatform()
    {
        _events.Clear();
        _events.AddRange(Platform.BeginFrame());
        Time.Advance(Platform.Now, stands: IsResting);
        for (int i = 0; i < _events.Count && !_hasToldQuitting; i++) Tell(_events[i]);
        _foregroundClock.StandsStill = IsResting;
    }

    private void Tell(PlatformEvent happened)
    {
        switch (happened.Kind)
        {
            case PlatformEventKind.Quit: Quit(); break;
            case PlatformEventKind.Paused: Pause(true); break;
            case PlatformEventKind.Resumed: Pause(false); break;
            case PlatformEventKind.FocusGained: Focus(true); break;
            case PlatformEventKind.FocusLost: Focus(false); break;
            case PlatformEventKind.Uncovered or PlatformEventKind.Resized: Drawn.Display?.Forget(); break;
            case PlatformEventKind.LowMemory: Guarded.Raise(LowMemory); break;
            case PlatformEventKind.LinkOpened: Guarded.Raise(LinkOpened, happened.Text ?? ""); break;
        }
    }

    private void Pause(bool paused)
    {
        if (IsPaused == paused) return;
        IsPaused = paused;
        Guarded.Raise(Paused, paused);
        Scenes.Tell(Hooks.WhenPaused, paused);
    }

    private void Focus(bool focused)
    {
        if (HasFocus == focused) return;
        HasFocus = focused;
        Guarded.Raise(Focused, focused);
        Scenes.Tell(Hooks.WhenFocused, focused);
    }

    /// <summary>First the work that is under way, then all components are told, then the work that came of that.</summary>
    private void GoOnQuitting()
    {
        if (!_isQuitAsked || _hasToldQuitting) return;
        if (_finishing is null)
        {
            _quitSince = Stopwatch.GetTimestamp();
            _finishing = FinishLastWork();
        }

        if (!_finishing.IsCompleted && !HasWaitedEnough) return;
        _hasToldQuitting = true;
        Guarded.Raise(Quitting);
        Scenes.Tell(Hooks.WhenQuitting);
        _finishing = FinishLastWork();
    }

    /// <summary>Work in a list, until it is disposed.</summary>
    private sealed class Work : IDisposable
    {
        private readonly List<Work> _list;
        private readonly Func<Task> _run;

        public Work(List<Work> list, Func<Task> run)
        {
            (_list, _run) = (list, run);
            list.Add(this);
        }

        public async Task Finish()
        {
            try
            {
                await _run();
            }
            catch (Exception error)
            {
                Log.Exception(error);
            }
        }

        public void Dispose() => _list.Remove(this);
    }
}
