using System.Collections.Generic;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Writes a line to the log.</summary>
public class LogEffect : Effect
{
    public LogType Type;

    /// <summary>A line for a channel isn't written, unless <see cref="LogToEngine"/> says so.</summary>
    public Expression? Channel;

    /// <summary>The value to write. It takes the place of the message.</summary>
    public Expression? Exp;

    public string? Message;
    public Expression? If;

    /// <summary>Values that are written below the line.</summary>
    public Dictionary<string, Expression>? DumpObjects;

    public Expression? LogToEngine;

    public static new readonly StoredMembers<LogEffect> Stored = new(Effect.Stored)
    {
        { "Channel", effect => ref effect.Channel },
        { "DumpObjects", effect => ref effect.DumpObjects },
        { "Exp", effect => ref effect.Exp },
        { "If", effect => ref effect.If },
        { "LogToEngine", effect => ref effect.LogToEngine },
        { "Message", effect => ref effect.Message },
        { "Type", effect => ref effect.Type },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        if (Type == LogType.EditorLog || If?.Evaluate<bool>(context) == false) return;
        bool isWritten = LogToEngine?.EvaluateAs<bool>(context) ?? Channel is null;
        Log(Type, isWritten, Exp is null ? Message : ScriptFunctions.Print(Exp.Evaluate(context)), DumpObjects.Evaluate(context));
    }

    /// <param name="values">Written below the text, a line each.</param>
    public static void Log(LogType type, bool isWritten, string? text, IReadOnlyDictionary<string, object?>? values)
    {
        if (!isWritten) return;
        foreach ((string name, object? value) in values ?? new Dictionary<string, object?>()) text += $"\n{name}: {ScriptFunctions.Print(value)}";
        if (type == LogType.Warn) Stage.Log.Warning(text);
        else if (type == LogType.Error) Stage.Log.Error(text);
        else Stage.Log.Info(text);
    }

    public enum LogType
    {
        Log = 0,
        Warn = 1,
        Error = 2,

        /// <summary>Written only where content is made.</summary>
        EditorLog = 3,
    }
}
