using System;
using System.Collections.Generic;
using System.Linq;

namespace CV.Core;

/// <summary>
/// Log channels by number. Each hands its entries to a handler, which keeps them or not; the filters only say which of them tools show.
/// Main thread only.
/// </summary>
public static partial class CVDebug
{
    private static readonly HashSet<int> _channelFilter = [];
    private static readonly HashSet<LogLevel> _levelFilter = [];

    private static List<CVLogChannel>? _channels;
    private static int _nextEntryID;

    public static event Action? OnLogChannelFilterChanged;

    public static event Action? OnLogLevelFilterChanged;

    public enum LogLevel : byte
    {
        Message = 0,
        Warning = 1,
        Error = 2,
    }

    /// <summary>Whether messages of the program's own scripts go to the console.</summary>
    public static bool EngineLogging { get; set; }

    /// <summary>In UTC. The times of entries count from here.</summary>
    public static DateTime AppStart { get; set; } = DateTime.UtcNow;

    /// <summary>Only there once <see cref="Initialize"/> has run.</summary>
    public static IReadOnlyList<CVLogChannel> LogChannels => GetLogs();

    /// <summary>The channels that the filter lets through.</summary>
    public static IEnumerable<CVLogChannel> LogFilterChannels => _channelFilter.Select(static index => GetLogs()[index]);

    /// <summary>Begins without channels and filters.</summary>
    public static void Initialize()
    {
        _channels = [];
        _channelFilter.Clear();
        _levelFilter.Clear();
    }

    public static void InitLogger() => AppStart = DateTime.UtcNow;

    /// <summary>Gives the channel's number.</summary>
    /// <param name="handler">Keeps the entries. Without one they are dropped.</param>
    public static int AddLogChannel(string channelName, ILogHandler? handler = null)
    {
        List<CVLogChannel> channels = GetLogs();
        channels.Add(new CVLogChannel(channels.Count, channelName, handler ?? CVLogChannel.NullHandler));
        return channels.Count - 1;
    }

    public static List<CVLogChannel> GetLogs() =>
        _channels ?? throw new InvalidOperationException("The log has no channels before it is initialized.");

    /// <summary>The number that the next entry gets. Tools that come back with it read what is new.</summary>
    public static int GetLastEntryID() => _nextEntryID;

    /// <summary>A channel that doesn't exist is ignored.</summary>
    public static void Log(int channel, string? message, LogLevel level)
    {
        if (_channels is not null && channel >= 0 && channel < _channels.Count) _channels[channel].Log(message, level);
    }

    /// <summary>Only entries with a level are kept: these calls are switched off, and cost nothing.</summary>
    public static void Log(int channel, string? message)
    {
    }

    /// <inheritdoc cref="Log(int, string)"/>
    public static void Log(int channel, string? format, params object?[] arguments)
    {
    }

    /// <inheritdoc cref="Log(int, string)"/>
    public static void LogWarning(int channel, string? format, params object?[] arguments)
    {
    }

    /// <inheritdoc cref="Log(int, string)"/>
    public static void LogError(int channel, string? format, params object?[] arguments)
    {
    }

    public static void AddAllLogLevelsToFilter()
    {
        _levelFilter.UnionWith(Enum.GetValues<LogLevel>());
        OnLogLevelFilterChanged?.Invoke();
    }

    public static void AddAllChannelsToFilter()
    {
        for (int i = 0; i < _channels?.Count; i++) _channelFilter.Add(i);
        OnLogChannelFilterChanged?.Invoke();
    }

    /// <summary>Whether that changed anything.</summary>
    public static bool AddLogLevelToFilter(LogLevel level) => Tell(_levelFilter.Add(level), OnLogLevelFilterChanged);

    /// <inheritdoc cref="AddLogLevelToFilter"/>
    public static bool RemoveLogLevelFromFilter(LogLevel level) => Tell(_levelFilter.Remove(level), OnLogLevelFilterChanged);

    /// <inheritdoc cref="AddLogLevelToFilter"/>
    public static bool AddChannelToFilter(int channel) => Tell(_channelFilter.Add(channel), OnLogChannelFilterChanged);

    /// <inheritdoc cref="AddLogLevelToFilter"/>
    public static bool RemoveChannelFromFilter(int channel) => Tell(_channelFilter.Remove(channel), OnLogChannelFilterChanged);

    public static bool FilterPermitsChannel(int channel) => _channelFilter.Contains(channel);

    public static bool FilterPermitsChannel(CVLogChannel? channel) => channel is not null && FilterPermitsChannel(channel.Channel);

    public static bool FilterPermitsLogLevel(LogLevel level) => _levelFilter.Contains(level);

    public static bool FilterPermitsEntry(CVLogEntry? entry) =>
        entry is not null && FilterPermitsChannel(entry.Channel) && FilterPermitsLogLevel(entry.LogLevel);

    /// <summary>The entries that all handlers keep, oldest first.</summary>
    /// <param name="startID">Older entries are left out.</param>
    public static IEnumerable<CVLogEntry> GetLogEntries(int startID = 0) =>
        Merge(GetLogs(), entries => entries.SkipWhile(entry => entry.EntryID < startID));

    /// <summary>The entries that both filters let through, oldest first.</summary>
    public static IEnumerable<CVLogEntry> FilterLogEntries() =>
        _channelFilter.Count == 0 || _levelFilter.Count == 0 ? [] : Merge(LogFilterChannels, static entries => entries.Where(FilterPermitsEntry));

    /// <summary>Channels can share a handler: it is read once.</summary>
    private static IEnumerable<CVLogEntry> Merge(
        IEnumerable<CVLogChannel> channels, Func<IEnumerable<CVLogEntry>, IEnumerable<CVLogEntry>> select)
    {
        IEnumerable<CVLogEntry>[] kept =
            [.. channels.Select(static channel => channel.Handler).Where(static handler => handler.Count != 0).Distinct().Select(select)];
        return CV.Linq.Enumerable.Coalesce(static (a, b) => a.EntryID < b.EntryID, kept);
    }

    private static bool Tell(bool hasChanged, Action? listeners)
    {
        if (hasChanged) listeners?.Invoke();
        return hasChanged;
    }

    public sealed class CVLogChannel(int channel, string channelName, ILogHandler handler)
    {
        public static readonly NullLogHandler NullHandler = new();

        /// <summary>The handler has the entry by then.</summary>
        public event Action<CVLogEntry>? OnLog;

        public int Channel { get; } = channel;

        public string ChannelName { get; } = channelName;

        public ILogHandler Handler { get; } = handler;

        public bool HasError { get; private set; }

        public void Log(string? message, LogLevel level)
        {
            var entry = new CVLogEntry(_nextEntryID++, Channel, message, level, DateTime.UtcNow - AppStart);
            Handler.Log(entry);
            HasError |= level == LogLevel.Error;
            OnLog?.Invoke(entry);
        }
    }

    /// <param name="EntryID">Counts all entries of the run.</param>
    /// <param name="TimeStamp">Since <see cref="AppStart"/>.</param>
    public sealed record CVLogEntry(int EntryID, int Channel, string? Message, LogLevel LogLevel, TimeSpan TimeStamp)
    {
        public string GetLogLevelIcon() => LogLevel switch
        {
            LogLevel.Message => "\U0001F4AC ",
            LogLevel.Warning => "\u26A0 ",
            LogLevel.Error => "\u26D4 ",
            _ => "",
        };

        public string GetTimestamp() => $"[{TimeStamp.TotalSeconds:000.000}] ";

        /// <summary>A whole line, with its end.</summary>
        public string GetString(bool showTimestamp, bool showLevel) =>
            $"{(showLevel ? GetLogLevelIcon() : "")}{(showTimestamp ? GetTimestamp() : "")}{Message}{Environment.NewLine}";

        public override string ToString() => $"{GetLogLevelIcon()}{GetTimestamp()}{Message}";
    }
}
