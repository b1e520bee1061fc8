using CV.Core;
using Stage;

namespace CV.Praxel;

/// <summary>What scripts see of a scene object. All other keys name the nearest object of that name below it.</summary>
public class SceneObjectInspector(SceneObject? object_) : Inspector<SceneObject?>(object_)
{
    protected static readonly ScriptMembers<SceneObjectInspector> CommonMembers = new ScriptMembers<SceneObjectInspector>()
        .Kept("name", it => it.Value.Expose(o => o.Name, (o, name) => o.Name = name))
        .Kept("active", it => it.Value.Expose(o => o.IsActive, (o, active) => o.SetActive(active)))
        .Kept("layer", it => it.Value.Expose(o => o.Layer, (o, layer) => o.Layer = layer))
        .Kept("transform", it => it.Value.Expose(o => o.Transform))
        .Kept("position", it => it.ScriptGet("transform").ScriptGet("position"))
        .Kept("rotation", it => it.ScriptGet("transform").ScriptGet("euler_angles"))
        .Kept("scale", it => it.ScriptGet("transform").ScriptGet("scale"));

    protected override ScriptMembers Members => CommonMembers;

    public static SceneObjectInspector? Create(object? object_) => object_ switch
    {
        SceneObject { IsAlive: true } inspected => new SceneObjectInspector(inspected),
        ScriptBehaviour { SceneObject: { IsAlive: true } inspected } => new SceneObjectInspector(inspected),
        _ => null,
    };
}
