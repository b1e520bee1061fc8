using System.Collections.Generic;
using System.Linq;

namespace Stage.Animation;

/// <summary>The states of an animated object, and the ways between them.</summary>
public sealed class AnimatorController : DataAsset, IReadFromData
{
    public List<AnimatorParameter> Parameters = [];

    /// <summary>From the bottom up.</summary>
    public List<LayerPlan> Layers = [];

    /// <summary>The index of a parameter by the hash of its name. Of two that have one name the first counts.</summary>
    internal Dictionary<int, int> ParameterIndices
    {
        get
        {
            if (field is not null) return field;
            field = [];
            for (int i = 0; i < Parameters.Count; i++) field.TryAdd(Parameters[i].Hash, i);
            return field;
        }
    }

    /// <summary>Checks the file. Faulty parts are left out, and the rest plays.</summary>
    void IReadFromData.WhenRead()
    {
        foreach (IGrouping<string, AnimatorParameter> same in Parameters.GroupBy(parameter => parameter.Name).Where(same => same.Count() > 1))
            Report("parameters", $"'{same.Key}' is there {same.Count()} times, and the first counts");
        foreach (LayerPlan layer in Layers) layer.Connect(this);
    }

    /// <summary>The parameter's index in the list; -1 with a report if there is none.</summary>
    internal int FindParameter(string name, string where)
    {
        int index = Parameters.FindIndex(parameter => parameter.Name == name);
        if (index < 0) Report(where, $"there is no parameter '{name}'");
        return index;
    }

    internal StatePlan? FindState(string name, LayerPlan layer, string where)
    {
        if (layer.States.TryGetValue(name, out StatePlan? state)) return state;
        Report(where, $"there is no state '{name}'");
        return null;
    }

    internal void Report(string where, string problem) => Log.Error($"Animator controller '{Name}', {where}: {problem}.");
}

/// <summary>The states and transitions that an animator plays on the body or a part of it.</summary>
[Authored]
public sealed class LayerPlan
{
    public string Name = "Base Layer";

    /// <summary>How far it covers the layers below.</summary>
    public float Weight = 1;

    public Dictionary<string, StatePlan> States = [];

    /// <summary>The state in which it begins; else the first.</summary>
    public string? Start;

    /// <summary>Ways that are open in every state, before a state's own.</summary>
    public List<TransitionPlan> FromAny = [];

    internal StatePlan? First { get; private set; }

    internal void Connect(AnimatorController controller)
    {
        foreach ((string name, StatePlan state) in States) state.Connect(name, this, controller);
        foreach (TransitionPlan transition in FromAny) transition.Connect(this, controller, Name);
        First = (Start is null ? null : controller.FindState(Start, this, Name)) ?? States.Values.FirstOrDefault();
    }
}

/// <summary>Something that decides which way an animator goes.</summary>
[Authored]
public sealed class AnimatorParameter
{
    public string Name = "";

    /// <summary>The value that an animator begins with; 1 for true.</summary>
    public float Default;

    [Authored]
    public ParameterKind Type { get; private set; } = ParameterKind.Bool;

    /// <summary>Stands for the name.</summary>
    public int Hash => Animator.Hash(Name);
}

public enum ParameterKind
{
    Float = 1,
    Int = 3,
    Bool = 4,
    /// <summary>Stays set until a transition uses it.</summary>
    Trigger = 9,
}
