namespace Stage;

/// <summary>Places in a frame where the engine's parts hang in their work, in the order in which they run.</summary>
public enum FrameSlot
{
    /// <summary>Input states of the frame.</summary>
    Input,
    /// <summary>After each fixed step.</summary>
    Physics,
    /// <summary>Callbacks of pointer events, before the updates.</summary>
    Pointer,
    Tweens,
    Animation,
    Particles,
    /// <summary>Layout, then texts and meshes that changed; also without a window.</summary>
    Layout,
    Sound,
    /// <summary>Only where there is a picture.</summary>
    Draw,
    /// <summary>Last of all, before the picture is shown: writing what is due, tidying up.</summary>
    End,
}
