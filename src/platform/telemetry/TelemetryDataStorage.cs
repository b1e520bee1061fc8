using System;
using System.Buffers.Binary;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Text;
using System.Threading;
using CV.Core;
using Microsoft.Win32.SafeHandles;
using Stage;
using Stage.Device;

namespace CV.Praxel.Data;

/// <summary>
/// Keeps events on disk until they are sent. New ones go to the write file. An upload reads the other one, and when that is empty, the two
/// change roles: what couldn't be sent goes first the next time.
/// </summary>
/// <remarks>The files are opened once in the process. Sessions that follow each other share them; the last one closes them.</remarks>
public sealed class TelemetryDataStorage : IDisposable
{
    /// <summary>The size at which the write file makes room, from the least important events on.</summary>
    public const int MAX_FILE_SIZE_BYTES = 1 << 20;

    /// <summary>The service takes little more in one record.</summary>
    private const int LongestBody = 1_000_000;

    private const string WriteFile = "EVENT_WRITE_FILE";
    private const string ReadFile = "EVENT_READ_FILE";
    private const string Primary = "Primary";
    private const string Secondary = "Secondary";

    private static readonly Lock _lock = new();
    private static readonly string[] _criticalEvents = [TelemetryConstants.Event_Chapter_Complete];
    private static TelemetryDataStorage? _open;

    private RecordFile _write;
    private RecordFile _read;
    private int _users;

    private TelemetryDataStorage()
    {
        string folder = Path.Combine(Application.PersistentFolder, "main", "events");
        Directory.CreateDirectory(folder);
        _write = new RecordFile(folder, Preferences.GetText(WriteFile) == Secondary ? Secondary : Primary);
        try
        {
            _read = new RecordFile(folder, _write.Name == Primary ? Secondary : Primary);
        }
        catch
        {
            _write.Dispose();
            throw;
        }
        SaveRoles();
        Stage.Engine.Current.Disposing += Close;
    }

    /// <summary>An upload is under way: the read file belongs to it.</summary>
    public bool IsTransmitting { get; set; }

    /// <summary>Disposed by each that has opened it.</summary>
    public static TelemetryDataStorage Open()
    {
        lock (_lock)
        {
            _open ??= new TelemetryDataStorage();
            _open._users++;
            return _open;
        }
    }

    public void SaveToStorage(string json) => SaveToStorage(Encoding.UTF8.GetBytes(json));

    /// <param name="json">UTF-8.</param>
    public void SaveToStorage(ReadOnlySpan<byte> json)
    {
        if (json.Length > LongestBody)
        {
            Log.Error($"An event of {json.Length} bytes is too long to be kept.");
            return;
        }

        lock (_lock)
        {
            if (IsFull(json.Length)) _write.Replace(_write.ReadRecords().Where(IsCritical));
            if (IsFull(json.Length)) _write.Replace([StorageFull()]);
            _write.Append(json);
        }
    }

    /// <summary>Gives the events that are to be sent, the oldest first.</summary>
    public void ReadFromStorage(Queue<string>? queue)
    {
        if (queue is null) return;
        lock (_lock)
        {
            if (_read.Length == 0)
            {
                (_read, _write) = (_write, _read);
                SaveRoles();
            }
            foreach (string record in _read.ReadRecords()) queue.Enqueue(record);
        }
    }

    /// <summary>Forgets the events that were read: they are sent.</summary>
    public void ClearOut() => Keep([]);

    /// <summary>Keeps only these of the events that were read: they are still to be sent.</summary>
    public void Keep(IEnumerable<string> records)
    {
        lock (_lock) _read.Replace(records);
    }

    public void Dispose()
    {
        lock (_lock)
        {
            if (--_users == 0) Close();
        }
    }

    private static bool IsCritical(string record)
    {
        try
        {
            return Json.Read(record) is Dictionary<string, object?> map && _criticalEvents.Contains(map.GetValueOrDefault("event_name"));
        }
        catch (System.Text.Json.JsonException)
        {
            return false;
        }
    }

    private static string StorageFull() => Json.Write(new Dictionary<string, object?>
    {
        [TelemetryConstants.Param_Event_Name] = TelemetryConstants.Event_Telemetry_Storage_Full,
        [TelemetryConstants.Param_Ormelle_Player_ID] = Telemetry.Hub?.ProfileId,
        [TelemetryConstants.Param_Timestamp] = DateTime.UtcNow.ToString("O"),
    });

    private bool IsFull(int added) => _write.Length + added > MAX_FILE_SIZE_BYTES;

    private void SaveRoles()
    {
        Preferences.SetText(WriteFile, _write.Name);
        Preferences.SetText(ReadFile, _read.Name);
    }

    private void Close()
    {
        lock (_lock)
        {
            if (_open != this) return;
            _open = null;
            _read.Dispose();
            _write.Dispose();
            Stage.Engine.Current.Disposing -= Close;
        }
    }

    /// <summary>Records one after the other, each after its length in four bytes.</summary>
    private sealed class RecordFile : IDisposable
    {
        private const int LengthSize = sizeof(int);

        private readonly string _path;
        private SafeFileHandle _file;
        private byte[] _record = new byte[1024];

        public RecordFile(string folder, string name)
        {
            Name = name;
            _path = Path.Combine(folder, name);
            _file = Open();
            ReadRecords();
        }

        public string Name { get; }

        public long Length { get; private set; }

        public void Dispose() => _file.Dispose();

        /// <summary>One write, so that a crash leaves the record or nothing that hides the next ones.</summary>
        public void Append(ReadOnlySpan<byte> body)
        {
            int length = LengthSize + body.Length;
            if (_record.Length < length) _record = new byte[length * 2];
            BinaryPrimitives.WriteInt32LittleEndian(_record, body.Length);
            body.CopyTo(_record.AsSpan(LengthSize));
            try
            {
                RandomAccess.Write(_file, _record.AsSpan(0, length), Length);
                Length += length;
            }
            catch
            {
                RandomAccess.SetLength(_file, Length);
                throw;
            }
        }

        /// <summary>The old records stay where the new ones find no room.</summary>
        public void Replace(IEnumerable<string> records)
        {
            var content = new MemoryStream();
            var writer = new BinaryWriter(content);
            foreach (byte[] body in records.Select(Encoding.UTF8.GetBytes))
            {
                writer.Write(body.Length);
                writer.Write(body);
            }

            if (content.Length == 0)
            {
                RandomAccess.SetLength(_file, Length = 0);
                return;
            }

            // An open file can't be replaced everywhere.
            _file.Dispose();
            try
            {
                Files.Write(_path, content.ToArray());
                Length = content.Length;
            }
            finally
            {
                _file = Open();
            }
        }

        /// <summary>Reads all records. Bytes behind a damaged record can't be told from it, and are cut off.</summary>
        public List<string> ReadRecords()
        {
            byte[] content = new byte[RandomAccess.GetLength(_file)];
            int read = 0;
            while (RandomAccess.Read(_file, content.AsSpan(read), read) is > 0 and int part) read += part;
            ReadOnlySpan<byte> rest = content.AsSpan(0, read);
            var records = new List<string>();
            while (rest.Length > LengthSize && BinaryPrimitives.ReadInt32LittleEndian(rest) is > 0 and int length
                && length <= rest.Length - LengthSize)
            {
                records.Add(Encoding.UTF8.GetString(rest.Slice(LengthSize, length)));
                rest = rest[(LengthSize + length)..];
            }
            Length = read - rest.Length;
            if (Length != content.Length) RandomAccess.SetLength(_file, Length);
            return records;
        }

        private SafeFileHandle Open() => File.OpenHandle(_path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
    }
}
