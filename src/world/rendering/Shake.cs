using System.Numerics;
using Stage;

namespace CV.Praxel;

/// <summary>Jitters its object around the origin of its parent, where it rests.</summary>
public class Shake : ScriptBehaviour
{
    /// <summary>How far a jolt moves at most; at 0 the object rests.</summary>
    public float magnitude = 0.1f;

    /// <summary>The roll in degrees that goes with a magnitude of 2.</summary>
    public float angle = 1;

    /// <summary>Seconds from one jolt to the next.</summary>
    public float frequency = 0.02f;

    private float _freqTimer;

    protected override void AfterFrame()
    {
        if (magnitude <= 0)
        {
            Rest();
            return;
        }

        _freqTimer += Time.Delta;
        if (_freqTimer < frequency) return;
        _freqTimer -= frequency;
        float roll = Draw() * angle * 0.5f;
        // From where it rests: jolts that added up would carry it away.
        Transform.LocalPosition = new Vector3(Draw(), Draw(), Draw());
        Transform.LocalEulerAngles = Transform.LocalEulerAngles with { Z = roll };
    }

    protected override void WhenDisabled() => Rest();

    private float Draw() => SharedRandom.NextFloat(-magnitude, magnitude);

    private void Rest()
    {
        _freqTimer = 0;
        // This runs in each frame, and setting a value counts as a movement even where nothing changes.
        if (Transform.LocalPosition != Vector3.Zero) Transform.LocalPosition = Vector3.Zero;
        if (Transform.LocalRotation != Quaternion.Identity) Transform.LocalRotation = Quaternion.Identity;
    }
}
