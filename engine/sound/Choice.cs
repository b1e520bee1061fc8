namespace Stage.Sound;

/// <summary>What a switch or state was set to.</summary>
/// <param name="Fade">How long the change is to take, where somebody has said it.</param>
/// <param name="Turn">Another one each time somebody sets it.</param>
internal readonly record struct Choice(string Value, float? Fade, long Turn);
