using System.Numerics;
using Stage;

namespace CV.Praxel;

/// <summary>Turns its object evenly, about the object's own axes.</summary>
public class Rotate : ScriptBehaviour
{
    /// <summary>In degrees a second.</summary>
    public Vector3 RotationalVelocity;

    protected override void EachFrame()
    {
        if (RotationalVelocity != default) Transform.Turn(RotationalVelocity * Time.Delta);
    }
}
