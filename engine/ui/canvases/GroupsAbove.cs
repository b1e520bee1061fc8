namespace Stage.UI;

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
