namespace Stage;

/// <summary>A point of a curve with the slopes at which the curve arrives and leaves; flat where none are given.</summary>
public record struct CurveKey(float Time, float Value, float InTangent = 0, float OutTangent = 0);
