using System;
using Stage.Content;
using Stage.Device;
using Stage.Drawing;
using Stage.Text;

namespace Stage;

/// <summary>
/// The state of static classes. All of it goes with the engine, so that the next one begins anew: a static class keeps everything here that
/// can change.
/// </summary>
internal sealed class EngineState
{
    public event Action<LogEntry>? LogWritten;

    public event Action<string>? ProblemFound;

    public Action<LogEntry>? LogListeners => LogWritten;

    public Action<string>? ProblemListeners => ProblemFound;

    /// <summary>A value that moves on: no property.</summary>
    public RandomSequence Random = new(Environment.TickCount64);

    public string[] LayerNames { get; } = Layers.MakeNames();

    public LayerMask[] LayerCollisions { get; } = Layers.MakeCollisions();

    public ShaderGlobals.State Shaders { get; } = new();

    public RenderSettings Rendering { get; set; } = new();

    public Texture?[] LightMaps { get; set; } = [];

    public Func<string, FontFamily?>? RequestedFont { get; set; }

    public Application.State Application { get; } = new();

    public Preferences.State Preferences { get; } = new();

    public Screen.State Screen { get; } = new();

    public string? MachineId { get; set; }
}
