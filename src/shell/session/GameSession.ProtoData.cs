using System;
using System.Collections.Frozen;
using System.IO;
using System.Linq;
using CV.Core;
using CV.Engine;
using CV.Ivra;
using Stage;
using Stage.Assets;
using Stage.Device;

namespace CV.Praxel;

/// <remarks>The content that the session plays: it came with the program, or an earlier download has left it.</remarks>
public partial class GameSession
{
    /// <summary>Whatever a server calls its content: what lies here has another owner.</summary>
    private static readonly FrozenSet<string> _foldersOfOthers = FrozenSet.Create(
        StringComparer.OrdinalIgnoreCase, "assets", "crashes", "DamagedSaves", "main", "ProtoDataCache", "publisher", "Saves");

    /// <summary>Loads the content that the server has named.</summary>
    public void LoadProtoData(Action<Error?> callback)
    {
        Error? error = null;
        CVTimers.Start("DeserializeProtoData");
        try
        {
            using Stream stream = GetProtoDataStream(ProtoDataVersion, "protoData");
            DeserializeProtoData(stream);
        }
        catch (Exception problem)
        {
            Log.Error($"Error deserializing ProtoData, will attempt to delete ProtoData caches... \n{problem}");
            DeleteProtoDataCache(ProtoDataVersion);
            error = new Error(problem.ToString(), nameof(LoadProtoData));
        }

        CVTimers.Stop("DeserializeProtoData");
        CVEngineUtils.CallOnEngineThread(() => callback(error));
    }

    /// <summary>The program's own content where it has the version, or else the file that a download has left.</summary>
    protected Stream GetProtoDataStream(string? version, string resource)
    {
        AssetLibrary assets = Stage.Engine.Current.Assets;
        string? builtInVersion = assets.ReadBuiltInText($"{resource}.version");
        bool isBuiltIn = !string.IsNullOrEmpty(version) && !string.IsNullOrEmpty(builtInVersion)
            && version.AsSpan().Trim().Equals(builtInVersion.AsSpan().Trim(), StringComparison.OrdinalIgnoreCase);
        return isBuiltIn && assets.ReadBuiltIn(resource) is { Length: > 0 } content
            ? new MemoryStream(content, writable: false)
            : File.OpenRead(GetProtoDataCachePath(version));
    }

    /// <summary>Makes it the current content.</summary>
    protected GameProtoData DeserializeProtoData(Stream stream)
    {
        GameProtoData data = CVDeserializer.Deserialize<GameProtoData>(stream, SerializableTypes.Instance)
            ?? throw new InvalidDataException("The content is empty.");
        GameProtoData.LoadData("session", data);
        return data;
    }

    protected void DeleteProtoDataCache(string? version)
    {
        try
        {
            string path = GetProtoDataCachePath(version);
            if (File.Exists(path) && IsDownload(version, path)) File.Delete(path);
        }
        catch (Exception error)
        {
            Log.Error($"Error deleting ProtoData cache: \"{version}\"\n{error}");
        }
    }

    /// <summary>Downloads lie in folders of their own. The server names them, and could mean a login or a save.</summary>
    private bool IsDownload(string? version, string path)
    {
        string[] parts = Path.GetRelativePath(Application.PersistentFolder, path).Split('/', '\\');
        return parts.Length > 1 && !_foldersOfOthers.Contains(parts[0]) && !$"{ProtoDataURLBase}/{version}".Split('/', '\\').Contains("..");
    }

    /// <exception cref="ArgumentException">The server has named a file outside of the program's folder.</exception>
    private string GetProtoDataCachePath(string? version) => AddressablesManager.GetCachePath($"{ProtoDataURLBase}/{version}");
}
