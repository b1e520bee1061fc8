using System;
using System.Collections.Concurrent;
using System.Collections.Generic;
using System.Reflection;
using System.Runtime.ExceptionServices;
using System.Threading;
using Stage.Drawing;
using Stage.Platform;
using Xunit;

namespace Stage.Tests;

/// <summary>
/// The window that all tests with pictures share. It is never shown, and lives on a thread of its own from the first such test on.
/// These tests belong to the collection "Engine". Where the machine can't draw, they are skipped.
/// </summary>
public static class WindowHost
{
    private static readonly Lazy<BlockingCollection<Action>> _work = new(Start);
    private static SdlPlatform? _window;

    /// <summary>Runs a test with an engine that draws pictures of a size, 60 in a second of its own clock.</summary>
    /// <param name="checkLog">Looks at the errors in the log. Without it there may be none.</param>
    /// <param name="components">Where scenes find components besides the engine's.</param>
    public static void Draw(
        int width, int height, Action<Engine, Display> test, Action<List<string>>? checkLog = null, Assembly[]? components = null) => Run(window =>
    {
        var errors = new List<string>();
        Log.Output = null;
        var platform = new NullPlatform(width: width, height: height) { Graphics = window.Graphics };
        using (var engine = new Engine(new EngineSettings { Platform = platform, Components = components ?? [] }))
        {
            Log.Written += entry =>
            {
                if (entry.Kind != LogKind.Log) errors.Add(entry.Text);
            };
            using var display = new Display(engine);
            test(engine, display);
        }

        (checkLog ?? Assert.Empty)(errors);
    });

    /// <summary>Runs a test on the window's thread.</summary>
    public static void Run(Action<SdlPlatform> test)
    {
        ExceptionDispatchInfo? failure = null;
        using var done = new ManualResetEventSlim();
        _work.Value.Add(() =>
        {
            try
            {
                test(_window ??= new SdlPlatform(new WindowSettings { Title = "Tests", Hidden = true }));
            }
            catch (Exception error)
            {
                failure = ExceptionDispatchInfo.Capture(error);
            }

            done.Set();
        });
        done.Wait();
        if (failure?.SourceException is PlatformException missing) Assert.Skip(missing.Message);
        failure?.Throw();
    }

    private static BlockingCollection<Action> Start()
    {
        var work = new BlockingCollection<Action>();
        var thread = new Thread(() =>
        {
            foreach (Action action in work.GetConsumingEnumerable()) action();
        });
        thread.IsBackground = true;
        thread.Start();
        return work;
    }
}
