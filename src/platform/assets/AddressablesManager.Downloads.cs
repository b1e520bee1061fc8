using System;
using System.Collections.Generic;
using System.IO;
using CV.Praxel;
using CV.Praxel.Data;
using Stage;
using Stage.Assets;
using Stage.Device;
using Stage.Web;

namespace CV.Engine;

/// <summary>Downloads of assets, and the files in which they are kept.</summary>
public static partial class AddressablesManager
{
    public static event Action<CVBundleDownloadState>? OnAssetBeginDownload;

    public static event Action<CVBundleDownloadState>? OnAssetEndDownload;

    public static event Action<CVBundleDownloadState>? OnAssetDownloadFailed;

    /// <summary>Headers that the content's servers ask for. Only ever replaced as a whole: requests read it in any thread.</summary>
    public static IReadOnlyList<KeyValuePair<string, string>>? AuthHeaders { get; set; }

    /// <summary>Kept, but nothing reads it.</summary>
    public static string? AssetUrlBase
    {
        get;
        set
        {
            Logger.LogWarning("Asset URL base is not currently used.");
            field = value;
        }
    }

    /// <summary>The part of an address or a path that names its file in the cache.</summary>
    public static string GetCacheKey(string text)
    {
        int scheme = text.IndexOf("://", StringComparison.Ordinal);
        if (scheme >= 0) return text[(scheme + 3)..];
        string data = Application.DataFolder;
        return text.StartsWith(data, StringComparison.Ordinal) ? $"app_data/{text[Math.Min(text.Length, data.Length + 1)..]}" : text;
    }

    /// <summary>The file for an address or a path in the program's own folder, with "/" between its parts.</summary>
    /// <exception cref="ArgumentException">It would lie outside of that folder.</exception>
    public static string GetCachePath(string text)
    {
        string folder = Path.GetFullPath(Application.PersistentFolder) + Path.DirectorySeparatorChar;
        string path = Path.GetFullPath(folder + GetCacheKey(text));
        if (!path.StartsWith(folder, StringComparison.Ordinal))
            throw new ArgumentException($"'{text}' leads out of the program's folder.", nameof(text));
        return path.Replace('\\', '/');
    }

    /// <summary>Adds the headers to a request. Values of one name are joined, after what it carries already.</summary>
    internal static void WebRequestOverride(WebRequest request)
    {
        foreach ((string name, string value) in AuthHeaders ?? [])
            request.SetHeader(name, request.GetHeader(name) is { Length: > 0 } present ? $"{present}; {value}" : value);
    }

    private static void TellDownload(AssetDownload news)
    {
        var state = new CVBundleDownloadState(
            news.Key, news.ShortKey, news.IsRemote ? CVBundleDownloadState.LoadType.Remote : CVBundleDownloadState.LoadType.Local,
            (CVBundleDownloadState.Status)news.State, news.Error);
        (Action<CVBundleDownloadState>? listeners, string name) = state.State switch
        {
            CVBundleDownloadState.Status.Begin => (OnAssetBeginDownload, TelemetryConstants.Event_Addressable_Bundle_Download_Begin),
            CVBundleDownloadState.Status.End => (OnAssetEndDownload, TelemetryConstants.Event_Addressable_Bundle_Download_End),
            _ => (OnAssetDownloadFailed, TelemetryConstants.Event_Addressable_Bundle_Download_Failed),
        };
        Guarded.Raise(listeners, state);
        object?[] pairs =
        [
            TelemetryConstants.Param_Addressable_Bundle_Download_Key, state.Key,
            TelemetryConstants.Param_Addressable_Bundle_Download_Short_Key, state.ShortKey,
            TelemetryConstants.Param_Addressable_Bundle_Download_Type, state.Type.ToString(),
            TelemetryConstants.Param_Addressable_Bundle_Download_State, state.State.ToString(),
        ];
        if (name == TelemetryConstants.Event_Addressable_Bundle_Download_Failed)
            pairs = [.. pairs, TelemetryConstants.Param_Addressable_Bundle_Download_Error, state.ErrorMessage];
        Telemetry.Publish(name, TelemetryScope.Corvane, pairs);
    }
}

/// <summary>News of a bundle that is fetched.</summary>
public sealed record CVBundleDownloadState(
    string Key, string ShortKey, CVBundleDownloadState.LoadType Type, CVBundleDownloadState.Status State, string? ErrorMessage)
{
    public enum LoadType
    {
        Local = 0,
        Remote = 1,
        Unknown = 2,
    }

    /// <summary>The engine's states, by their numbers.</summary>
    public enum Status
    {
        Begin = 0,
        End = 1,
        Invalid = 2,
        Failed = 3,
        Timeout = 4,
    }
}
