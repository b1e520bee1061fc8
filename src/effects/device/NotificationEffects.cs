using System;
using System.Text.RegularExpressions;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Has the device tell the player something at a later time.</summary>
public partial class ScheduleNotificationEffect : Effect
{
    public Expression? Title, Message, SmallIcon, LargeIcon, AndroidChannel, At;

    /// <summary>A later notification of the same key takes the place of this one.</summary>
    public string? Key;

    /// <summary>Comes back with the player who follows the notification.</summary>
    public Expression? StatData;

    public static new readonly StoredMembers<ScheduleNotificationEffect> Stored = new(Effect.Stored)
    {
        { "AndroidChannel", effect => ref effect.AndroidChannel },
        { "At", effect => ref effect.At },
        { "Key", effect => ref effect.Key },
        { "LargeIcon", effect => ref effect.LargeIcon },
        { "Message", effect => ref effect.Message },
        { "SmallIcon", effect => ref effect.SmallIcon },
        { "StatData", effect => ref effect.StatData },
        { "Title", effect => ref effect.Title },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        if (context.ScriptGet("sim") is not Simulation sim) return;
        Context scope = Context.Create(context, GameProtoData.LoadedData?.Strings.AsScriptInspectable());
        DateTime at = At?.Evaluate<DateTime>(scope) ?? DateTime.MinValue;
        if (at < sim.Now) return;
        // A simulation goes on from the time at which it was saved, however long ago that is.
        DateTime due = Stage.Engine.Clock.GetUtcNow().UtcDateTime + (at - sim.Now);
        NotificationManager.ScheduleLocalNotification(
            TextOf(Message, scope), due, Key, StatData?.Evaluate<string?>(scope), TextOf(Title, scope), SmallIcon?.Evaluate<string?>(scope),
            LargeIcon?.Evaluate<string?>(scope), AndroidChannel?.Evaluate<string?>(scope));
    }

    /// <summary>Some texts hold characters as their numbers.</summary>
    public static string UnescapeUnicode(string? text) =>
        Escape().Replace(text ?? "", static match => ((char)Convert.ToUInt16(match.Groups[1].Value, 16)).ToString());

    private static string TextOf(Expression? text, IScriptInspectable scope) =>
        UnescapeUnicode(text?.Evaluate<LocalizedString?>(scope)?.ToString());

    [GeneratedRegex(@"\\[Uu]([0-9A-Fa-f]{4})")]
    private static partial Regex Escape();
}

/// <summary>Takes back a notification that is still to come.</summary>
public class CancelNotificationEffect : Effect
{
    public string? Key;

    public static new readonly StoredMembers<CancelNotificationEffect> Stored = new(Effect.Stored)
    {
        { "Key", effect => ref effect.Key },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        NotificationManager.CancelLocalNotification(Key);
    }
}

/// <summary>Shows the question for notifications that waits to be asked.</summary>
public class ShowWaitingNotificationPromptEffect : Effect
{
    /// <summary>The caller waits for the player's answer.</summary>
    public Expression? Block;

    public static new readonly StoredMembers<ShowWaitingNotificationPromptEffect> Stored = new(Effect.Stored)
    {
        { "Block", effect => ref effect.Block },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        if (!Block.EvaluateAs<bool>(context)) NotificationManager.ShowWaitingNotificationPrompt();
        else Hold.Wait(context.TaskManager(), static hold => NotificationManager.ShowWaitingNotificationPrompt(hold.Release), this, Awaited.Dialog);
    }
}
