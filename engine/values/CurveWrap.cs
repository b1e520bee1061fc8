namespace Stage;

/// <summary>How a curve goes on before its first and after its last key.</summary>
public enum CurveWrap
{
    /// <summary>Holds the value of the nearest key.</summary>
    Clamp,
    Loop,
    PingPong,
}
