namespace Stage.Skeletons;

/// <summary>Plays a character, and shows it.</summary>
public interface ISkeletonView
{
    bool IsAlive { get; }

    Skeleton? Skeleton { get; }

    SkeletonState? State { get; }

    /// <summary>Whether there is a skeleton.</summary>
    bool IsValid => Skeleton is not null;

    /// <summary>Makes the skeleton from the data. One that is there already stays, unless it is to be made anew.</summary>
    void Initialize(bool overwrite = false);

    internal void Settle();

    /// <summary>Makes the mesh as the bones are now.</summary>
    internal void Rebuild();
}

/// <summary>The part that all views share: a character that plays by the engine's clock.</summary>
internal sealed class SkeletonPlay
{
    public Skeleton? Skeleton { get; private set; }

    public SkeletonState? State { get; private set; }

    /// <param name="viewer">Named in errors.</param>
    /// <returns>Whether there is a skeleton.</returns>
    public bool Begin(SkeletonData? data, string? skin, string? animation, string viewer)
    {
        (Skeleton, State) = (null, null);
        if (data is not { IsAlive: true }) return false;
        Skeleton = new Skeleton(data) { Skin = data.FindSkin(skin) };
        State = new SkeletonState(Skeleton);
        if (skin is not null && Skeleton.Skin is null) Log.Error($"'{viewer}' wears the skin '{skin}', which the skeleton '{data.Name}' doesn't have.");
        if (data.FindAnimation(animation) is not null) State.SetAnimation(0, animation!, loop: true);
        else if (animation is not null) Log.Error($"'{viewer}' plays '{animation}', which the skeleton '{data.Name}' doesn't have.");

        Skeleton.UpdateMatrices();
        return true;
    }

    /// <param name="listener">Hears the events of animations.</param>
    public void Advance(SceneObject listener)
    {
        if (State is not { } state) return;
        state.Advance(Time.Delta);
        state.Apply();
        state.SendEvents(listener);
    }

    /// <summary>Late updates may have turned the character, or started something: that belongs into this frame's picture.</summary>
    public void Settle()
    {
        if (State is { HasNews: true } state)
        {
            state.Advance(0);
            state.Apply();
        }

        Skeleton?.UpdateMatrices();
    }

    public void End()
    {
        if (Skeleton is { } skeleton) skeleton.IsAlive = false;
        (Skeleton, State) = (null, null);
    }
}
