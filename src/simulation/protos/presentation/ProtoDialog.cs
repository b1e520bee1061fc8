using CV.Core;

namespace CV.Ivra;

/// <summary>The definition of a dialog, with what happens in the course of its life.</summary>
[ProtoName("dialog")]
public class ProtoDialog : ProtoUX
{
    public ProtoEffect? Focused;
    public ProtoEffect? Hide;
    public ProtoEffect? Setup;
    public ProtoEffect? Show;
    public ProtoEffect? UnFocused;

    public static new readonly StoredMembers<ProtoDialog> Stored = new(ProtoUX.Stored)
    {
        { "Focused", "focused", dialog => ref dialog.Focused },
        { "Hide", "hide", dialog => ref dialog.Hide },
        { "Setup", "setup", dialog => ref dialog.Setup },
        { "Show", "show", dialog => ref dialog.Show },
        { "UnFocused", "un_focused", dialog => ref dialog.UnFocused },
    };

    protected override StoredMembers Members => Stored;
}

[ProtoName("popup")]
public class ProtoPopup : ProtoDialog;

[ProtoName("exclusive_popup")]
public class ProtoExclusivePopup : ProtoDialog;
