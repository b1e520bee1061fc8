using System;
using CV.Hub.Core.DataProviders.Config.Models;
using CV.Praxel;

namespace CV.Hub.App;

/// <summary>Knows the hub's servers, and signs what is sent to them. It asks nobody for a session.</summary>
public class HubSession : GameSession
{
    /// <summary>The settings know them by these names.</summary>
    public enum URIType
    {
        none = 0,
        cms = 1,
        assets = 2,
        auth = 3,
        config = 4,
    }

    /// <summary>By the server's settings, or else by the program's own.</summary>
    public static string? GetURI(URIType type) => throw new NotImplementedException("HubSession.GetURI is missing");

    /// <summary>Where a program that runs offline has its content. Null for what it doesn't need.</summary>
    public static string? GetLocalPath(URIType type) => throw new NotImplementedException("HubSession.GetLocalPath is missing");

    /// <summary>They count for the rest of the program's run, or until others come.</summary>
    public static void SaveServerConfig(ConfigDataModel? config) => throw new NotImplementedException("HubSession.SaveServerConfig is missing");

    public static void LoadHubStrings(string? language) => throw new NotImplementedException("HubSession.LoadHubStrings is missing");
}
