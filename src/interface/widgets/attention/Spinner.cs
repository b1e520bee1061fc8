using System.Numerics;
using Stage;

namespace CV.Praxel;

/// <summary>Turns its object once a second. All of them stand alike, so that none seems to begin anew where one screen takes the place of another.</summary>
public class Spinner : ScriptBehaviour
{
    protected override void WhenEnabled() => Turn();

    protected override void EachFrame() => Turn();

    private void Turn() => Transform.LocalEulerAngles = new Vector3(0, 0, -360 * (float)(Time.ExactRealNow % 1));
}
