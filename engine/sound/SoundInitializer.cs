namespace Stage.Sound;

/// <summary>Starts the sound engine with its scene.</summary>
public sealed class SoundInitializer : Component
{
    public SoundSettings Settings = new();

    protected override void WhenWoken()
    {
        StartEngine();
        Engine engine = Engine.Current;
        engine.Sound.InitBank ??= engine.Scenes.Find<InitBankHolder>(includeInactive: true)?.Bank;
    }

    /// <summary>Starts the sound engine, also for code that has ended it and needs it again.</summary>
    public void StartEngine() => Engine.Current.Sound.Initialize(Settings);
}

/// <summary>How the sound engine starts.</summary>
[Authored]
public sealed class SoundSettings
{
    /// <summary>Which language is spoken, by the name that banks give it.</summary>
    public string Language = "English";
}
