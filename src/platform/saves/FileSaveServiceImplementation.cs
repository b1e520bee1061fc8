using System;
using System.IO;
using System.Text;
using System.Threading.Tasks;
using Stage.Device;

namespace CV.Core.SaveService;

using Task = System.Threading.Tasks.Task;

/// <summary>
/// One file for each slot. When writing one fails, the old file stays whole. Offered to programs without players: this one saves where the
/// publisher does.
/// </summary>
public class FileSaveServiceImplementation : ISaveServiceImplementation
{
    private const string _saveFolder = "Saves";
    private const string _fileExt = "cvsave";

    public string? GlobalKeyPrefix { get; set; } = "";

    /// <summary>Only a slot that doesn't exist is unknown: callers start afresh then, and would write over one that can't be read.</summary>
    public async Task<SaveServiceReadResult> Read(string key)
    {
        string path = PathOf(key);
        try
        {
            return await Files.ReadAsync(path) is { } content
                ? new SaveServiceReadResult(true, StatusCode.Ok, "Success", content, key)
                : new SaveServiceReadResult(false, StatusCode.ErrorUnknownSlotId, NotFound(key), null, key);
        }
        catch (Exception error)
        {
            return new SaveServiceReadResult(false, StatusCode.ErrorIO, error.Message, null, key);
        }
    }

    /// <summary>Writing nothing deletes the slot.</summary>
    public async Task<SaveServiceWriteResult> Write(string key, byte[]? data)
    {
        string path = PathOf(key);
        if (data is null or [])
        {
            SaveServiceDeleteResult deleted = await Delete(key);
            return new SaveServiceWriteResult(deleted.success, deleted.status, deleted.message, key);
        }

        try
        {
            await Files.WriteAsync(path, data);
            return new SaveServiceWriteResult(true, StatusCode.Ok, "Success", key);
        }
        catch (Exception error)
        {
            return new SaveServiceWriteResult(false, StatusCode.ErrorUnknown, error.Message, key);
        }
    }

    public Task<SaveServiceDeleteResult> Delete(string key)
    {
        string path = PathOf(key);
        if (!File.Exists(path)) return Task.FromResult(new SaveServiceDeleteResult(false, StatusCode.ErrorUnknown, NotFound(key), key));
        File.Delete(path);
        return Task.FromResult(new SaveServiceDeleteResult(true, StatusCode.Ok, "Success", key));
    }

    /// <summary>Files have one copy, so that nothing can stand against it.</summary>
    public void ResolveConflict(string key, bool keepLocal) => throw new NotImplementedException();

    private static string NotFound(string key) => $"No save found at key {key}";

    private string PathOf(string key)
    {
        if (string.IsNullOrEmpty(key)) throw new ArgumentNullException(nameof(key));
        return Path.Combine(Application.PersistentFolder, _saveFolder, $"{ToFileName(GlobalKeyPrefix + key)}.{_fileExt}");
    }

    /// <summary>Player ids come from outside and must not choose a folder: all but plain characters are written as %XX.</summary>
    public static string ToFileName(string name)
    {
        var result = new StringBuilder(name.Length);
        foreach (byte part in Encoding.UTF8.GetBytes(name))
        {
            if (char.IsAsciiLetterOrDigit((char)part) || part is (byte)'-' or (byte)'_' or (byte)'.') result.Append((char)part);
            else result.Append('%').Append(part.ToString("X2"));
        }

        return result.ToString();
    }
}
