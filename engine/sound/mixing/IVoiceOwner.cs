namespace Stage.Sound;

/// <summary>Whoever has started a voice.</summary>
internal interface IVoiceOwner
{
    /// <summary>Asked in every frame.</summary>
    Tuning Tune(Voice voice);

    /// <summary>The voice has played to its end, and is used for something else from now on.</summary>
    void WhenOver(Voice voice);
}
