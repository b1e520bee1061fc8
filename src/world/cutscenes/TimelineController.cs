using System.Collections.Generic;
using Stage;
using Stage.Animation;
using Stage.Drawing;

namespace CV.Praxel;

/// <summary>
/// Plays a cutscene with the characters that have taken its slots: each moves as the track of its slot says. Meanwhile the camera can be
/// left to a virtual one.
/// </summary>
public class TimelineController : ScriptBehaviour
{
    private readonly List<TimelineSlot> _slots = [];
    private TimelinePlayer? _player;
    private ScriptableUXCamera? _filming;
    private bool _isRequested;

    public Timeline? Timeline;

    /// <summary>Switched on while the timeline plays.</summary>
    public VirtualCamera? VirtualCamera;

    public bool DestroyOnCompletion;

    /// <summary>Starts the cutscene with the next frame.</summary>
    public void RequestTimelineStart() => _isRequested = true;

    public void StartTimeline()
    {
        foreach (TimelineSlot slot in _slots) slot.OnTimelineStarted();
        if (VirtualCamera is { IsAlive: true } && Camera.Main?.SceneObject.Get<ScriptableUXCamera>() is { } filming)
        {
            _filming = filming;
            filming.EnterCinematicMode();
            VirtualCamera.Enabled = true;
        }

        _player?.Play();
        if (_player is { State: PlayState.Playing }) return;
        Log.Error($"The timeline of '{Name}' can't be played.");
        LetGo();
    }

    public void SetBinding(TimelineTrack? track, EngineObject? value) => _player?.SetBinding(track, value);

    public void ClearBinding(TimelineTrack? track) => _player?.ClearBinding(track);

    protected override void WhenStarted()
    {
        _player = SceneObject.Get<TimelinePlayer>();
        if (_player is not null) _player.Stopped += OnTimelineStopped;
        SceneObject.GetAllBelow(_slots);
        var byTrack = new Dictionary<string, TimelineSlot>();
        foreach (TimelineSlot slot in _slots)
        {
            if (!byTrack.TryAdd(slot.TrackName, slot))
                Log.Error($"The track '{slot.TrackName}' of '{Name}' has two slots: '{byTrack[slot.TrackName].Name}' keeps it, '{slot.Name}' has none.");
        }

        foreach (TimelineTrack track in Timeline?.Tracks ?? [])
        {
            if (byTrack.TryGetValue(track.Name, out TimelineSlot? slot)) slot.TimelineTrack = track;
        }
    }

    protected override void EachFrame()
    {
        if (!_isRequested) return;
        _isRequested = false;
        StartTimeline();
    }

    protected override void WhenDestroyed()
    {
        if (_player is not null) _player.Stopped -= OnTimelineStopped;
        LetGo();
    }

    private void OnTimelineStopped(TimelinePlayer player)
    {
        LetGo();
        if (DestroyOnCompletion) SceneObject.Destroy();
    }

    /// <summary>Characters and camera are free again.</summary>
    private void LetGo()
    {
        foreach (TimelineSlot slot in _slots) slot.OnTimelineEnded();
        if (_filming is null) return;
        // Not the main camera of now: that may be another one since the start.
        if (_filming.IsAlive) _filming.ExitCinematicMode();
        _filming = null;
        if (VirtualCamera is { IsAlive: true }) VirtualCamera.Enabled = false;
    }
}
