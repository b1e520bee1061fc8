using System;
using System.Numerics;
using CV.Core;
using CV.Ivra;
using Stage;
using Stage.UI;

namespace CV.Praxel;

/// <summary>
/// Lays marks across a bar, at even distances. Its first child is the first mark, and the template of the others. Offered to stories.
/// </summary>
public class GraduatedProgressBar : InspectableBehaviour
{
    /// <summary>Marks that are closer are no marks any more: some are left out.</summary>
    private const float LeastDistance = 2;

    private static readonly ScriptMembers<GraduatedProgressBar> _members = new ScriptMembers<GraduatedProgressBar>()
        .Kept("context", it => Context.Create().SetNamedEffect<float, float, int>("setup_marks", it.SetupMarks, "spacing", "thickness", "large_interval"));

    private float _spacing, _thickness, _prevWidth;
    private int _largeInterval;
    private bool _dirty;

    protected override ScriptMembers Members => _members;

    /// <param name="spacing">In shares of the width.</param>
    /// <param name="largeInterval">Each mark of this number is as high as the bar; 0 for none.</param>
    public void SetupMarks(float spacing, float thickness, int largeInterval)
    {
        (_spacing, _thickness, _largeInterval) = (spacing, thickness, largeInterval);
        _dirty = !SceneObject.IsActiveInHierarchy;
        if (_dirty || Transform is not RectTransform bar) return;
        int count = 0;
        if (spacing > 0 && bar.Children is [RectTransform template, ..])
        {
            (float width, float height) = (bar.Size.X, bar.Size.Y);
            _prevWidth = width;
            float step = width * spacing;
            step *= MathF.Max(1, MathF.Ceiling(LeastDistance / step));
            // A share that scripts give, such as 0.2, comes out a little smaller: the bar's end gets no mark for that.
            for (float x = step; width - x > 0.1f && float.IsFinite(step); x = step * (count + 1))
            {
                var mark = (RectTransform)(count < bar.Children.Count ? bar.Children[count] : template.SceneObject.Copy(bar).Transform);
                mark.SceneObject.SetActive(true);
                count++;
                bool isLarge = largeInterval >= 1 && count % largeInterval == 0;
                mark.AnchoredPosition = mark.AnchoredPosition with { X = x };
                mark.SetSize(Axis.Horizontal, thickness);
                mark.SetSize(Axis.Vertical, isLarge ? height : height / 2);
            }
        }

        for (int i = count; i < bar.Children.Count; i++) bar.Children[i].SceneObject.SetActive(false);
    }

    protected override void WhenEnabled()
    {
        if (_dirty) SetupMarks(_spacing, _thickness, _largeInterval);
    }

    protected override void AfterFrame()
    {
        if (_dirty) SetupMarks(_spacing, _thickness, _largeInterval);
        else if (Transform is RectTransform bar && bar.Size.X != _prevWidth) (_prevWidth, _dirty) = (bar.Size.X, true);
    }
}
