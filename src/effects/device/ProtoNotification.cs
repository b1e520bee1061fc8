/*
 * Holds what content says about notifications: their text and repetition, the settings for asking,
 * and the prompt itself. The classes have no logic; each pairs its fields with a Stored table, and
 * Members hands out the table of the object's actual class.
 */
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>A notification as content describes it.</summary>
public class ProtoNotification : ProtoNamed
{
    public Expression? Text;
    public int RepeatCount;
    public string? RepeatTime, Link;
    public int Priority;

    /// <summary>
    /// A row gives the field's name, a second name in lower case, and a ref through which the field
    /// can be read or replaced in place. A new field needs a row, or code that goes by this table
    /// won't see it.
    /// </summary>
    public static new readonly StoredMembers<ProtoNotification> Stored = new(ProtoNamed.Stored)
    {
        { "Link", "link", proto => ref proto.Link },
        { "Priority", "priority", proto => ref proto.Priority },
        { "RepeatCount", "repeat_count", proto => ref proto.RepeatCount },
        { "RepeatTime", "repeat_time", proto => ref proto.RepeatTime },
        { "Text", "text", proto => ref proto.Text },
    };

    protected override StoredMembers Members => Stored;
}

/// <summary>How often the player is asked for notifications, and what a yes is worth.</summary>
public class ProtoNotificationSettings : ProtoBase, IScriptInspectable
{
    public int ThrottlingTimeSeconds;
    public ProtoRandomTable? Reward;

    public static new readonly StoredMembers<ProtoNotificationSettings> Stored = new(ProtoBase.Stored)
    {
        { "Reward", "reward", proto => ref proto.Reward },
        { "ThrottlingTimeSeconds", "throttling_time_seconds", proto => ref proto.ThrottlingTimeSeconds },
    };

    protected override StoredMembers Members => Stored;
}

/// <summary>The question whether the player wants notifications.</summary>
public class ProtoNotificationPrompt : ProtoNamed
{
    public LocalizedString? PromptText;

    /// <summary>How often it may be asked.</summary>
    public int Limit;

    public static new readonly StoredMembers<ProtoNotificationPrompt> Stored = new(ProtoNamed.Stored)
    {
        { "Limit", "limit", proto => ref proto.Limit },
        { "PromptText", "prompt_text", proto => ref proto.PromptText },
    };

    protected override StoredMembers Members => Stored;
}
