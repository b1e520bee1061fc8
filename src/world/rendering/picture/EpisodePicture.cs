using System.Collections.Generic;
using Stage;

namespace CV.Praxel;

/// <summary>A component through which an episode changes what a camera shows. It can be the camera of a scene that stays.</summary>
internal interface IEpisodePicture
{
    /// <summary>Gives the camera back the picture that the scene describes.</summary>
    void Restore();
}

internal static class EpisodePicture
{
    /// <summary>The episode is over: the next pictures are the hub's.</summary>
    public static void Restore()
    {
        if (Stage.Engine.Running is not { } engine) return;
        List<IEpisodePicture> changed = [];
        engine.Scenes.FindAll(changed, includeInactive: true);
        foreach (IEpisodePicture picture in changed) Guarded.Run(static picture => picture.Restore(), picture);
        CVStickyFrameFeature.isRunning = false;
    }
}
