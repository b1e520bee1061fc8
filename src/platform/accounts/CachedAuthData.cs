using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Text;
using System.Text.Json;
using CV.Core;
using Stage;
using Stage.Device;

namespace CV.Auth;

/// <summary>
/// The logins that this device has, and the file that keeps them for later. For a guest it is the only way back to the account: a file
/// that can't be read is put aside, not written over.
/// </summary>
internal sealed class CachedAuthData(string path)
{
    /// <summary>The one that was set last comes last.</summary>
    private OrderedDictionary<ProviderKey, CVLocalAuthData> _records = [];

    /// <summary>The logins as the file has them, while the player tries to begin anew.</summary>
    private OrderedDictionary<ProviderKey, CVLocalAuthData>? _former;

    private bool _isFileClosed, _hasLostTokens;

    /// <summary>The last change isn't in the file.</summary>
    private bool _isUnwritten;

    /// <summary>Of guests there is one at most; its id doesn't count.</summary>
    public CVLocalAuthData? Get(ProviderKey? key) => key is null ? null
        : IsGuest(key) ? _records.FirstOrDefault(static entry => IsGuest(entry.Key)).Value
        : _records.GetValueOrDefault(key);

    /// <summary>Keeps a login. One that isn't valid removes the old one instead; for a guest's key it removes all guests.</summary>
    public void Set(ProviderKey key, CVLocalAuthData? record)
    {
        if (record is not { IsValid: true })
        {
            if (Remove(entry => IsGuest(key) ? IsGuest(entry.Key) : entry.Key == key) > 0) Save();
            return;
        }

        Put(key, record);
        Save();
    }

    /// <summary>The account isn't a guest's any more.</summary>
    public void Bind(ProviderKey key, CVLocalAuthData record)
    {
        Remove(entry => IsGuest(entry.Key) && entry.Value.cvid == record.cvid);
        Put(key, record);
        Save();
    }

    public void Clear()
    {
        BeginAnew();
        EndAnew(hasWorked: true);
    }

    /// <summary>Goes on as if there were no logins. The file doesn't change before it is clear how that ends.</summary>
    public void BeginAnew() => (_former, _records) = (_former ?? _records, []);

    /// <param name="hasWorked">Otherwise the former logins are back.</param>
    public void EndAnew(bool hasWorked)
    {
        if (!hasWorked) _records = _former ?? _records;
        _former = null;
        if (hasWorked) Save();
    }

    /// <summary>Tries again to write what couldn't be written, for instance to a full disk.</summary>
    public void CatchUp()
    {
        if (_isUnwritten) Save();
    }

    public void Load()
    {
        _records.Clear();
        (_isFileClosed, _hasLostTokens) = (false, false);
        try
        {
            if (ReadFile() is not Dictionary<string, object?> entries) return;
            foreach ((string provider, object? value) in entries)
            {
                CVLocalAuthData record = CVLocalAuthData.FromData(value as Dictionary<string, object?>);
                if (record.token is { } token && (record.token = Secrets.Reveal(token)) is null) _hasLostTokens = true;
                if (record.IsValid) Put(new ProviderKey(provider, record.providerUUID), record);
            }

            if (_hasLostTokens) Log.Error($"The key to logins in {path} is lost. The file is kept beside the one with new logins.");
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            _isFileClosed = true;
            Log.Error($"The logins in {path} can't be read, and new ones won't be kept: {error.Message}");
        }
    }

    public void Save()
    {
        if (_former is not null || _isFileClosed) return;
        try
        {
            var entries = new Dictionary<string, object?>();
            foreach ((ProviderKey key, CVLocalAuthData record) in _records)
            {
                Dictionary<string, object?> data = record.ToData();
                data["token"] = Secrets.Protect(record.token!);
                entries[key.Provider!] = data;
            }

            if (_hasLostTokens && Files.Read(path) is { } lost) Files.Write(FindNameToKeep(), lost, isPrivate: true);
            _hasLostTokens = false;
            Files.Write(path, Encoding.UTF8.GetBytes(Json.Write(entries, indent: true)), isPrivate: true);
            _isUnwritten = false;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            if (!_isUnwritten) Log.Error($"The logins can't be written to {path}: {error.Message}");
            _isUnwritten = true;
        }
    }

    private object? ReadFile()
    {
        if (Files.Read(path) is not { } content) return null;
        try
        {
            return Json.Read(Encoding.UTF8.GetString(content));
        }
        catch (JsonException error)
        {
            string kept = FindNameToKeep();
            File.Move(path, kept);
            Log.Error($"The logins were damaged and start anew; the old file is kept as {kept}. {error.Message}");
            return null;
        }
    }

    /// <summary>Each file may have the only login to an account.</summary>
    private string FindNameToKeep()
    {
        string name = path + ".damaged";
        for (int i = 2; File.Exists(name); i++) name = $"{path}.damaged{i}";
        return name;
    }

    private static bool IsGuest(ProviderKey key) => key.Provider == CVGuestAuthProvider.ProviderName;

    private void Put(ProviderKey key, CVLocalAuthData record)
    {
        _records.Remove(key);
        _records.Add(key, record);
    }

    private int Remove(Func<KeyValuePair<ProviderKey, CVLocalAuthData>, bool> isUnwanted)
    {
        List<ProviderKey> unwanted = [.. _records.Where(isUnwanted).Select(static entry => entry.Key)];
        unwanted.ForEach(key => _records.Remove(key));
        return unwanted.Count;
    }
}
