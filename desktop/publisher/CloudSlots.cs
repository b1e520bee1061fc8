using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Threading;
using CV.Core.SaveService;
using Stage.Device;
using static Ormelle.OrmelleCloudSave;

namespace Lyrra.Desktop.Publisher;

/// <summary>
/// The slots of all players. A slot's file is the cloud's copy and holds nothing but its bytes; its time is when the cloud got it. In a
/// conflict a second file holds the device's copy, until one of both is chosen. For calls from any thread.
/// </summary>
internal sealed class CloudSlots
{
    private const string Cloud = ".slot", Device = ".device";

    private readonly Lock _lock = new();
    private readonly Dictionary<string, byte[]?> _changed = [];
    private readonly Dictionary<string, (int Requests, int Status)> _failures = [];

    /// <summary>The slots whose last save has failed.</summary>
    private readonly Dictionary<(string Folder, string Slot), Loss> _unsaved = [];

    /// <summary>For tests: at its next read or save, the slot turns out to have been changed by another device.</summary>
    /// <param name="content">The other device's save. Null leaves the slot's content.</param>
    public void ChangeElsewhere(string slot, byte[]? content = null)
    {
        lock (_lock) _changed[slot] = content;
    }

    /// <summary>For tests: the next requests for the slot end so, and change nothing.</summary>
    public void Fail(string slot, int requests, int status)
    {
        lock (_lock) _failures[slot] = (requests, status);
    }

    /// <summary>The slots of a player, by the player's folder.</summary>
    public (int Status, List<string> Ids) List(string folder)
    {
        try
        {
            return (0, !Directory.Exists(folder) ? [] :
            [
                .. Directory.EnumerateFiles(folder).Where(static file => Path.GetExtension(file) is Cloud or Device)
                    .Select(static file => Uri.UnescapeDataString(Path.GetFileNameWithoutExtension(file))).Distinct().Order(StringComparer.Ordinal),
            ]);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return ((int)CloudSaveStatus.ErrorIO, []);
        }
    }

    public SlotAnswer Read(string folder, string slot) => Use(folder, slot, path =>
    {
        if (_changed.Remove(slot, out byte[]? other)) Part(path, other, Files.Read(path + Device) ?? Files.Read(path + Cloud));
        return FindConflict(path) ?? (Files.Read(path + Cloud) is { } content ? Ok(SideOf(path + Cloud, content)) : Unknown(slot));
    });

    public SlotAnswer Save(string folder, string slot, byte[] content)
    {
        SlotAnswer answer = Use(folder, slot, path =>
        {
            if (_changed.Remove(slot, out byte[]? other)) Part(path, other, content);
            else Files.Write(path + (File.Exists(path + Device) ? Device : Cloud), content);
            return FindConflict(path) ?? Ok();
        });
        lock (_lock)
        {
            if (answer.status < (int)CloudSaveStatus.ErrorUnknown) _unsaved.Remove((folder, slot));
            // Another try for the same content loses nothing more.
            else if (!_unsaved.TryGetValue((folder, slot), out Loss? former) || !content.AsSpan().SequenceEqual(former.Content))
                _unsaved[(folder, slot)] = new Loss(content);
        }

        return answer;
    }

    /// <summary>Whether anything of a player couldn't be saved that the player hasn't been told of. It counts as told from now on.</summary>
    public bool TellUnsaved(string folder)
    {
        lock (_lock)
        {
            Loss[] news = [.. _unsaved.Where(save => save.Key.Folder == folder && !save.Value.IsTold).Select(static save => save.Value)];
            foreach (Loss loss in news) loss.IsTold = true;
            return news.Length > 0;
        }
    }

    /// <summary>Nothing is deleted while there are two copies.</summary>
    public SlotAnswer Delete(string folder, string slot) => Use(folder, slot, path =>
    {
        if (FindConflict(path) is { } conflict) return conflict;
        if (!File.Exists(path + Cloud)) return Unknown(slot);
        File.Delete(path + Cloud);
        return Ok();
    });

    /// <summary>At each moment one of the copies is whole and in place.</summary>
    public SlotAnswer Resolve(string folder, string slot, CloudSaveResolution resolution) => Use(folder, slot, path =>
    {
        if (!File.Exists(path + Device)) return Ok();
        switch (resolution)
        {
            case CloudSaveResolution.KeepLocal:
                File.SetLastWriteTimeUtc(path + Device, DateTime.UtcNow);
                Files.Replace(path + Cloud, path + Device);
                return Ok();
            case CloudSaveResolution.KeepRemote:
                File.Delete(path + Device);
                return Ok();
            default:
                return new SlotAnswer((int)CloudSaveStatus.ErrorValidation, $"There is no resolution {resolution}.");
        }
    });

    private SlotAnswer Use(string folder, string slot, Func<string, SlotAnswer> use)
    {
        lock (_lock)
        {
            if (_failures.TryGetValue(slot, out (int Requests, int Status) failure) && failure.Requests > 0)
            {
                _failures[slot] = failure with { Requests = failure.Requests - 1 };
                return new SlotAnswer(failure.Status, "As the test wants it.");
            }

            try
            {
                return use(Path.Combine(folder, FileSaveServiceImplementation.ToFileName(slot)));
            }
            catch (Exception error)
            {
                // Whoever has asked waits for an answer.
                return new SlotAnswer((int)CloudSaveStatus.ErrorIO, error.Message);
            }
        }
    }

    /// <summary>Gives the cloud and the device a copy each. What only one of them ever had is no conflict.</summary>
    private static void Part(string path, byte[]? other, byte[]? own)
    {
        if (own is not null && (other is not null || File.Exists(path + Cloud))) Files.Write(path + Device, own);
        else if (own is not null) other = own;
        if (other is not null) Files.Write(path + Cloud, other);
    }

    private static SlotAnswer? FindConflict(string path) => Files.Read(path + Device) is { } own
        ? new SlotAnswer((int)CloudSaveStatus.SlotConflict, "Another device has saved this slot, too.",
            SideOf(path + Device, own), Files.Read(path + Cloud) is { } content ? SideOf(path + Cloud, content) : null)
        : null;

    private static SlotSide SideOf(string file, byte[] content) =>
        new(Convert.ToBase64String(content), File.GetLastWriteTimeUtc(file).ToString("O"));

    private static SlotAnswer Ok(SlotSide? content = null) => new(0, remote: content);

    private static SlotAnswer Unknown(string slot) => new((int)CloudSaveStatus.ErrorUnknownSlotId, $"There is no slot {slot}.");

    /// <summary>A save that has failed.</summary>
    private sealed class Loss(byte[] content)
    {
        public byte[] Content => content;

        public bool IsTold { get; set; }
    }
}
