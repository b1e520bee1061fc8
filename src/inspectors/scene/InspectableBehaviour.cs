using CV.Core;
using Stage;

namespace CV.Praxel;

/// <summary>A component with script keys of its own. It answers all others as the inspector does that is registered for its type.</summary>
public abstract class InspectableBehaviour : ScriptBehaviour, IScriptInspectable
{
    private object?[]? _kept;
    private IScriptInspectable? _inspector;

    protected abstract ScriptMembers Members { get; }

    public virtual bool ScriptTryGet(object? key, out object? result)
    {
        if (Members.TryGet(this, ref _kept, key, out result)) return true;
        _inspector ??= ScriptInspectors.Get(this);
        return _inspector is not null && _inspector.ScriptTryGet(key, out result);
    }
}
