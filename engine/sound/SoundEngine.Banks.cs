using System.Collections.Generic;

namespace Stage.Sound;

/// <summary>The loaded banks, and the settings that all sounds share.</summary>
public sealed partial class SoundEngine
{
    private readonly List<LoadedBank> _banks = [];
    private SoundValues _values = new(new SoundProject());

    /// <summary>The bank with the buses, parameters, switches and states of all the others. Setting it begins them anew.</summary>
    public SoundBank? InitBank
    {
        get => field is { IsAlive: true } ? field : null;
        set
        {
            field = value;
            var project = value?.For(Language)?.Project ?? new SoundProject();
            if (value is not null) BankCheck.Run(value, project);
            Voices.Limit = System.Math.Clamp(project.Voices, 0, SoundProject.MostVoices);
            _values = new SoundValues(project);
        }
    }

    /// <summary>
    /// Makes the events of a bank known. Everything that it needs came with the asset, so that this takes no time. A bank that is
    /// loaded several times stays until it is unloaded as often. False where it holds nothing for this language.
    /// </summary>
    public bool Load(SoundBank bank)
    {
        if (bank.For(Language) is not { } data) return false;
        if (_banks.Find(loaded => loaded.Bank == bank) is not { } known)
        {
            BankCheck.Run(bank, data, _values.Project);
            _banks.Add(known = new LoadedBank(bank, data));
        }

        known.Claims++;
        return true;
    }

    public void Unload(SoundBank bank)
    {
        if (_banks.Find(loaded => loaded.Bank == bank) is { } known && --known.Claims == 0) Remove(known);
    }

    /// <summary>All but the init bank.</summary>
    public void UnloadAll()
    {
        foreach (LoadedBank bank in _banks.ToArray()) Remove(bank);
    }

    /// <summary>The newest bank goes first.</summary>
    private (BankData Bank, SoundAction[] Actions)? Find(uint eventId)
    {
        for (int i = _banks.Count - 1; i >= 0; i--)
        {
            if (_banks[i].Events.TryGetValue(eventId, out SoundAction[]? actions)) return (_banks[i].Data, actions);
        }

        return null;
    }

    private void Remove(LoadedBank bank)
    {
        _banks.Remove(bank);
        foreach (Player player in _players)
        {
            if (player.Event.Bank == bank.Data) player.Stop(SoftEnd);
        }
    }

    private sealed class LoadedBank
    {
        public LoadedBank(SoundBank bank, BankData data)
        {
            (Bank, Data) = (bank, data);
            foreach ((string name, SoundAction[] actions) in data.Events) Events[EventId(name)] = actions;
        }

        public SoundBank Bank { get; }

        public BankData Data { get; }

        public Dictionary<uint, SoundAction[]> Events { get; } = [];

        public int Claims { get; set; }
    }
}
