/*
 * Draws integer data sets as grouped bars with two axes, a label below each group and labels for
 * the lowest and highest value. Setup runs once the widget starts, and whoever holds the chart
 * fills in the data and calls Draw. Draw clears the last drawing, then places labels, bars and
 * axes as children of the chart's own rectangle. The bars share one scale, which is worked out
 * from the shown sets before the first bar is placed.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using CV.Praxel;
using Stage;
using Stage.Drawing;
using Stage.Text;
using Stage.UI;

namespace Corvane.Kelvar.UI;

/// <summary>An option that shows numbers as bars: a group for each entry, and in it a bar for each set.</summary>
public class ChartWidget : ScriptBehaviour
{
    /// <summary>
    /// Children with these names outlast the clearing in Draw, so the label template is still there
    /// for the next drawing.
    /// </summary>
    private static readonly HashSet<string> _kept = ["Label", "Checkbox"];

    public float TopMargin = 20, BottomMargin = 20, LeftMargin = 10, RightMargin = 10;
    public float BarWidth = 3, Spacing = 1;

    /// <summary>How much higher each bar is than its value says, so that a 0 can be seen.</summary>
    public float BarValueBias = 1;

    public string? ChartName;

    /// <summary>Both stand below the chart's object, under the name "Label".</summary>
    public MeshText? MinValueLabel, MaxValueLabel;

    /// <summary>Bit by bit, which sets are shown.</summary>
    public int Filters;

    /// <summary>
    /// Assigned at the start of Draw. The other drawing methods rely on it, so Draw has to come
    /// first.
    /// </summary>
    private RectTransform _chartTransform = null!;
    /// <summary>
    /// The label of the option row around the chart, looked up on start. It stays null when the
    /// parent has no OptionsWidget, and then no title is written.
    /// </summary>
    private MeshText? _chartLabel;
    private float _maxValue;

    public Action<ChartWidget>? Setup { get; set; }

    public List<List<int>> DataSets { get; set; } = [];

    /// <summary>The colour of each set.</summary>
    public List<Colour> Colors { get; set; } = [];

    /// <summary>The name of each entry.</summary>
    public List<string> GroupNames { get; set; } = [];

    /// <summary>
    /// The room for one group's bars: 2 sets at 3 + 1 take 8. Hidden sets count too, so the groups
    /// keep their places when Filters changes.
    /// </summary>
    private float Slots => (BarWidth + Spacing) * DataSets.Count;

    private float Width => (_chartTransform.Parent as RectTransform ?? _chartTransform).Size.X;

    public void Draw()
    {
        _chartTransform = (RectTransform)Transform;
        // Copied to a list first, so that destroying children can't disturb the walk over them.
        foreach (Transform child in _chartTransform.Children.Where(static child => !_kept.Contains(child.SceneObject.Name)).ToList())
            child.SceneObject.Destroy();
        GuiHelper.SetTextSafe(MinValueLabel, "0");
        GuiHelper.SetTextSafe(MaxValueLabel, "0");
        if (DataSets.Count > 0) DrawData();
        DrawAxes();
    }

    public void DrawLine(Vector2 anchorPosition, Vector2 sizeDelta, Colour color)
    {
        var line = new SceneObject("", rectangle: true);
        var place = (RectTransform)line.Transform;
        place.SetParent(_chartTransform, false);
        (place.AnchorMin, place.AnchorMax, place.Pivot) = (Vector2.Zero, Vector2.Zero, Vector2.Zero);
        (place.AnchoredPosition, place.SizeDelta) = (anchorPosition, sizeDelta);
        line.Add<Image>().Colour = color;
    }

    public void DrawAxes()
    {
        // One unit below the bars' foot, so that the horizontal line, 1 high, ends where the bars
        // begin.
        var corner = new Vector2(LeftMargin, BottomMargin - 1);
        DrawLine(corner, new(Width - LeftMargin - RightMargin, 1), Colour.White);
        DrawLine(corner, new(1, _chartTransform.Size.Y - (TopMargin + BottomMargin)), Colour.White);
    }

    public void DrawLabels()
    {
        // Reads the first set for the number of groups, so there must be at least one; Draw checks
        // this.
        if (MinValueLabel is not { IsAlive: true } template) return;
        float group = GroupWidth(DataSets[0].Count), y = ((RectTransform)template.Transform).AnchoredPosition.Y;
        for (int i = 0; i < DataSets[0].Count; i++)
        {
            MeshText label = template.Copy(Transform);
            // A copy that kept the name "Label" would survive the next clearing and pile up.
            label.SceneObject.Name = "";
            label.SceneObject.SetActive(true);
            label.Alignment = TextAlignment.MiddleCenter;
            label.Text = GroupNames.ElementAtOrDefault(i) ?? "";
            var place = (RectTransform)label.Transform;
            place.Pivot = new(0.5f);
            // With a width of 210, 2 sets and 4 entries, a group is (210 - 8 - 10) / 4 = 48 wide.
            // The first label is then centred at 4 + 24 + 10 = 38, the second at 86.
            place.AnchoredPosition = new(MathF.Floor(Slots / 2 + group / 2 + group * i + LeftMargin), MathF.Floor(y - BottomMargin / 2));
        }
    }

    public void DrawDataSet(int setIndex, List<int> dataSet, Colour color)
    {
        // The group width comes from this set's own count, so bars line up with the labels when
        // the set is as long as the first one.
        float group = GroupWidth(dataSet.Count), height = _chartTransform.Size.Y - (TopMargin + BottomMargin);
        for (int i = 0; i < dataSet.Count; i++)
        {
            float x = MathF.Floor((BarWidth + Spacing) * setIndex + group / 2 + group * i + LeftMargin);
            // A highest value of 0 would divide by zero, so the share is 0 then. With a height of
            // 100 and a maximum of 8, a 4 gives a bar of 1 + 50 = 51.
            float share = _maxValue > 0 ? dataSet[i] / _maxValue : 0;
            DrawLine(new(x, BottomMargin), new(BarWidth - Spacing, MathF.Floor(BarValueBias + height * share)), color);
        }
    }

    protected override void WhenStarted()
    {
        // The program may draw at once.
        _chartLabel = Transform.Parent?.SceneObject.Get<OptionsWidget>()?.Label;
        Setup?.Invoke(this);
    }

    /// <summary>
    /// For 0 groups the result isn't a usable number, but the loops that would use it don't run.
    /// </summary>
    private float GroupWidth(int groups) => (Width - Slots - LeftMargin) / groups;

    private void DrawData()
    {
        if (_chartLabel is { IsAlive: true } title)
        {
            title.Text = ChartName ?? "";
            var place = (RectTransform)title.Transform;
            place.SizeDelta = place.SizeDelta with { X = _chartTransform.Size.X };
        }

        DrawLabels();
        // Filters of 5 shows sets 0 and 2. The limit is 32 because a shift of an int by 32 wraps
        // round to bit 0.
        int[] shown = [.. Enumerable.Range(0, Math.Min(DataSets.Count, 32)).Where(set => (Filters >> set & 1) != 0)];
        // Before any bar, or the sets would have scales of their own.
        int[] values = [0, .. shown.SelectMany(set => DataSets[set])];
        // The 0 put in front keeps Max from throwing when no set is shown, and makes the scale
        // start at 0 or below.
        _maxValue = values.Max();
        // The place follows the order among the shown sets, the colour the set's own index: with
        // sets 0 and 2 shown, set 2 stands second but keeps its colour.
        for (int i = 0; i < shown.Length; i++) DrawDataSet(i, DataSets[shown[i]], Colors.Count > shown[i] ? Colors[shown[i]] : Colour.White);
        ShowLabel(MinValueLabel, values.Min());
        ShowLabel(MaxValueLabel, Math.Max(1, _maxValue));
    }

    private static void ShowLabel(MeshText? label, float value)
    {
        label.SetGameObjectActive(true);
        GuiHelper.SetTextSafe(label, value);
    }
}
