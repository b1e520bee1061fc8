using CV.Core;
using CV.Ivra;
using Stage.Text;

namespace CV.Praxel;

/// <summary>A text with all that the text engine offers, as scripts see it.</summary>
public partial class MeshTextInspector(MeshText? label) : BehaviourInspector(label)
{
    protected static new readonly ScriptMembers<MeshTextInspector> CommonMembers =
        new ScriptMembers<MeshTextInspector>(BehaviourInspector.CommonMembers)
            .Kept("text", it => it.Label.Expose(label => label.Text, (label, text) => label.Text = text))
            .Kept("font_size", it => it.Label.Expose(label => label.FontSize, (label, size) => label.FontSize = size))
            .Kept("color", it => it.Label.Expose(label => label.Colour, (label, colour) => label.Colour = colour))
            .Kept("outline_width", it => it.Label.Expose(label => label.OutlineWidth, (label, width) => label.OutlineWidth = width))
            .Kept("outline_color", it => it.Label.Expose(label => label.OutlineColour, (label, colour) => label.OutlineColour = colour))
            .Kept("alignment", it => it.Label.Expose(label => label.Alignment, (label, alignment) => label.Alignment = alignment))
            .Kept("page_to_display", it => it.Label.Expose(label => label.PageToDisplay, (label, page) => label.PageToDisplay = page))
            .Kept("gradient", it => it.Label.Expose(label => label.HasGradient, (label, has) => label.HasGradient = has))
            .Kept("gradient_color", it => new CheckedValue<CornerGradient>(it.Label, new VertexGradientInspector(it.Label)));

    protected MeshText? Label => (MeshText?)Value;

    protected override ScriptMembers Members => CommonMembers;

    /// <summary>Other keys die with the label.</summary>
    protected override bool TryGet(object? key, out object? result)
    {
        result = null;
        return Label is { IsAlive: true } && base.TryGet(key, out result);
    }
}

/// <summary>A text in a canvas as scripts see it, with how it is laid out.</summary>
public sealed class MeshTextUIInspector(MeshTextUI? label) : MeshTextInspector(label)
{
    private static readonly ScriptMembers<MeshTextUIInspector> _members = new ScriptMembers<MeshTextUIInspector>(CommonMembers)
        .Kept("page_count", it => it.Label.Expose(label => label.PageCount, 0))
        .Kept("text_info", it => it.Label.Expose(label => label.Info, null));

    protected override ScriptMembers Members => _members;

    /// <summary>All other keys are those of the text's object, which may outlive the text.</summary>
    protected override bool TryGet(object? key, out object? result) => this.ScriptGet("game_object").ScriptTryGet(key, out result);
}
