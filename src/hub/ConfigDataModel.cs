namespace CV.Hub.Core.DataProviders.Config.Models;

/// <summary>What the server tells this program to use. What it leaves out is null.</summary>
public class ConfigDataModel
{
    /// <summary>The stream that takes the studio's telemetry.</summary>
    public string? TelemetryFirehoseName { get; set; }

    public string? TelemetryRegionEndpoint { get; set; }

    public string? TelemetryCognitoIdentityKey { get; set; }
}
