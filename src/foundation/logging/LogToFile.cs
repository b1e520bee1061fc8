using System;
using System.Collections.Generic;
using System.IO;
using System.Text;
using Stage;

namespace CV.Engine;

/// <summary>
/// Copies the engine's log into files, each of which holds one run. Which ones, and what goes into them, stands in a preference:
/// <c>run.log;errors.log:LevelError</c>. Main thread only.
/// </summary>
public static partial class LogToFile
{
    public const string PLAYER_PREFS_KEY = "CVLogFile";

    private static readonly Dictionary<string, Mirror> _logFiles = [];

    /// <summary>In seconds of <see cref="Time.Live"/>.</summary>
    private static double _nextUpdate = double.PositiveInfinity;

    /// <summary>Lines about a file that can't be written would only fill it.</summary>
    private static bool _isTellingOfItself;

    [Flags]
    public enum Options
    {
        None = 0,
        ExcludeAssert = 2,
        ExcludeLog = 4,
        ExcludeWarning = 8,
        ExcludeError = 16,
        ExcludeException = 32,
        LogStackTraceForWarnings = 64,
        LogStackTraceForAssert = 128,
        /// <summary>Everything, and where warnings and errors come from.</summary>
        Default = LogStackTraceForWarnings | 1,
        LevelWarn = LogStackTraceForWarnings | ExcludeLog | ExcludeAssert | 1,
        LevelError = ExcludeWarning | ExcludeLog | ExcludeAssert | 1,
    }

    /// <summary>How often the files are written. A new rate writes them now.</summary>
    public static TimeSpan WriteToFileRate
    {
        get;
        set
        {
            field = value;
            if (_logFiles.Count > 0) FlushAll();
        }
    } = TimeSpan.FromSeconds(5);

    /// <summary>Starts the files of the preference. Those that are written already go on.</summary>
    public static void Initialize(string rootFolder)
    {
        foreach ((string path, Options options) in GetPrefs())
        {
            try
            {
                StartLog(new FileInfo(Path.Combine(rootFolder, path)), options);
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException or ArgumentException or NotSupportedException)
            {
                Log.Warning($"The log can't be written to '{path}': {error.Message}");
            }
        }
    }

    public static void StartLog(FileInfo file, Options options)
    {
        if (UpdateLog(file, options)) return;
        file.Delete();
        if (_logFiles.Count == 0)
        {
            Log.Written += Receive;
            Stage.Engine.Current.Quitting += FlushAll;
            Stage.Engine.Current.Disposing += EndAll;
            _nextUpdate = Time.Live + WriteToFileRate.TotalSeconds;
        }
        _logFiles.Add(file.FullName, new Mirror(file.FullName) { Options = options });
    }

    /// <summary>False for a file that isn't written.</summary>
    public static bool UpdateLog(FileInfo file, Options options)
    {
        if (!_logFiles.TryGetValue(file.FullName, out Mirror? mirror)) return false;
        mirror.Options = options;
        return true;
    }

    /// <inheritdoc cref="UpdateLog"/>
    public static bool EndLog(FileInfo file)
    {
        if (!_logFiles.Remove(file.FullName, out Mirror? mirror)) return false;
        Flush(mirror);
        if (_logFiles.Count == 0) Rest();
        return true;
    }

    /// <summary>Belongs at the end of each frame.</summary>
    public static void Update()
    {
        if (Time.Live >= _nextUpdate) FlushAll();
    }

    private static void FlushAll()
    {
        foreach (Mirror mirror in _logFiles.Values) Flush(mirror);
        _nextUpdate = Time.Live + WriteToFileRate.TotalSeconds;
    }

    private static void Flush(Mirror mirror)
    {
        _isTellingOfItself = true;
        mirror.Flush();
        _isTellingOfItself = false;
    }

    private static void EndAll()
    {
        FlushAll();
        _logFiles.Clear();
        Rest();
    }

    private static void Rest()
    {
        Log.Written -= Receive;
        _nextUpdate = double.PositiveInfinity;
        if (Stage.Engine.Running is not { } engine) return;
        engine.Quitting -= FlushAll;
        engine.Disposing -= EndAll;
    }

    private static void Receive(LogEntry entry)
    {
        if (_isTellingOfItself) return;
        foreach (Mirror mirror in _logFiles.Values) mirror.Log(entry);
    }

    /// <summary>A log file, and the lines that aren't in it yet.</summary>
    private sealed class Mirror(string path)
    {
        private const int InitialBufferSize = 1048576;

        /// <summary>Characters that wait for a file that can't be written. Older ones go.</summary>
        private const int MostKept = 4_000_000;

        private readonly StringBuilder _log = new(InitialBufferSize);
        private bool _hasFailed;

        public Options Options { get; set; }

        public void Log(LogEntry entry)
        {
            (Options exclude, bool hasStack) = entry.Kind switch
            {
                LogKind.Error => (Options.ExcludeError, true),
                LogKind.Assert => (Options.ExcludeAssert, Options.HasFlag(Options.LogStackTraceForAssert)),
                LogKind.Warning => (Options.ExcludeWarning, Options.HasFlag(Options.LogStackTraceForWarnings)),
                LogKind.Log => (Options.ExcludeLog, false),
                LogKind.Exception => (Options.ExcludeException, true),
                _ => (Options.None, false),
            };
            if ((Options & exclude) != 0) return;
            _log.Append(entry.Kind).Append(" - ");
            Write(entry.Text, indent: "");
            if (!hasStack || entry.Stack.Length == 0) return;
            _log.AppendLine("Stack Trace:");
            Write(entry.Stack, indent: Indent);
        }

        /// <summary>Makes the file, even if there is nothing to write. After a failure the text waits for the next time.</summary>
        public void Flush()
        {
            try
            {
                File.AppendAllText(path, _log.ToString());
                _log.Clear();
                _hasFailed = false;
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                if (_log.Length > MostKept) _log.Remove(0, _log.Length - MostKept);
                if (!_hasFailed) Stage.Log.Warning($"The log can't be written to {path}: {error.Message}");
                _hasFailed = true;
            }
        }

        private const string Indent = "    ";

        /// <summary>Each line but the first is indented. A break at the end begins no further line.</summary>
        private void Write(ReadOnlySpan<char> text, string indent)
        {
            do
            {
                int end = text.IndexOfAny('\r', '\n');
                _log.Append(indent).Append(end < 0 ? text : text[..end]).AppendLine();
                if (end < 0) return;
                text = text[(end + (text[end..].StartsWith("\r\n") ? 2 : 1))..];
                indent = Indent;
            }
            while (text.Length > 0);
        }
    }
}
