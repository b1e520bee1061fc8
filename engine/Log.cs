using System;
using System.Collections;
using System.Collections.Generic;
using System.Diagnostics;
using System.IO;

namespace Stage;

/// <summary>The engine's log, open to every thread.</summary>
public static class Log
{
    /// <summary>The listener that is being told on this thread, which writes the lines that come meanwhile.</summary>
    [ThreadStatic] private static Action<LogEntry>? t_told;

    /// <summary>Lines of listeners, to be told to the others; null while that is done.</summary>
    [ThreadStatic] private static List<(LogEntry Entry, Action<LogEntry> Writer)>? t_nested;

    /// <summary>
    /// Raised on the main thread for every line; at once for lines that are written there. A line that a listener writes itself is
    /// told to the others afterwards, and what they write about it is only printed: two listeners would answer each other for ever.
    /// </summary>
    public static event Action<LogEntry>? Written
    {
        add => Engine.State.LogWritten += value;
        remove => Engine.State.LogWritten -= value;
    }

    /// <summary>The writer that lines are printed to as well, if any.</summary>
    public static TextWriter? Output { get; set; } = Console.Error;

    /// <summary>Whether ordinary lines are printed as well, and not only warnings and errors.</summary>
    public static bool PrintsAll { get; set; }

    public static void Info(string? text) => Write(LogKind.Log, text, "");

    public static void Warning(string? text) => Write(LogKind.Warning, text, CallerStack());

    public static void Error(string? text) => Write(LogKind.Error, text, CallerStack());

    /// <summary>Reports a broken assumption, where the condition is false.</summary>
    public static void Assert(bool condition, string? text)
    {
        if (!condition) Write(LogKind.Assert, text, CallerStack());
    }

    public static void Exception(Exception error)
    {
        string notes = NotesOf(error);
        Write(LogKind.Exception, $"{error.GetType().Name}: {error.Message}{notes}", error + notes);
    }

    /// <summary>Notes in an error's data, such as the script that it came out of, for errors and their causes.</summary>
    private static string NotesOf(Exception? error)
    {
        string notes = "";
        for (; error is not null; error = error.InnerException)
        {
            foreach (DictionaryEntry entry in error.Data)
            {
                if (entry is { Key: string name, Value: string note }) notes += $"\n{name}: {note}";
            }
        }
        return notes;
    }

    private static string CallerStack() => new StackTrace(2, true).ToString();

    private static void Write(LogKind kind, string? text, string stack)
    {
        var entry = new LogEntry(kind, text ?? "", stack);
        if (PrintsAll || kind != LogKind.Log) Print(kind == LogKind.Exception ? $"{kind}: {stack}" : $"{kind}: {entry.Text}");
        if (MainThread.IsCurrent) Raise(entry);
        else MainThread.Post(static state => Raise((LogEntry)state!), entry);
    }

    /// <summary>Going on matters more than the line: the terminal may be closed, or the disk full.</summary>
    private static void Print(string line)
    {
        try
        {
            Output?.WriteLine(line);
        }
        catch (Exception error) when (error is IOException or ObjectDisposedException)
        {
        }
    }

    private static void Raise(LogEntry entry)
    {
        if (t_told is { } writer)
        {
            t_nested?.Add((entry, writer));
            return;
        }

        List<(LogEntry Entry, Action<LogEntry> Writer)> nested = t_nested = [];
        Tell(entry, writer: null);
        t_nested = null;
        foreach ((LogEntry line, Action<LogEntry> author) in nested) Tell(line, author);
    }

    private static void Tell(LogEntry entry, Action<LogEntry>? writer)
    {
        foreach (Action<LogEntry> listener in Delegate.EnumerateInvocationList(Engine.State.LogListeners))
        {
            if (listener == writer) continue;
            t_told = listener;
            Guarded.Run(listener, entry);
            t_told = null;
        }
    }
}

/// <summary>A line of the log with the stack it came from.</summary>
public readonly record struct LogEntry(LogKind Kind, string Text, string Stack);

/// <summary>The numbers are known outside: log files and reports hold them.</summary>
public enum LogKind
{
    Error = 0,
    Assert = 1,
    Warning = 2,
    Log = 3,
    Exception = 4,
}
