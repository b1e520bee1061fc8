using System.Collections.Generic;
using Stage;
using Stage.Animation;

namespace CV.Praxel;

/// <summary>
/// A part in a cutscene. The first character that fits and comes into its volume takes it, until it leaves or the cutscene is over.
/// </summary>
public class TimelineSlot : ScriptBehaviour
{
    private ITimelineParticipant? _occupant;

    public TimelineController? TimelineController;

    /// <summary>The timeline's track that moves the character.</summary>
    public string TrackName = "";

    /// <summary>A participant has to share one of them.</summary>
    public List<string> SlotTags = [];

    /// <summary>Whether the cutscene begins as soon as its part is taken.</summary>
    public bool StartTimelineOnSlotFilled;

    // Scenes say these for their own use.
    public Transform? SlotTransformRef;
    public float BlendInTime;
    public bool DisableIK;

    /// <summary>Found by its name when the controller starts.</summary>
    public TimelineTrack? TimelineTrack { get; set; }

    /// <summary>A character that was destroyed leaves its part to others.</summary>
    public bool Filled => Occupant is not null;

    private ITimelineParticipant? Occupant => _occupant is EngineObject { IsAlive: false } ? null : _occupant;

    public void FillSlot(ITimelineParticipant participant)
    {
        if (Filled) return;
        _occupant = participant;
        if (StartTimelineOnSlotFilled && TimelineController is { IsAlive: true } controller) controller.RequestTimelineStart();
    }

    public void ReleaseSlot() => _occupant = null;

    public void OnSlotVolumeEntered(ITimelineParticipant entered)
    {
        if (!Filled && entered.MatchesAnySlotTags(SlotTags)) FillSlot(entered);
    }

    public void OnSlotVolumeExited(ITimelineParticipant exited)
    {
        if (_occupant == exited && !exited.IsInTimeline()) ReleaseSlot();
    }

    public void OnTimelineStarted()
    {
        if (Occupant is not { } occupant) return;
        TimelineController?.SetBinding(TimelineTrack, occupant.GetBindableValue());
        occupant.OnTimelineStarted(this);
    }

    public void OnTimelineEnded()
    {
        if (_occupant is null) return;
        TimelineController?.ClearBinding(TimelineTrack);
        Occupant?.OnTimelineEnded(this);
        ReleaseSlot();
    }

    protected override void WhenWoken() => TimelineController ??= SceneObject.GetAbove<TimelineController>();
}
