namespace Stage.Animation;

/// <summary>
/// Something that happens when an animator enters or leaves a state. Controllers name the class and its fields; each animator has its
/// own copies.
/// </summary>
[Authored]
public abstract class StateBehaviour
{
    /// <summary>A transition to the state begins.</summary>
    public virtual void WhenEntered(Animator animator, StateInfo state, int layer)
    {
    }

    /// <summary>The transition to another state has ended, and that state is the current one now.</summary>
    public virtual void WhenLeft(Animator animator, StateInfo state, int layer)
    {
    }
}
