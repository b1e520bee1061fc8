using Stage;

namespace CV.Engine;

/// <summary>Lets its object make a sound again and again. Offered to stories.</summary>
public class RepeatingSoundEvent : ScriptBehaviour
{
    public string SoundEvent = "";

    /// <summary>In seconds.</summary>
    public float InitialDelay;

    /// <inheritdoc cref="InitialDelay"/>
    public float Period;

    /// <summary>Each time that it is enabled; 0 for no end.</summary>
    public int Times;

    private float _timeLeft;
    private int _timesLeft;

    protected override void WhenStarted() => _timeLeft = InitialDelay;

    protected override void WhenEnabled() => _timesLeft = Times;

    protected override void EachFrame()
    {
        if (_timeLeft <= 0 && (Times == 0 || _timesLeft > 0))
        {
            CVAudioManager.PostEvent(SoundEvent, SceneObject);
            _timeLeft = Period;
            if (_timesLeft > 0) _timesLeft--;
        }
        _timeLeft -= Time.Delta;
    }
}
