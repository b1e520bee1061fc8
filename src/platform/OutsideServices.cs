namespace CV.Praxel;

/// <summary>What other companies do for the program. Without such a company its part is null, and what it would be told is dropped.</summary>
public static class OutsideServices
{
    public static IAttributionService? Attribution { get; private set; }

    public static ISupportService? Support { get; private set; }

    /// <summary>Uses them for as long as the engine lives.</summary>
    public static void Start(Stage.Engine engine, IAttributionService attribution, ISupportService support)
    {
        (Attribution, Support) = (attribution, support);
        engine.Disposing += static () => (Attribution, Support) = (null, null);
    }
}
