/*
 * Describes the editor's view of a node as data: element trees for its parts, an effect, a path
 * and two lists of requirements. AddUIElementEffect is the matching effect that carries one
 * element and an expression for its target. Both classes extend their base's table and return it
 * from Members, so a new field needs an entry there as well.
 */
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra.Editor;

/// <summary>How a story editor shows the nodes of a kind.</summary>
public class ProtoNodeEditor : ProtoUX
{
    public ProtoVisualElement? ExtensionGUI;
    public ProtoEffect? GenerateCVML;
    public ProtoVisualElement? InputGUI;
    public ProtoVisualElement? OutputGUI;
    public string? Path;
    public ProtoVisualElement? TitleGUI;
    public ProtoVisualElement? UsageGUI;
    /// <summary>
    /// Errors and warnings have the same type and differ only by the list they stand in, so moving
    /// a requirement changes its severity.
    /// </summary>
    public List<Requirement>? ValidationErrors;
    public List<Requirement>? ValidationWarnings;

    /// <summary>
    /// ProtoNodeEditor has no ProtoName of its own, and names aren't inherited, so
    /// ProtoNameAttribute.Of gives an empty list for it.
    /// </summary>
    public static new readonly StoredMembers<ProtoNodeEditor> Stored = new(ProtoUX.Stored)
    {
        { "ExtensionGUI", editor => ref editor.ExtensionGUI },
        { "GenerateCVML", editor => ref editor.GenerateCVML },
        { "InputGUI", editor => ref editor.InputGUI },
        { "OutputGUI", editor => ref editor.OutputGUI },
        { "Path", editor => ref editor.Path },
        { "TitleGUI", editor => ref editor.TitleGUI },
        { "UsageGUI", editor => ref editor.UsageGUI },
        { "ValidationErrors", editor => ref editor.ValidationErrors },
        { "ValidationWarnings", editor => ref editor.ValidationWarnings },
    };

    protected override StoredMembers Members => Stored;
}

/// <summary>Adds an element to a panel of a story editor. Without one it does nothing.</summary>
[ProtoName("add_ui_element", "add_control")]
public class AddUIElementEffect : Effect
{
    /// <summary>
    /// Held as a definition, whereas To is an expression that has to be evaluated to give the
    /// target.
    /// </summary>
    public ProtoVisualElement? Element;
    public Expression? To;

    public static new readonly StoredMembers<AddUIElementEffect> Stored = new(Effect.Stored)
    {
        { "Element", effect => ref effect.Element },
        { "To", effect => ref effect.To },
    };

    protected override StoredMembers Members => Stored;
}
