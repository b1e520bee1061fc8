using System.Collections.Generic;

namespace Stage.Animation;

/// <summary>A way from one state to another.</summary>
[Authored]
public sealed class TransitionPlan
{
    public string State = "";

    /// <summary>All of them must hold: "speed > 0.5", "talking", "!talking", "wave" for a trigger.</summary>
    public List<string> When = [];

    /// <summary>When it is open, 1 being the end of the state's clip. Without conditions that is the end, else any time.</summary>
    public float? ExitTime;

    /// <summary>In seconds.</summary>
    public float Duration;

    /// <summary>None where the file is wrong: such a way is never open.</summary>
    internal StatePlan? Target { get; private set; }

    internal List<Condition> Conditions { get; } = [];

    internal void Connect(LayerPlan layer, AnimatorController controller, string place)
    {
        Target = controller.FindState(State, layer, place);
        Conditions.Clear();
        foreach (string text in When)
        {
            if (Condition.Read(text, controller, place) is { } condition) Conditions.Add(condition);
            else Target = null;
        }

        if (When.Count == 0) ExitTime ??= 1;
    }
}
