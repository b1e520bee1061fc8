namespace CV.Hub.Core.DataProviders.CVOrmelle;

public static class CVOrmelleManager
{
    /// <summary>Null while the program runs without the publisher's platform.</summary>
    public static IOrmelleSDK? SDK { get; set; }
}
