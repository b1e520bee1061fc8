/*
 * Turns the server's parsed JSON answer into settings for the hub. The constructor reads two
 * branches, min_version and runtime_URIs, and the telemetry properties come from the second one as
 * well. A part that is missing or of the wrong type becomes null or stays unset instead of
 * throwing, so callers must expect gaps.
 */
using System.Collections.Generic;
using System.Linq;
using CV.Hub.App;
using CV.Hub.Core.Util;

namespace CV.Hub.Core.DataProviders.Config.Models;

using Tree = Dictionary<string, object?>;

/// <summary>The server's settings for this program. Settings that it leaves out are null.</summary>
public class ConfigDataModel
{
    /// <summary>
    /// Given when the android entry is missing, empty or not a string: a number 12 there gives
    /// 0.0.0, as does an absent table.
    /// </summary>
    private const string DefaultMinVersion = "0.0.0";

    private readonly Tree? _minVersions;

    /// <summary>
    /// Leaves RuntimeURIs empty and the minimum version at its default, which is what the offline
    /// provider hands out.
    /// </summary>
    public ConfigDataModel()
    {
    }

    /// <param name="value">The server's answer.</param>
    public ConfigDataModel(object? value)
    {
        if (value is not Tree answer)
        {
            HubDebug.LogError(
                $"Unable to parse value {value} to populate ConfigDataModel. Unable to retrieve key endpoints for CMS, Assets and Telemetry.", true);
            return;
        }

        _minVersions = answer.GetValueOrDefault("min_version") as Tree;
        // Reading goes on, because the addresses below don't depend on the versions.
        if (_minVersions is null) HubDebug.LogError("Unable to retrieve min versions for platforms. Unable to check for Force Update.", true);
        ServerConfigValues = answer.GetValueOrDefault("runtime_URIs") as Tree;
        if (ServerConfigValues is not { } values)
        {
            HubDebug.LogError("Unable to retrieve RuntimeURIKey's. Unable to retrieve key endpoints for CMS, Assets and Telemetry.", true);
            return;
        }

        // Takes only keys that the enum names. A value that isn't a string is stored as null, so a
        // key that is present doesn't prove an address.
        foreach (string kind in System.Enum.GetNames<HubSession.URIType>().Where(values.ContainsKey)) RuntimeURIs[kind] = values[kind] as string;
        TelemetryFirehoseName = values.GetValueOrDefault("telemetry_firehose") as string;
        TelemetryRegionEndpoint = values.GetValueOrDefault("telemetry_region") as string;
        TelemetryCognitoIdentityKey = values.GetValueOrDefault("telemetry_identity") as string;
    }

    public Tree? ServerConfigValues { get; }

    /// <summary>Addresses of servers, by the names of <see cref="HubSession.URIType"/>.</summary>
    public Dictionary<string, string?> RuntimeURIs { get; } = [];

    /// <summary>The stream that takes the studio's telemetry.</summary>
    public string? TelemetryFirehoseName { get; set; }

    public string? TelemetryRegionEndpoint { get; set; }

    public string? TelemetryCognitoIdentityKey { get; set; }

    /// <summary>Older versions of the program can't go on.</summary>
    public string GetMinVersionRequired() => _minVersions?.GetValueOrDefault("android") is string { Length: > 0 } version ? version : DefaultMinVersion;
}
