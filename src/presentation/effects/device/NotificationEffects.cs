using System;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Has the device tell the player something at a later time.</summary>
public class ScheduleNotificationEffect : Effect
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

    public override void Execute(IScriptInspectable? context) => throw new NotSupportedException("ScheduleNotificationEffect.Execute is missing");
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

    public override void Execute(IScriptInspectable? context) => throw new NotSupportedException("CancelNotificationEffect.Execute is missing");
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

    public override void Execute(IScriptInspectable? context) => throw new NotSupportedException("ShowWaitingNotificationPromptEffect.Execute is missing");
}
