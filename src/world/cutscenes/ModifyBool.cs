using Stage;
using Stage.Animation;

namespace CV.Praxel;

/// <summary>
/// Sets a bool of the animator while it is in a state. States that come one after the other can share one: the bool then stays as it is
/// between them. Offered to stories.
/// </summary>
public class ModifyBool : StateBehaviour
{
    public enum OnExit
    {
        Leave = 0,
        /// <summary>The bool is again what it was when the state was entered.</summary>
        Revert = 1,
        Set = 2,
    }

    public string Name = "";
    public bool Value;
    public OnExit onExit;

    /// <summary>For <see cref="OnExit.Set"/>.</summary>
    public bool ExitValue;

    private bool _originalValue;
    private StateInfo? _state;

    /// <summary>A change is told to the object: "EnterState:" or "ExitState:" with the name.</summary>
    public static void SetBool(Animator animator, string name, bool value)
    {
        if (animator.GetBool(name) == value) return;
        animator.SceneObject.GetAbove<OnEngineEventComponent>()?.RaiseEvent($"{(value ? "EnterState:" : "ExitState:")}{name}");
        animator.SetBool(name, value);
    }

    public override void WhenEntered(Animator animator, StateInfo state, int layer)
    {
        (_originalValue, _state) = (animator.GetBool(Name), state);
        SetBool(animator, Name, Value);
    }

    public override void WhenLeft(Animator animator, StateInfo state, int layer)
    {
        int current = animator.Layers[layer].State.PathHash;
        foreach (ModifyBool other in animator.GetBehaviours<ModifyBool>())
        {
            if (other.Name == Name && other._state?.PathHash == current) return;
        }

        if (onExit != OnExit.Leave) SetBool(animator, Name, onExit == OnExit.Set ? ExitValue : _originalValue);
    }
}
