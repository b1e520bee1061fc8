using System;
using System.IO;
using System.Threading;
using Stage.Device;
using Stage.Platform;
using Xunit;

namespace Stage.Tests.Device;

/// <summary>A test whose engines keep their files in one folder, so that it can begin the program anew.</summary>
[Collection("Engine")]
public abstract class DeviceTest : IDisposable
{
    protected DeviceTest() => Log.Output = null;

    protected string Folder { get; } = Directory.CreateTempSubdirectory("stage-tests-").FullName;

    protected NullPlatform Platform { get; private set; } = new(step: 0.5);

    protected Engine Begin()
    {
        Engine.Running?.Dispose();
        Platform = new NullPlatform(step: 0.5);
        return new Engine(new EngineSettings { Platform = Platform, Application = new ApplicationSettings { PersistentFolder = Folder } });
    }

    /// <summary>Runs frames until something outside has happened.</summary>
    protected static void RunUntil(Func<bool> hasHappened)
    {
        for (long start = Environment.TickCount64; !hasHappened(); Thread.Sleep(1))
        {
            Assert.True(Environment.TickCount64 - start < 10_000, "It doesn't happen.");
            Engine.Current.Run(frames: 1);
        }
    }

    public void Dispose()
    {
        Engine.Running?.Dispose();
        Directory.Delete(Folder, recursive: true);
        GC.SuppressFinalize(this);
    }
}
