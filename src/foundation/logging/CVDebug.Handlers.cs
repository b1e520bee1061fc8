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

        CVLogEntry? this[int position_] { get; }

        void Log(CVLogEntry? entry_);
    }

    public sealed class NullLogHandler : ILogHandler
    {
        public int Count => 0;

        public CVLogEntry? this[int position_] => null;

        public void Log(CVLogEntry? entry_)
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

        public CVLogEntry this[int position_] => _entries[position_];

        public void Log(CVLogEntry? entry_)
        {
            if (entry_ is not null) _entries.Add(entry_);
        }

        public IEnumerator<CVLogEntry> GetEnumerator() => _entries.GetEnumerator();

        IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
    }

    /// <summary>Keeps the newest entries.</summary>
    public sealed class DevLogHandler(int capacity_) : ILogHandler
    {
        private readonly Queue<CVLogEntry> _entries = new(capacity_);

        public int Count => _entries.Count;

        public CVLogEntry this[int position_] => _entries.ElementAt(position_);

        public void Log(CVLogEntry? entry_)
        {
            if (entry_ is null || capacity_ <= 0) return;
            if (_entries.Count == capacity_) _entries.Dequeue();
            _entries.Enqueue(entry_);
        }

        public IEnumerator<CVLogEntry> GetEnumerator() => _entries.GetEnumerator();

        IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
    }

    /// <summary>Appends each entry to a file as it comes.</summary>
    public sealed class FileLogHandler(FileReference? file_) : ILogHandler
    {
        public int Count => 0;

        public CVLogEntry? this[int position_] => null;

        public void Log(CVLogEntry? entry_)
        {
            if (entry_ is not null) file_?.AddText(entry_.GetString(showTimestamp_: true, showLevel_: true));
        }

        public IEnumerator<CVLogEntry> GetEnumerator() => Enumerable.Empty<CVLogEntry>().GetEnumerator();

        IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
    }

    /// <param name="truncate_">Empties the file before the first entry is written.</param>
    public sealed class FileReference(string path_, bool truncate_)
    {
        private bool _truncate = truncate_;

        public bool Exists => File.Exists(path_);

        /// <summary>Whether there was a file.</summary>
        public bool Delete()
        {
            _truncate = false;
            if (!Exists) return false;
            File.Delete(path_);
            return true;
        }

        /// <summary>A new file begins with a byte-order mark.</summary>
        public void AddText(string text_)
        {
            if (_truncate) File.WriteAllText(path_, text_, Encoding.UTF8);
            else File.AppendAllText(path_, text_, Encoding.UTF8);
            _truncate = false;
        }
    }
}
