using Stage;
using Stage.Animation;

namespace CV.Praxel;

/// <summary>Sets a number of the animator when it enters a state. Offered to stories.</summary>
public class ModifyFloat : StateBehaviour
{
    public string Name = "";
    public float Value;

    public override void WhenEntered(Animator animator, StateInfo state, int layer) => animator.SetFloat(Name, Value);
}

/// <inheritdoc cref="ModifyFloat"/>
public class ModifyInt : StateBehaviour
{
    public string Name = "";
    public int Value;

    /// <summary>Another parameter, whose number is taken instead.</summary>
    public string? FromOtherInt;

    public override void WhenEntered(Animator animator, StateInfo state, int layer) =>
        animator.SetInt(Name, string.IsNullOrEmpty(FromOtherInt) ? Value : animator.GetInt(FromOtherInt));
}

/// <summary>Fires a trigger of the animator when it enters a state. Offered to stories.</summary>
public class ModifyTrigger : StateBehaviour
{
    public string Name = "";

    /// <summary>Whether a trigger that no way has used is gone with the state.</summary>
    public bool ResetOnExit;

    public override void WhenEntered(Animator animator, StateInfo state, int layer) => animator.SetTrigger(Name);

    public override void WhenLeft(Animator animator, StateInfo state, int layer)
    {
        if (ResetOnExit) animator.ResetTrigger(Name);
    }
}

/// <summary>Draws a number of the animator anew each time that it enters a state. Offered to stories.</summary>
public class RandomizeFloat : StateBehaviour
{
    public string Name = "";
    public float Low;
    public float High;

    public override void WhenEntered(Animator animator, StateInfo state, int layer) => animator.SetFloat(Name, SharedRandom.NextFloat(Low, High));
}

/// <inheritdoc cref="RandomizeFloat"/>
public class RandomizeInt : StateBehaviour
{
    public string Name = "";
    public int Low;
    public int High;

    public override void WhenEntered(Animator animator, StateInfo state, int layer) => animator.SetInt(Name, SharedRandom.NextIncluding(Low, High));
}

/// <summary>Tells the shown object of the animator when a state begins and ends. Offered to stories.</summary>
public class RaiseEventInState : StateBehaviour
{
    public string? OnEnterEvent;
    public string? OnExitEvent;

    public override void WhenEntered(Animator animator, StateInfo state, int layer) => Raise(animator, OnEnterEvent);

    public override void WhenLeft(Animator animator, StateInfo state, int layer) => Raise(animator, OnExitEvent);

    private static void Raise(Animator animator, string? name)
    {
        if (!string.IsNullOrEmpty(name)) animator.SceneObject.Get<OnEngineEventComponent>()?.RaiseEvent(name);
    }
}
