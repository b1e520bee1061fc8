using System;
using System.Diagnostics;
using System.IO;
using Stage;
using Stage.Device;
using Stage.Platform;
using Stage.Tests;
using Xunit;

namespace Lyrra.Desktop.Tests;

[Collection("Engine")]
public class QuitTests
{
    /// <summary>SIGTERM and SIGHUP, by their numbers: on a Turkish system, "kill" doesn't know the name HUP. Ctrl+C would end the tests, too.</summary>
    [Theory]
    [InlineData(15)]
    [InlineData(1)]
    public void A_signal_saves_what_waits_to_be_saved(int signal)
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "There are no signals to send.");
        Assert.SkipWhen(IsIgnored(signal), "It is switched off, as nohup does it.");
        string folder = Directory.CreateTempSubdirectory("quit-").FullName;
        try
        {
            using (new QuitSignals())
            {
                using var engine = new Engine(new EngineSettings
                {
                    Platform = new NullPlatform(),
                    Application = new ApplicationSettings { PersistentFolder = folder },
                });
                Preferences.SetText("Name", "Mira");
                bool isDone = false;
                engine.AddLastWork(async () =>
                {
                    await Frame.Next();
                    isDone = true;
                });
                using (Process shell = Process.Start("sh", ["-c", $"kill -{signal} {Environment.ProcessId}"])) shell.WaitForExit();
                EngineTest.RunUntil(() => isDone);
            }

            Assert.Contains("Mira", File.ReadAllText(Path.Combine(folder, "preferences.json")));
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }

    /// <summary>Whoever is started by this process ignores it, too.</summary>
    private static bool IsIgnored(int signal)
    {
        using Process shell = Process.Start("sh", ["-c", $"kill -{signal} $$"]);
        shell.WaitForExit();
        return shell.ExitCode == 0;
    }

    [Fact]
    public void An_address_can_open_the_program()
    {
        Assert.Equal("lyrra://story/12?from=mail", Options.Parse(["--frames", "3", "lyrra://story/12?from=mail"]).Link);
        Assert.Throws<UsageException>(() => Options.Parse(["story"]));
    }
}
