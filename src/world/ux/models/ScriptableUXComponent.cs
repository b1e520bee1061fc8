using CV.Core;
using CV.Ivra;
using Stage;

namespace CV.Praxel;

/// <summary>Gives an object of a scene a shown object, so that its events can run effects of a definition. Offered to stories.</summary>
public class ScriptableUXComponent : ScriptBehaviour, IScriptInspectable
{
    /// <summary>Gives the definition, in the scope of the session.</summary>
    [Authored]
    public EngineSerializedExpression? ProtoUX;

    /// <summary>The name by which the effects know this component; "component" where there is none.</summary>
    [Authored]
    public string? ScriptName;

    private UXObject? _uxObj;
    private BehaviourInspector? _cachedInspector;

    /// <summary>Events of the scene call it.</summary>
    public void ExecuteNamedEffect(string name) => _uxObj?.Execute(name);

    public bool ScriptTryGet(object? key, out object? result) =>
        (_cachedInspector ??= new BehaviourInspector(this)).ScriptTryGet(key, out result);

    protected override void WhenWoken()
    {
        if (GameManager.UX is not { } session || !ProtoUX.TryEvaluateAs(session.Context, out ProtoUX? proto)) return;
        _uxObj = UXObject.Create(session.Manager, null, proto, null, null);
        _uxObj.Context.Set(string.IsNullOrEmpty(ScriptName) ? "component" : ScriptName, this);
    }

    protected override void WhenDestroyed() => _uxObj?.Destroy();
}
