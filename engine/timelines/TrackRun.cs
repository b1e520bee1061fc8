namespace Stage.Animation;

/// <summary>A track at work, for one player.</summary>
internal abstract class TrackRun(TimelinePlayer player, TimelineTrack track)
{
    protected TimelinePlayer Player => player;

    protected EngineObject? Bound => player.GetBinding(track);

    /// <summary>The object that is bound, or to which the bound component belongs.</summary>
    protected SceneObject? BoundObject => Bound switch
    {
        SceneObject { IsAlive: true } found => found,
        Component { IsAlive: true } component => component.SceneObject,
        _ => null,
    };

    /// <summary>
    /// Goes on from one time to another. They are the same where the player begins, or where its time was set.
    /// </summary>
    public abstract void GoTo(double from, double to);

    /// <summary>Time stands: in a pause, or while a root has no speed.</summary>
    public virtual void Stay(double time)
    {
    }

    /// <summary>The player has stopped.</summary>
    public virtual void End()
    {
    }
}
