using System;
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

    public override void Execute(IScriptInspectable? context) => throw new NotSupportedException("LogEffect.Execute is missing");

    public enum LogType
    {
        Log = 0,
        Warn = 1,
        Error = 2,

        /// <summary>Written only where content is made.</summary>
        EditorLog = 3,
    }
}
