using CV.Core;
using Stage;

namespace CV.Praxel;

/// <summary>A component that can be switched off, as scripts see it. All other keys are those of its scene object.</summary>
public class BehaviourInspector(Behaviour? behaviour) : Inspector<Behaviour?>(behaviour)
{
    protected static readonly ScriptMembers<BehaviourInspector> CommonMembers = new ScriptMembers<BehaviourInspector>()
        .Kept("enabled", it => it.Value.Expose(behaviour => behaviour.Enabled, (behaviour, on) => behaviour.Enabled = on))
        .Kept("game_object", it => it.Value?.SceneObject.AsScriptInspectable());

    protected override ScriptMembers Members => CommonMembers;

    protected override bool TryGet(object? key, out object? result) => this.ScriptGet("game_object").ScriptTryGet(key, out result);
}
