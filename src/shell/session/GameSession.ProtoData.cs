using System;
using System.IO;
using CV.Core;
using CV.Engine;
using CV.Ivra;
using Stage;
using Stage.Assets;

namespace CV.Praxel;

/// <remarks>The content that the session plays: it came with the program, or an earlier download has left it.</remarks>
public partial class GameSession
{
    /// <summary>Loads the content that the server has named.</summary>
    public void LoadProtoData(Action<Error?> callback_)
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
        CVEngineUtils.CallOnEngineThread(() => callback_(error));
    }

    /// <summary>The program's own content where it has the version, or else the file that a download has left.</summary>
    protected Stream GetProtoDataStream(string? version_, string resource_)
    {
        AssetLibrary assets = Stage.Engine.Current.Assets;
        string? builtInVersion = assets.ReadBuiltInText($"{resource_}.version");
        bool isBuiltIn = !string.IsNullOrEmpty(version_) && !string.IsNullOrEmpty(builtInVersion)
            && version_.AsSpan().Trim().Equals(builtInVersion.AsSpan().Trim(), StringComparison.OrdinalIgnoreCase);
        return isBuiltIn && assets.ReadBuiltIn(resource_) is { Length: > 0 } content
            ? new MemoryStream(content, writable: false)
            : File.OpenRead(GetProtoDataCachePath(version_));
    }

    /// <summary>Makes it the current content.</summary>
    protected GameProtoData DeserializeProtoData(Stream stream_)
    {
        GameProtoData data = CVDeserializer.Deserialize<GameProtoData>(stream_, SerializableTypes.Instance)
            ?? throw new InvalidDataException("The content is empty.");
        GameProtoData.LoadData("session", data);
        return data;
    }

    protected void DeleteProtoDataCache(string? version_)
    {
        try
        {
            string path = GetProtoDataCachePath(version_);
            if (File.Exists(path)) File.Delete(path);
        }
        catch (Exception error)
        {
            Log.Error($"Error deleting ProtoData cache: \"{version_}\"\n{error}");
        }
    }

    /// <exception cref="ArgumentException">The server has named a file outside of the program's folder.</exception>
    private string GetProtoDataCachePath(string? version) => AddressablesManager.GetCachePath($"{ProtoDataURLBase}/{version}");
}
