using System;
using System.IO;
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

    protected string KeyFolder => Path.Combine(Folder, "settings");

    protected NullPlatform Platform { get; private set; } = new(step: 0.5);

    protected Engine Begin()
    {
        Engine.Running?.Dispose();
        Platform = new NullPlatform(step: 0.5);
        return new Engine(new EngineSettings
        {
            Platform = Platform, Application = new ApplicationSettings { PersistentFolder = Folder, KeyFolder = KeyFolder },
        });
    }

    /// <inheritdoc cref="EngineTest.RunUntil"/>
    protected static void RunUntil(Func<bool> hasHappened) => EngineTest.RunUntil(hasHappened);

    public void Dispose()
    {
        Engine.Running?.Dispose();
        Directory.Delete(Folder, recursive: true);
        GC.SuppressFinalize(this);
    }
}
