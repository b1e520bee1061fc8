using Stage.Platform;

namespace Stage.Sound;

/// <summary>Plays the events of sound banks. Lives on the main thread.</summary>
public sealed partial class SoundEngine
{
    /// <summary>How long sounds take to fade that lose what they belong to, in seconds.</summary>
    internal const float SoftEnd = 0.5f;

    private readonly Engine _engine;
    private readonly Mixer _mixer = new();
    private SoundOutput? _output;

    internal SoundEngine(Engine engine)
    {
        _engine = engine;
        Voices = new Voices(_mixer);
        SoundClip.AddTo(engine.Assets.Loaders);
        engine.Steps.Add(FrameSlot.Sound, 0, EachFrame);
        engine.Paused += paused => _output?.Pause(paused);
        engine.Disposing += () =>
        {
            _output?.Dispose();
            Voices.Leave();
        };
    }

    public bool IsInitialized { get; private set; }

    /// <summary>Which language is spoken, by the name that banks give it.</summary>
    public string Language { get; set; } = new SoundSettings().Language;

    /// <summary>Hears what is posted on objects without listeners of their own.</summary>
    public SoundListener? DefaultListener
    {
        get => field is { IsAlive: true } ? field : null;
        set;
    }

    internal Voices Voices { get; }

    /// <summary>Does nothing where the engine runs already.</summary>
    public void Initialize(SoundSettings settings)
    {
        if (IsInitialized) return;
        Open();
        Language = settings.Language;
        IsInitialized = true;
    }

    /// <summary>Everything stops, and all banks but the init bank are unloaded. Who waits for the end of an event is told.</summary>
    public void Terminate()
    {
        UnloadAll();
        _values = new SoundValues(_values.Project);
        IsInitialized = false;
    }

    /// <summary>
    /// From now on everything that is to be heard is written into a WAV file, in the time of the frames, and nothing is heard. Raises
    /// the error where the file can't be written.
    /// </summary>
    public void RecordTo(string file)
    {
        var recording = new RecordingOutput(_mixer, file);
        _output?.Dispose();
        Use(recording);
    }

    /// <summary>Closes the file, and raises the error where it isn't whole. Nothing is heard from now on.</summary>
    public void EndRecording()
    {
        SoundOutput? recording = _output;
        Use(new FrameOutput(_mixer));
        recording?.Dispose();
    }

    /// <summary>Finds something to play on, when the first sound needs it.</summary>
    internal void Open()
    {
        if (_output is not null) return;
        try
        {
            Use(_engine.Platform is NullPlatform ? new FrameOutput(_mixer) : new DeviceOutput(_mixer));
        }
        catch (PlatformException error)
        {
            Log.Warning(error.Message);
            Use(new FrameOutput(_mixer));
        }
    }

    private void Use(SoundOutput output)
    {
        _output = output;
        Voices.CanWait = output.CanWait;
    }

    /// <summary>Updates all sounds. Those that begin in this frame stand at their beginning now, and go on with the next.</summary>
    private void EachFrame()
    {
        if (_output is null) return;
        _output.EachFrame();
        Voices.CollectEnded();
        UpdatePlayers();
        TellEnded();
        Voices.HandOver();
    }
}
