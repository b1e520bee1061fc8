namespace CV.Praxel;

/// <summary>Services of other companies. Without such a company its part is null, and reports to it are dropped.</summary>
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
