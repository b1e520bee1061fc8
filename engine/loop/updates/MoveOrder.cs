namespace Stage;

/// <summary>Who moves objects after whom: what comes later has the last word, and sees what the others did.</summary>
internal enum MoveOrder
{
    /// <summary>With each fixed step, before everything else of the frame.</summary>
    FixedSteps,
    Timelines,
    Animators,
    Clips,
    Skeletons,
    Constraints,
    Cameras,
}
