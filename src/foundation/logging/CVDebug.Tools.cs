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
        void SetDebuggedObject(object? object_, IScriptInspectable? context_);

        void Break();
    }

    /// <summary>Shows a line where the filters let it through. Plain messages also need <see cref="EngineLogging"/>.</summary>
    public static void DumpToConsole(int channel_, string? message_, LogLevel level_)
    {
        if (level_ == LogLevel.Message && !EngineLogging || !FilterPermitsChannel(channel_) || !FilterPermitsLogLevel(level_)) return;
        switch (level_)
        {
            case LogLevel.Message: Stage.Log.Info(message_); break;
            case LogLevel.Warning: Stage.Log.Warning(message_); break;
            case LogLevel.Error: Stage.Log.Error(message_); break;
        }
    }

    public static void EnabledVerboseOutput(bool enabled_) => _isVerbose = enabled_;

    public static void EnabledTimingOutput(bool enabled_) => _isTiming = enabled_;

    /// <summary>From any thread.</summary>
    public static void LogVerbose(string? text_)
    {
        if (_isVerbose) Console.WriteLine($"CV: {text_}");
    }

    /// <inheritdoc cref="LogVerbose"/>
    public static void LogTiming(string? text_)
    {
        if (_isTiming) Console.WriteLine($"TM: {text_}");
    }

    public static void InitScriptDebugger() => _scriptDebuggers = [];

    public static void AddScriptDebugger(IScriptDebugger? debugger_)
    {
        if (debugger_ is null) return;
        RemoveScriptDebugger(debugger_);
        _scriptDebuggers!.Add(new WeakReference<IScriptDebugger>(debugger_));
    }

    public static void RemoveScriptDebugger(IScriptDebugger? debugger_)
    {
        if (debugger_ is not null)
            _scriptDebuggers!.RemoveAll(listener => !listener.TryGetTarget(out IScriptDebugger? known) || known == debugger_);
    }

    public static void SetDebuggedObject(object? object_, IScriptInspectable? context_) =>
        TellDebuggers(debugger => debugger.SetDebuggedObject(object_, context_));

    public static void Break() => TellDebuggers(static debugger => debugger.Break());

    /// <summary>Stops nowhere.</summary>
    public static void Break(object? object_, IScriptInspectable? context_)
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
