using System;
using System.Collections;
using System.Diagnostics;
using System.IO;

namespace Stage;

/// <summary>The engine's log, open to every thread.</summary>
public static class Log
{
    [ThreadStatic] private static bool t_raising;

    /// <summary>Raised on the main thread for every line; at once for lines that are written there.</summary>
    public static event Action<LogEntry>? Written;

    /// <summary>Where lines are printed as well.</summary>
    public static TextWriter? Output { get; set; } = Console.Error;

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

    internal static void Reset() => Written = null;

    /// <summary>What an error's data tell beside its text, such as the script that it came out of.</summary>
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
        Output?.WriteLine(kind == LogKind.Exception ? $"{kind}: {stack}" : $"{kind}: {entry.Text}");
        if (MainThread.IsCurrent) Raise(entry);
        else MainThread.Post(static state => Raise((LogEntry)state!), entry);
    }

    /// <summary>A listener that fails or writes itself must not start a chain without end.</summary>
    private static void Raise(LogEntry entry)
    {
        if (t_raising) return;
        t_raising = true;
        try
        {
            Written?.Invoke(entry);
        }
        catch (Exception error)
        {
            Output?.WriteLine(error);
        }
        finally
        {
            t_raising = false;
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
