using System.Collections.Generic;
using System.Linq;
using Stage;
using Stage.Animation;
using Stage.Physics;

namespace CV.Praxel;

/// <summary>A character that can take a part in a cutscene.</summary>
public interface ITimelineParticipant
{
    bool IsInTimeline();

    /// <summary>The object that the track of a slot moves.</summary>
    EngineObject? GetBindableValue();

    void OnTriggerEntered(Collider other);

    void OnTimelineStarted(TimelineSlot slot);

    void OnTimelineEnded(TimelineSlot slot);

    /// <summary>Whether one of them is its own.</summary>
    bool MatchesAnySlotTags(List<string> tags);
}

/// <summary>Lets the character of its object take the slots of cutscenes that it walks into. It stays in them while they play.</summary>
public class TimelineParticipant : ScriptBehaviour, ITimelineParticipant
{
    private bool _isInTimeline;

    public Animator? Animator;
    public List<string> SlotTags = [];

    public bool IsInTimeline() => _isInTimeline;

    public EngineObject? GetBindableValue() => Animator;

    public void OnTriggerEntered(Collider other)
    {
        if (!_isInTimeline) other.SceneObject.Get<TimelineSlot>()?.OnSlotVolumeEntered(this);
    }

    public void OnTriggerLeft(Collider other)
    {
        if (!_isInTimeline) other.SceneObject.Get<TimelineSlot>()?.OnSlotVolumeExited(this);
    }

    public void OnTimelineStarted(TimelineSlot slot) => _isInTimeline = true;

    public void OnTimelineEnded(TimelineSlot slot) => _isInTimeline = false;

    public bool MatchesAnySlotTags(List<string> tags) => tags.Any(SlotTags.Contains);

    protected override void WhenTriggerEntered(Collider other) => OnTriggerEntered(other);

    protected override void WhenTriggerLeft(Collider other) => OnTriggerLeft(other);
}
