using System.Collections.Generic;

namespace Stage.Animation;

/// <summary>
/// The parameters that steer an animator. One that its controller doesn't have is reported once: it reads as 0, and writing to it changes
/// nothing.
/// </summary>
public sealed partial class Animator
{
    private readonly HashSet<int> _missing = [];
    private double[] _values = [];

    /// <summary>In the order of the controller.</summary>
    public IReadOnlyList<AnimatorParameter> Parameters => Controller?.Parameters ?? [];

    /// <summary>Stands for the name of a parameter or state; it never changes.</summary>
    public static int Hash(string name) => (int)NameHash.Of(name);

    public float GetFloat(ParameterKey parameter) => (float)Read(parameter);

    public int GetInt(ParameterKey parameter) => (int)Read(parameter);

    public bool GetBool(ParameterKey parameter) => Read(parameter) != 0;

    public void SetFloat(ParameterKey parameter, float value) => Write(parameter, value);

    public void SetInt(ParameterKey parameter, int value) => Write(parameter, value);

    /// <summary>Fires a trigger, or resets it.</summary>
    public void SetBool(ParameterKey parameter, bool value) => Write(parameter, value ? 1 : 0);

    public void SetTrigger(ParameterKey parameter) => SetBool(parameter, true);

    public void ResetTrigger(ParameterKey parameter) => SetBool(parameter, false);

    internal double ValueAt(int index) => _values[index];

    internal bool HasTrigger(TransitionPlan way) => way.Conditions.Exists(condition => IsTrigger(condition.Parameter));

    internal void UseTriggers(TransitionPlan way)
    {
        foreach (Condition condition in way.Conditions)
        {
            if (IsTrigger(condition.Parameter)) _values[condition.Parameter] = 0;
        }
    }

    private bool IsTrigger(int index) => Parameters[index].Type == ParameterKind.Trigger;

    private double Read(ParameterKey parameter) => FindIndex(parameter) is var index and >= 0 ? _values[index] : 0;

    private void Write(ParameterKey parameter, double value)
    {
        if (FindIndex(parameter) is var index and >= 0) _values[index] = value;
    }

    private int FindIndex(ParameterKey parameter)
    {
        if (!IsAlive) return -1;
        Prepare();
        if (_prepared is not null && _prepared.ParameterIndices.TryGetValue(parameter.Hash, out int index)) return index;
        if (_missing.Add(parameter.Hash)) Log.Warning($"The animator of '{Name}' has no parameter '{parameter}'.");
        return -1;
    }
}

/// <summary>A parameter by its name or by the hash of that.</summary>
public readonly record struct ParameterKey(int Hash, string? Name)
{
    public static implicit operator ParameterKey(string name) => new(Animator.Hash(name), name);

    public static implicit operator ParameterKey(int hash) => new(hash, null);

    public override string ToString() => Name ?? Hash.ToString();
}
