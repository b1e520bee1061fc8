using System.Collections;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Text;

namespace CV.Core;

/// <summary>The handlers, which keep the entries of channels or pass them on.</summary>
public static partial class CVDebug
{
    /// <summary>Holds entries, oldest first, or passes them on.</summary>
    public interface ILogHandler : IEnumerable<CVLogEntry>
    {
        int Count { get; }

        CVLogEntry? this[int position] { get; }

        void Log(CVLogEntry? entry);
    }

    public sealed class NullLogHandler : ILogHandler
    {
        public int Count => 0;

        public CVLogEntry? this[int position] => null;

        public void Log(CVLogEntry? entry)
        {
        }

        public IEnumerator<CVLogEntry> GetEnumerator() => Enumerable.Empty<CVLogEntry>().GetEnumerator();

        IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
    }

    /// <summary>Keeps everything.</summary>
    public sealed class LogHandler : ILogHandler
    {
        private readonly List<CVLogEntry> _entries = [];

        public int Count => _entries.Count;

        public CVLogEntry this[int position] => _entries[position];

        public void Log(CVLogEntry? entry)
        {
            if (entry is not null) _entries.Add(entry);
        }

        public IEnumerator<CVLogEntry> GetEnumerator() => _entries.GetEnumerator();

        IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
    }

    /// <summary>Keeps the newest entries.</summary>
    public sealed class DevLogHandler(int capacity) : ILogHandler
    {
        private readonly Queue<CVLogEntry> _entries = new(capacity);

        public int Count => _entries.Count;

        public CVLogEntry this[int position] => _entries.ElementAt(position);

        public void Log(CVLogEntry? entry)
        {
            if (entry is null || capacity <= 0) return;
            if (_entries.Count == capacity) _entries.Dequeue();
            _entries.Enqueue(entry);
        }

        public IEnumerator<CVLogEntry> GetEnumerator() => _entries.GetEnumerator();

        IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
    }

    /// <summary>Appends each entry to a file as it comes.</summary>
    public sealed class FileLogHandler(FileReference? file) : ILogHandler
    {
        public int Count => 0;

        public CVLogEntry? this[int position] => null;

        public void Log(CVLogEntry? entry)
        {
            if (entry is not null) file?.AddText(entry.GetString(showTimestamp: true, showLevel: true));
        }

        public IEnumerator<CVLogEntry> GetEnumerator() => Enumerable.Empty<CVLogEntry>().GetEnumerator();

        IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
    }

    /// <param name="truncate">Empties the file before the first entry is written.</param>
    public sealed class FileReference(string path, bool truncate)
    {
        private bool _truncate = truncate;

        public bool Exists => File.Exists(path);

        /// <summary>Whether there was a file.</summary>
        public bool Delete()
        {
            _truncate = false;
            if (!Exists) return false;
            File.Delete(path);
            return true;
        }

        /// <summary>A new file begins with a byte-order mark.</summary>
        public void AddText(string text)
        {
            if (_truncate) File.WriteAllText(path, text, Encoding.UTF8);
            else File.AppendAllText(path, text, Encoding.UTF8);
            _truncate = false;
        }
    }
}
