namespace Stage;

/// <summary>Where a sequence of random numbers stands; whoever puts it back hears the same numbers again.</summary>
public readonly record struct RandomState(ulong A, ulong B);
