using Stage;
using Stage.Animation;

namespace CV.Praxel;

/// <summary>
/// Plays a clip of its object a bit faster or slower each time, so that many of a kind don't move in step. Offered to stories.
/// </summary>
public class RandomAnimSpeedOffset : ScriptBehaviour
{
    public float variance = 0.15f;
    public float baseSpeed = 1;

    /// <summary>Whether it also begins anywhere.</summary>
    public bool randomStartTime;

    public string animationName = "";

    protected override void WhenEnabled()
    {
        if (SceneObject.Get<ClipPlayer>() is not { } player)
        {
            Log.Warning($"RandomAnimSpeedOffset on {Name}: No animation component!");
            return;
        }

        if (player[animationName] is not { } state)
        {
            Log.Warning($"RandomAnimSpeedOffset on {Name}: Animation {animationName} not found!");
            return;
        }

        state.Speed = SharedRandom.NextFloat(baseSpeed - variance, baseSpeed + variance);
        if (randomStartTime) state.NormalizedTime = SharedRandom.NextFloat();
        player.Play(animationName);
    }
}
