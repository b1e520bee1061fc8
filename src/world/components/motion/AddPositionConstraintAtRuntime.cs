using System;
using Stage;
using Stage.Animation;

namespace CV.Praxel;

/// <summary>Keeps its object at a part of another one that is only there once the scene runs. Offered to stories.</summary>
public class AddPositionConstraintAtRuntime : ScriptBehaviour
{
    public string SourceName = "";
    public Transform? SourceRoot;

    protected override void WhenStarted()
    {
        SceneObject source = Utility.GetNamedChild(SourceRoot?.SceneObject, SourceName)
            ?? throw new InvalidOperationException($"{SceneObject.Name} finds no {SourceName} to stay at.");
        var constraint = SceneObject.Add<PositionConstraint>();
        constraint.Sources.Add(new PositionConstraint.Source { Transform = source.Transform });
        constraint.Active = true;
    }
}
