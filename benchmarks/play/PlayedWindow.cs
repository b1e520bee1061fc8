using System;
using System.Diagnostics;
using System.IO;
using CV.Hub.App.FlowStates;
using CV.Hub.App.FlowStates.Episode.Common;
using CV.Hub.Core.Flow;
using CV.Hub.UI;
using Stage;
using Stage.Platform;

namespace Lyrra.Benchmarks.Play;

/// <summary>The program with a new player, in a real window or, without a display, in one that exists in memory only. The clock is the caller's.</summary>
internal sealed class PlayedWindow : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("lyrra-").FullName;
    private long _begun = Stopwatch.GetTimestamp();

    /// <param name="step">Seconds that each frame lasts on the program's clock.</param>
    public PlayedWindow(double step = 1 / 60.0)
    {
        Window.VerticalSync = false;
        Program = new ProgramRun(_folder, new NullPlatform(step, Window.Width, Window.Height) { Graphics = Window.Graphics });
        Program.Engine.Steps.Add(FrameSlot.Input, int.MinValue, () =>
        {
            _begun = Stopwatch.GetTimestamp();
            Program.Device.Graphics = Time.Frame % FramesPerPicture == 0 ? Window.Graphics : null;
        });
        Program.Engine.Steps.Add(FrameSlot.End, int.MaxValue, () =>
        {
            if (Program.Device.Graphics is not null) Show(Window);
            FrameEnded?.Invoke();
        });
    }

    /// <summary>Raised when the frame's picture is finished.</summary>
    public event Action? FrameEnded;

    /// <summary>The milliseconds since the frame's beginning.</summary>
    public double Elapsed => Stopwatch.GetElapsedTime(_begun).TotalMilliseconds;

    /// <summary>
    /// Of so many frames, one is drawn: where the processor draws, pictures cost the most time by far. Without them the clock goes so fast that a
    /// frame has to wait for what is being loaded.
    /// </summary>
    public int FramesPerPicture
    {
        get;
        set
        {
            field = value;
            Program.Engine.Assets.WaitsForLoads = value > 1;
        }
    } = 1;

    public SdlPlatform Window { get; } = new(new WindowSettings { Title = "Lyrra" });

    public ProgramRun Program { get; }

    /// <summary>The catalog has ended its loading screen.</summary>
    public static bool IsCatalogReady => HubFlow.Instance.CurrentFlowState is CatalogLandingFlowState && IsUncovered;

    public static bool IsEpisodeLoading => HubFlow.Instance.CurrentFlowState is LoadingEpisodeFlowState;

    /// <summary>The episode has ended its loading screen.</summary>
    public static bool IsEpisodeReady => HubFlow.Instance.CurrentFlowState is PlayingEpisodeFlowState && IsUncovered;

    private static bool IsUncovered => HubLoadingScreenCoordinator.Instance.CurrentLoadingModel is null;

    /// <summary>Waits until the picture is finished, so that no frame pays for the one before.</summary>
    public static void Show(SdlPlatform window)
    {
        window.BeginFrame();
        window.Present();
        window.Graphics!.Finish();
    }

    public void Until(Func<bool> hasHappened)
    {
        for (long start = Environment.TickCount64; !hasHappened(); Program.Engine.Run(frames: 1))
        {
            if (Environment.TickCount64 - start > 60_000) throw new TimeoutException($"The player waits in vain in {HubFlow.Instance.CurrentFlowState}, and sees: {string.Join(", ", StoryReader.Labels)}");
        }
    }

    /// <summary>Presses the first of these buttons that is there.</summary>
    public void Click(params string[] labels)
    {
        var button = new AwaitedButton(labels);
        Until(button.HasCome);
        Program.Device.Click(button.Place);
    }

    public void Dispose()
    {
        Program.Dispose();
        Window.Dispose();
        Directory.Delete(_folder, recursive: true);
    }
}
