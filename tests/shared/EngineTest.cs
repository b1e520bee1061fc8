using System;
using System.Collections.Generic;
using System.Linq;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Threading;
using Stage.Device;
using Stage.Platform;
using Stage.Web;
using Xunit;

namespace Stage.Tests;

/// <summary>
/// A test with an engine of its own: no window, and a clock of exactly 60 frames a second. One engine lives at a time, so that all
/// these tests take turns. Errors in the log that a test doesn't ask for make it fail.
/// </summary>
[Collection("Engine")]
public abstract class EngineTest : IDisposable
{
    /// <summary>Quitting programs wait in real time for their last work, which itself can wait for the clock of the test.</summary>
    public static readonly TimeSpan LongestLastWork = TimeSpan.FromMinutes(5);

    private readonly List<LogEntry> _log = [];

    protected EngineTest(ApplicationSettings? application = null)
    {
        Log.Output = null;
        ResumableDownload.FirstPause = TimeSpan.FromMilliseconds(1);
        Engine = new Engine(new EngineSettings
        {
            Platform = Platform,
            Components = Components,
            LongestLastWork = LongestLastWork,
            Application = application ?? new(),
        });
        Log.Written += entry =>
        {
            if (entry.Kind != LogKind.Log) _log.Add(entry);
        };
    }

    /// <summary>The assemblies whose components the test's files can name, besides the engine's.</summary>
    protected virtual IReadOnlyList<Assembly> Components => [typeof(EngineTest).Assembly];

    protected NullPlatform Platform { get; } = new();

    protected Engine Engine { get; }

    /// <summary>The texts of all warnings and errors since the last call.</summary>
    protected List<string> TakeLog()
    {
        List<string> texts = [.. _log.Select(static entry => entry.Text)];
        _log.Clear();
        return texts;
    }

    /// <summary>Runs frames until something has happened. It may take a minute, in real time and in frames: a busy machine draws few of them.</summary>
    /// <param name="isBusy">
    /// Whether something outside is at work, such as a server: it needs real time, which the frames must not outrun. Without this, it always may be.
    /// </param>
    /// <param name="where">Says where everything stands, when it doesn't happen.</param>
    /// <param name="what">What is waited for.</param>
    protected internal static void RunUntil(
        Func<bool> hasHappened, Func<bool>? isBusy = null, Func<string>? where = null, [CallerArgumentExpression(nameof(hasHappened))] string what = "")
    {
        long start = Environment.TickCount64;
        for (int frames = 0; !hasHappened(); frames++)
        {
            if (frames >= 3600 && Environment.TickCount64 - start >= 60_000) Assert.Fail($"For a minute this doesn't happen: {what}. {where?.Invoke()}");
            Engine.Current.Run(frames: 1);
            if (isBusy?.Invoke() != false) Thread.Sleep(1);
        }
    }

    public virtual void Dispose()
    {
        Engine.Dispose();
        GC.SuppressFinalize(this);
        Assert.Empty(TakeLog());
    }
}

/// <summary>The engine's state is the process's: its log and its main thread would reach into tests that run beside it.</summary>
[CollectionDefinition("Engine", DisableParallelization = true)]
public sealed class EngineCollection;
