using System;
using Stage.Platform;

namespace Stage;

/// <summary>Runs the frames. One engine lives in a process at a time.</summary>
public sealed class Engine(EngineSettings settings) : IDisposable
{
    private bool _quitting;

    public IPlatform Platform { get; } = settings.Platform;

    /// <summary>Where the engine's parts hang in their work.</summary>
    public FrameSteps Steps { get; } = new();

    /// <summary>Ends <see cref="Run"/> after the frame under way.</summary>
    public void Quit() => _quitting = true;

    /// <summary>Runs until somebody quits, or for a number of frames.</summary>
    public void Run(long frames = long.MaxValue)
    {
        for (long frame = 0; frame < frames && !_quitting; frame++) RunFrame();
    }

    private void RunFrame()
    {
        foreach (PlatformEvent happened in Platform.BeginFrame())
        {
            if (happened.Kind == PlatformEventKind.Quit) Quit();
        }

        for (FrameSlot slot = FrameSlot.Input; slot < FrameSlot.Draw; slot++) Steps.Run(slot);
        if (Platform.Graphics is null) return;
        Steps.Run(FrameSlot.Draw);
        Platform.Present();
    }

    public void Dispose() => Platform.Dispose();
}
