/*
 * Defines the input fields of an editor's interface, from numbers and texts to vectors and popups.
 * The three number fields share ProtoClampedField for their bounds, while the others derive
 * straight from ProtoVisualElement. Only the text, object and popup fields add entries to the
 * stored members, each with a table and a Members override that must go together.
 */
using CV.Core;

namespace CV.Ivra.Editor;

/// <summary>
/// TValue doesn't type the bounds, which are expressions for every number type. It only sets the
/// closed types apart, so ProtoIntField and ProtoFloatField have no common ProtoClampedField base.
/// </summary>
public abstract class ProtoClampedField<TValue> : ProtoVisualElement
{
    /// <summary>For story tools, like <see cref="MaxValue"/>. They aren't stored.</summary>
    public Expression? MinValue;

    public Expression? MaxValue;
}

[ProtoName("int_field")]
public class ProtoIntField : ProtoClampedField<int>;

[ProtoName("long_field")]
public class ProtoLongField : ProtoClampedField<long>;

[ProtoName("float_field")]
public class ProtoFloatField : ProtoClampedField<float>;

[ProtoName("text_field")]
public class ProtoTextField : ProtoVisualElement
{
    /// <summary>
    /// A plain string, unlike the Expression members of the other fields, so nothing is evaluated
    /// in reading it.
    /// </summary>
    public string? Valid;

    public static new readonly StoredMembers<ProtoTextField> Stored = new(ProtoVisualElement.Stored, joinsBase: true)
    {
        { "Valid", field => ref field.Valid },
    };

    protected override StoredMembers Members => Stored;
}

[ProtoName("color_field")]
public class ProtoColorField : ProtoVisualElement;

[ProtoName("object_field")]
public class ProtoObjectField : ProtoVisualElement
{
    public Expression? ObjectType;

    public static new readonly StoredMembers<ProtoObjectField> Stored = new(ProtoVisualElement.Stored, joinsBase: true)
    {
        { "ObjectType", field => ref field.ObjectType },
    };

    protected override StoredMembers Members => Stored;
}

/// <summary>
/// Not a ProtoClampedField, so code that looks for that type to find the bounds passes the sliders
/// by.
/// </summary>
[ProtoName("slider")]
public class ProtoSlider : ProtoVisualElement;

[ProtoName("min_max_slider")]
public class ProtoMinMaxSlider : ProtoVisualElement;

[ProtoName("slider_int")]
public class ProtoSliderInt : ProtoVisualElement;

[ProtoName("vector2_field")]
public class ProtoVector2Field : ProtoVisualElement;

[ProtoName("vector3_field")]
public class ProtoVector3Field : ProtoVisualElement;

[ProtoName("popup_field")]
public class ProtoPopupField : ProtoVisualElement
{
    /// <summary>
    /// The choices and the selected one have separate expressions, and either may be null without
    /// the other.
    /// </summary>
    public Expression? FormatChoice;
    public Expression? FormatSelected;

    public static new readonly StoredMembers<ProtoPopupField> Stored = new(ProtoVisualElement.Stored, joinsBase: true)
    {
        { "FormatChoice", field => ref field.FormatChoice },
        { "FormatSelected", field => ref field.FormatSelected },
    };

    protected override StoredMembers Members => Stored;
}
