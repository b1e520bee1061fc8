using System;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>Lines for the console, and what debuggers of scripts are told.</summary>
public static partial class CVDebug
{
    private static volatile bool _isVerbose, _isTiming;

    /// <summary>Null until there can be debuggers. The log doesn't keep them alive.</summary>
    private static List<WeakReference<IScriptDebugger>>? _scriptDebuggers;

    public interface IScriptDebugger
    {
        void SetDebuggedObject(object? instance, IScriptInspectable? context);

        void Break();
    }

    /// <summary>Shows a line where the filters let it through. Plain messages also need <see cref="EngineLogging"/>.</summary>
    public static void DumpToConsole(int channel, string? message, LogLevel level)
    {
        if (level == LogLevel.Message && !EngineLogging || !FilterPermitsChannel(channel) || !FilterPermitsLogLevel(level)) return;
        switch (level)
        {
            case LogLevel.Message: Stage.Log.Info(message); break;
            case LogLevel.Warning: Stage.Log.Warning(message); break;
            case LogLevel.Error: Stage.Log.Error(message); break;
        }
    }

    public static void EnabledVerboseOutput(bool enabled) => _isVerbose = enabled;

    public static void EnabledTimingOutput(bool enabled) => _isTiming = enabled;

    /// <summary>From any thread.</summary>
    public static void LogVerbose(string? text)
    {
        if (_isVerbose) Console.WriteLine($"CV: {text}");
    }

    /// <inheritdoc cref="LogVerbose"/>
    public static void LogTiming(string? text)
    {
        if (_isTiming) Console.WriteLine($"TM: {text}");
    }

    public static void InitScriptDebugger() => _scriptDebuggers = [];

    public static void AddScriptDebugger(IScriptDebugger? debugger)
    {
        if (debugger is null) return;
        RemoveScriptDebugger(debugger);
        _scriptDebuggers!.Add(new WeakReference<IScriptDebugger>(debugger));
    }

    public static void RemoveScriptDebugger(IScriptDebugger? debugger)
    {
        if (debugger is not null)
            _scriptDebuggers!.RemoveAll(listener => !listener.TryGetTarget(out IScriptDebugger? known) || known == debugger);
    }

    public static void SetDebuggedObject(object? instance, IScriptInspectable? context) =>
        TellDebuggers(debugger => debugger.SetDebuggedObject(instance, context));

    public static void Break() => TellDebuggers(static debugger => debugger.Break());

    /// <summary>Stops nowhere.</summary>
    public static void Break(object? instance, IScriptInspectable? context)
    {
    }

    private static void TellDebuggers(Action<IScriptDebugger> tell)
    {
        foreach (WeakReference<IScriptDebugger> listener in _scriptDebuggers!)
        {
            if (listener.TryGetTarget(out IScriptDebugger? debugger)) tell(debugger);
        }
    }
}
