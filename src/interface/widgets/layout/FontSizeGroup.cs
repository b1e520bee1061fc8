using System.Collections.Generic;
using System.Linq;
using Stage;
using Stage.Text;

namespace CV.Praxel;

/// <summary>Gives several labels the largest font size at which the text of each fits in. Offered to stories.</summary>
public class FontSizeGroup : ScriptBehaviour
{
    private readonly List<MeshText> _autoSizeElements = [];

    /// <summary>The label that measures texts. It is as large as the others, with the same limits for its size, and not seen.</summary>
    [Authored]
    private MeshText? _sizedTextBox;

    /// <summary>0 where there is nothing to measure.</summary>
    public static float GetMinFontSize(MeshText? measuringLabel, IEnumerable<string?> labels)
    {
        if (measuringLabel is not { IsAlive: true } measuring) return 0;
        string?[] texts = [.. labels];
        if (texts.Length == 0) return measuring.FontSize;
        measuring.AutoSize = true;
        float smallest = 0;
        foreach (string? text in texts)
        {
            if (string.IsNullOrEmpty(text)) continue;
            measuring.Text = text;
            float size = measuring.ChosenFontSize;
            if (size > 0 && (smallest == 0 || size < smallest)) smallest = size;
        }

        return smallest;
    }

    /// <summary>The size that the label is drawn with.</summary>
    public static float GetUpdatedFontSize(MeshText? label) => label is not { IsAlive: true } ? 0 : label.AutoSize ? label.ChosenFontSize : label.FontSize;

    public float GetMinFontSize(IEnumerable<string?> labels) => GetMinFontSize(_sizedTextBox, labels);

    public void AddElement(MeshText? label)
    {
        if (label is { IsAlive: true } && !_autoSizeElements.Contains(label)) _autoSizeElements.Add(label);
    }

    public void RemoveElement(MeshText? label)
    {
        if (label is not null) _autoSizeElements.Remove(label);
    }

    public void AutoSizeElements() => AutoSize(_autoSizeElements);

    /// <summary>Where no size is found, because all texts are empty, the labels stay as they are.</summary>
    public void AutoSize(List<MeshText> labels)
    {
        labels.RemoveAll(static label => label is not { IsAlive: true });
        if (labels.Count == 0 || GetMinFontSize(labels.Select(static label => label.Text)) is not (> 0 and var size)) return;
        foreach (MeshText label in labels) (label.AutoSize, label.FontSize) = (false, size);
    }
}

/// <summary>Puts the label on its object into a group while it is enabled.</summary>
public class FontSizeGroupElement : ScriptBehaviour
{
    [Authored]
    private FontSizeGroup? _group;

    private MeshText? _label;

    protected override void WhenEnabled() => _group?.AddElement(_label = SceneObject.Get<MeshText>());

    protected override void WhenDisabled() => _group?.RemoveElement(_label);
}
