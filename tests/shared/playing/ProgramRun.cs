using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Hub.App.FlowStates;
using CV.Hub.App.FlowStates.Episode.Common;
using CV.Hub.Core.Flow;
using CV.Ivra;
using Lyrra.Desktop;
using Lyrra.Desktop.Publisher;
using Lyrra.Source.Hub.Behaviours;
using Stage;
using Stage.Device;
using Stage.Drawing;
using Stage.Platform;

namespace Lyrra;

/// <summary>
/// The program as it ships, from its start to its end, on a clock that moves by exact steps. It draws where the device can. The next run
/// finds what this one has kept in the folder, and nothing else.
/// </summary>
internal sealed class ProgramRun : IDisposable
{
    private readonly ContentServer? _server;

    /// <param name="player">Signed in from the start; null for whoever played last, or a program that asks.</param>
    public ProgramRun(string folder, NullPlatform device, string? player = "Ann")
    {
        Device = device;
        Log.Output = null;
        Engine = new Engine(new EngineSettings
        {
            Platform = device,
            Components = [typeof(StringTableManager).Assembly, typeof(Options).Assembly],
            // A busy machine takes its time, while saves wait for the run's own clock.
            LongestLastWork = TimeSpan.FromMinutes(5),
            Application = new ApplicationSettings { PlatformName = "Android", PersistentFolder = folder },
        });
        Log.Written += Note;
        _server = Host.StartServices(Engine, player);
        if (device.Graphics is not null) Display = new Display(Engine);
        Engine.Scenes.Load(HubBoot.BootSceneName);
    }

    /// <summary>
    /// Whether something beside the frames may be at work: a server, or the player's slots. Where a player reads or chooses, and nothing is loaded
    /// or saved, the program waits for its own clock alone.
    /// </summary>
    public static bool IsBusy =>
        HubFlow.Instance.CurrentFlowState is not (CatalogLandingFlowState or CatalogDetailsFlowState or PlayingEpisodeFlowState or CompletedEpisodeFlowState)
        || !PublisherPlatform.Current.Worker.Finish().IsCompleted || LoadManager.Instance.Unfinished.Any();

    public NullPlatform Device { get; }

    public Engine Engine { get; }

    public Display? Display { get; }

    /// <summary>All errors and warnings of the log: ordinary play causes neither.</summary>
    public List<string> Errors { get; } = [];

    /// <summary>As when the window is closed: what is under way is finished.</summary>
    public void Close()
    {
        Device.Send(new PlatformEvent(PlatformEventKind.Quit));
        Engine.Run();
        Dispose();
    }

    /// <summary>Without a word, as when the power fails.</summary>
    public void Dispose()
    {
        if (Engine.Running != Engine) return;
        Log.Written -= Note;
        Display?.Dispose();
        Engine.Dispose();
        _server?.Dispose();
    }

    private void Note(LogEntry entry)
    {
        if (entry.Kind != LogKind.Log) Errors.Add($"{entry.Kind}: {entry.Text}");
    }
}
