namespace Stage.Sound;

/// <summary>How a voice is to sound.</summary>
/// <param name="Side">-1 for all to the left, 1 for all to the right.</param>
internal readonly record struct Tuning(float Gain, float Speed = 1, float Side = 0);
