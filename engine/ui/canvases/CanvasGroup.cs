namespace Stage.UI;

/// <summary>Fades everything on its object and below, or takes it away from pointers.</summary>
public sealed class CanvasGroup : Behaviour
{
    /// <summary>Multiplied with the alphas of the groups above.</summary>
    [Authored]
    public float Alpha { get => Read(field); set => Announce(Change(ref field, value)); } = 1;

    /// <summary>Whether controls may be used.</summary>
    [Authored]
    public bool Interactable { get => Read(field); set => Announce(Change(ref field, value)); } = true;

    /// <summary>Whether pointers hit the graphics, which then hide what lies behind from them.</summary>
    [Authored]
    public bool BlocksHits { get => Read(field); set => Announce(Change(ref field, value)); } = true;

    /// <summary>Whether the settings of groups above don't count here.</summary>
    [Authored]
    public bool IgnoresParents { get => Read(field); set => Announce(Change(ref field, value)); }

    /// <summary>The alphas of all groups that count for an object, multiplied.</summary>
    public static float AlphaOf(SceneObject element)
    {
        float alpha = 1;
        foreach (CanvasGroup group in new GroupsAbove(element)) alpha *= group.Alpha;
        return alpha;
    }

    /// <summary>Whether no group keeps an object from being used.</summary>
    public static bool AllowsInteraction(SceneObject element)
    {
        foreach (CanvasGroup group in new GroupsAbove(element))
        {
            if (!group.Interactable) return false;
        }

        return true;
    }

    /// <summary>Whether no group keeps an object from being hit.</summary>
    public static bool AllowsHits(SceneObject element)
    {
        foreach (CanvasGroup group in new GroupsAbove(element))
        {
            if (!group.BlocksHits) return false;
        }

        return true;
    }

    private protected override void SwitchOn()
    {
        base.SwitchOn();
        Announce(true);
    }

    private protected override void SwitchOff()
    {
        base.SwitchOff();
        Announce(true);
    }

    private void Announce(bool hasChanged)
    {
        if (hasChanged) SceneObject.Tell(Hooks.WhenGroupChanged);
    }
}

/// <summary>The groups that count for an object, nearest first: up to the one that ignores its parents.</summary>
internal struct GroupsAbove(SceneObject element)
{
    private Transform? _next = element.Transform;

    public CanvasGroup Current { get; private set; } = null!;

    public readonly GroupsAbove GetEnumerator() => this;

    public bool MoveNext()
    {
        while (_next is not null)
        {
            CanvasGroup? found = _next.SceneObject.Get<CanvasGroup>();
            _next = _next.Parent;
            if (found is not { Enabled: true }) continue;
            Current = found;
            if (found.IgnoresParents) _next = null;
            return true;
        }

        return false;
    }
}
