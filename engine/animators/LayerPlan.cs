using System.Collections.Generic;
using System.Linq;

namespace Stage.Animation;

/// <summary>What an animator does with the body or a part of it.</summary>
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
        First = Start is null ? States.Values.FirstOrDefault() : controller.FindState(Start, this, Name);
    }
}
