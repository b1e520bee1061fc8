namespace Stage.Particles;

/// <summary>Particles that come all at once, at some time of the system.</summary>
[Authored]
public readonly record struct Burst([property: Authored] float Time, [property: Authored] Amount Count);
