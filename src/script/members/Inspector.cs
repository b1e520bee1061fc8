namespace CV.Core;

/// <summary>
/// Shows scripts a value that shows them nothing itself: the members in the table of the inspector's class, and the keys that the class
/// answers itself.
/// </summary>
public abstract class Inspector<T>(T value) : IScriptInspectable
{
    private object?[]? _kept;

    protected T Value => value;

    protected abstract ScriptMembers Members { get; }

    public bool ScriptTryGet(object? key, out object? result) =>
        Members.TryGet(this, ref _kept, key, out result) || TryGet(key, out result);

    /// <summary>Answers keys that name no member.</summary>
    protected virtual bool TryGet(object? key, out object? result)
    {
        result = null;
        return false;
    }
}
