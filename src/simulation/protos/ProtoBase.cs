using CV.Core;

namespace CV.Ivra;

/// <summary>
/// A definition: what an episode's content says about a thing. It is read once and then never changes. One that scripts may read is also
/// an <see cref="IScriptInspectable"/>, for which everything is here.
/// </summary>
public abstract class ProtoBase : StoredObject
{
    private object?[]? _kept;

    public bool IsBase;

    public static readonly StoredMembers<ProtoBase> Stored = new() { { "IsBase", "is_base", proto => ref proto.IsBase } };

    protected override StoredMembers Members => Stored;

    /// <summary>Answers scripts that ask for none of the members.</summary>
    protected virtual object? ScriptFallback => null;

    public virtual bool ScriptTryGet(object? key, out object? result) =>
        Members.Script.TryGet(this, ref _kept, key, out result) || ScriptFallback.ScriptTryGet(key, out result);
}
