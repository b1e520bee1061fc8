namespace CV.ICU;

public static class BootstrapICU
{
    /// <summary>Reads the plural rules now, so that the first text doesn't wait for them.</summary>
    public static void Init() => PluralRules.Load();
}
