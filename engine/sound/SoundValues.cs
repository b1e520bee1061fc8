using System.Collections.Generic;
using System.Runtime.CompilerServices;

namespace Stage.Sound;

/// <summary>Switches, states and parameters of the game, for all sounds that begin while this init bank counts.</summary>
internal sealed class SoundValues(SoundProject project)
{
    private const int DeepestBus = 16;

    private readonly Values _global = new();
    private readonly ConditionalWeakTable<SceneObject, Values> _objects = [];
    private long _turns;

    public SoundProject Project => project;

    public void SetState(string group, string value, float? fade = null) => _global.Choices[group] = new Choice(value, fade, ++_turns);

    public void SetSwitch(string group, string value, SceneObject on, float? fade = null) =>
        _objects.GetOrCreateValue(on).Choices[group] = new Choice(value, fade, ++_turns);

    /// <summary>An object's own value goes before the one for all.</summary>
    public void SetParameter(string name, float value, SceneObject? on, float fade = 0)
    {
        Values values = on is null ? _global : _objects.GetOrCreateValue(on);
        values.Parameters[name] = new Ramp(Parameter(name, on), value, Time.ExactRealNow, fade);
    }

    /// <summary>The switch of the object, or the state of that name.</summary>
    public Choice Choice(string group, SceneObject on)
    {
        bool isState = project.States.TryGetValue(group, out string? first);
        Values? values = _global;
        if (!isState) _objects.TryGetValue(on, out values);
        if (values is not null && values.Choices.TryGetValue(group, out Choice choice)) return choice;
        return new Choice(first ?? project.Switches.GetValueOrDefault(group, ""), null, 0);
    }

    public float Parameter(string name, SceneObject? on)
    {
        Ramp ramp = default;
        bool isOwn = on is not null && _objects.TryGetValue(on, out Values? own) && own.Parameters.TryGetValue(name, out ramp);
        return isOwn || _global.Parameters.TryGetValue(name, out ramp) ? ramp.Value : project.Parameters.GetValueOrDefault(name);
    }

    /// <summary>How a sound of this object is to be heard.</summary>
    public Tuning Tune(BankSound sound, SceneObject on)
    {
        (float gain, float speed) = (sound.Gain, sound.Speed);
        Drive(sound.Drives);
        string name = sound.Bus;
        for (int depth = 0; depth < DeepestBus && project.Buses.TryGetValue(name, out SoundBus? bus); depth++)
        {
            gain *= bus.Gain;
            Drive(bus.Drives);
            name = bus.Into;
        }

        (float nearness, float side) = sound.Reach > 0 ? SoundListener.Hear(on, sound.Reach) : (1, 0);
        return new Tuning(gain * nearness, speed, side);

        void Drive(SoundDrive[] drives)
        {
            foreach (SoundDrive drive in drives)
            {
                float value = Parameter(drive.Parameter, on), factor = drive.Curve?.Evaluate(value) ?? value;
                if (drive.Drives == SoundDriveKind.Gain) gain *= factor;
                else speed *= factor;
            }
        }
    }

    private sealed class Values
    {
        public Dictionary<string, Choice> Choices { get; } = [];

        public Dictionary<string, Ramp> Parameters { get; } = [];
    }
}

/// <summary>The value that a switch or state was set to.</summary>
/// <param name="Fade">How long the change is to take; null for the usual time.</param>
/// <param name="Turn">Another one each time that it is set.</param>
internal readonly record struct Choice(string Value, float? Fade, long Turn);

/// <summary>A value on its way to another.</summary>
internal readonly record struct Ramp(float From, float To, double Start, float Seconds)
{
    public float Value => Seconds > 0 && Time.ExactRealNow < Start + Seconds
        ? From + (To - From) * (float)((Time.ExactRealNow - Start) / Seconds)
        : To;
}
