/*
 * Defines the labels, choices, ports and buttons of an editor's interface as plain data. A control
 * with members of its own extends its base's table in a new Stored and returns that from Members.
 * The static tables only hide one another, so it is the override of Members that leads code
 * holding a base type to the right one.
 */
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra.Editor;

[ProtoName("label")]
public class ProtoLabel : ProtoVisualElement;

[ProtoName("checkbox")]
public class ProtoToggle : ProtoVisualElement;

[ProtoName("radio_group")]
public class ProtoRadioGroup : ProtoVisualElement;

[ProtoName("radio_grid")]
public class ProtoRadioGrid : ProtoVisualElement
{
    /// <summary>
    /// An expression and not a number, so the count depends on the scope in which it is evaluated.
    /// </summary>
    public Expression? ChoiceCount;

    public static new readonly StoredMembers<ProtoRadioGrid> Stored = new(ProtoVisualElement.Stored, joinsBase: true)
    {
        { "ChoiceCount", grid => ref grid.ChoiceCount },
    };

    protected override StoredMembers Members => Stored;
}

[ProtoName("popup_window")]
public class ProtoPopupWindow : ProtoVisualElement;

[ProtoName("input_port")]
public class ProtoInputPort : ProtoVisualElement
{
    /// <summary>
    /// Declared again in ProtoOutputPort, as the two ports share no base class for it. A change
    /// meant for both has to be made twice.
    /// </summary>
    public Expression? HidePortName;

    public static new readonly StoredMembers<ProtoInputPort> Stored = new(ProtoVisualElement.Stored, joinsBase: true)
    {
        { "HidePortName", port => ref port.HidePortName },
    };

    protected override StoredMembers Members => Stored;
}

[ProtoName("output_port")]
public class ProtoOutputPort : ProtoVisualElement
{
    public Expression? HidePortName;

    public static new readonly StoredMembers<ProtoOutputPort> Stored = new(ProtoVisualElement.Stored, joinsBase: true)
    {
        { "HidePortName", port => ref port.HidePortName },
    };

    protected override StoredMembers Members => Stored;
}

[ProtoName("button")]
public class ProtoButton : ProtoVisualElement
{
    /// <summary>
    /// The table of ProtoIconButton starts from this class's table, so an entry added here reaches
    /// icon buttons too.
    /// </summary>
    public List<IExecutable>? Effects;

    public static new readonly StoredMembers<ProtoButton> Stored = new(ProtoVisualElement.Stored, joinsBase: true)
    {
        { "Effects", button => ref button.Effects },
    };

    protected override StoredMembers Members => Stored;
}

/// <summary>
/// Is a ProtoButton to C# type checks, but its script names are its own: "button" isn't among them.
/// </summary>
[ProtoName("icon_button")]
public class ProtoIconButton : ProtoButton
{
    public Expression? Icon;

    public static new readonly StoredMembers<ProtoIconButton> Stored = new(ProtoButton.Stored)
    {
        { "Icon", button => ref button.Icon },
    };

    protected override StoredMembers Members => Stored;
}

[ProtoName("popup_button")]
public class ProtoPopupButton : ProtoVisualElement
{
    /// <summary>
    /// Choices and Format are expressions, while Effects is a list of executables. The popup icon
    /// button gets all three through its base table.
    /// </summary>
    public Expression? Choices;
    public List<IExecutable>? Effects;
    public Expression? Format;

    public static new readonly StoredMembers<ProtoPopupButton> Stored = new(ProtoVisualElement.Stored, joinsBase: true)
    {
        { "Choices", button => ref button.Choices },
        { "Effects", button => ref button.Effects },
        { "Format", button => ref button.Format },
    };

    protected override StoredMembers Members => Stored;
}

[ProtoName("popup_icon_button")]
public class ProtoPopupIconButton : ProtoPopupButton
{
    public Expression? Icon;

    /// <summary>
    /// Lists Icon alone, because the entries for Choices, Effects and Format come with
    /// ProtoPopupButton.Stored.
    /// </summary>
    public static new readonly StoredMembers<ProtoPopupIconButton> Stored = new(ProtoPopupButton.Stored)
    {
        { "Icon", button => ref button.Icon },
    };

    protected override StoredMembers Members => Stored;
}
