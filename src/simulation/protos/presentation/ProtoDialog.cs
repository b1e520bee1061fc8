using System;
using CV.Core;
using CV.Praxel;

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

    /// <summary>The component that shows the dialog.</summary>
    public virtual Type DialogType => typeof(ScriptedDialog);

    protected override StoredMembers Members => Stored;

    /// <summary>The template of the dialog is a parameter, which only the scope of the query can tell.</summary>
    public override void DoQueryAssets(IAssetQueryReport report)
    {
        base.DoQueryAssets(report);
        if (Params.GetOrDefault("prefab").TryEvaluateAs(report.QueryContext, out string? prefab)) report.ReportAssetPath(prefab);
    }
}

[ProtoName("popup")]
public class ProtoPopup : ProtoDialog
{
    public override Type DialogType => typeof(ScriptedPopup);
}

[ProtoName("exclusive_popup")]
public class ProtoExclusivePopup : ProtoDialog
{
    public override Type DialogType => typeof(ScriptedExclusivePopup);
}
