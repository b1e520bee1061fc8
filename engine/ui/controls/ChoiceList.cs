using System;
using System.Collections.Generic;
using System.Numerics;
using Stage.Input;
using Stage.Text;

namespace Stage.UI;

/// <summary>
/// One of several texts, chosen from a list that opens above everything and closes on a press outside of it. The value is the choice's
/// index among the options.
/// </summary>
public class ChoiceList : ValueControl<int>, IClickHandler
{
    private const int ListOrder = 30000;

    private SceneObject? _list, _cover;

    [Authored]
    public List<string> Options { get; set; } = [];

    /// <summary>The chosen option; empty where there is none.</summary>
    public string ChosenText => Value < Options.Count ? Options[Value] : "";

    /// <summary>Shows the choice.</summary>
    [Authored]
    public MeshText? Caption { get => Read(field); set => Adjust(ref field, value); }

    /// <summary>
    /// An inactive object that is copied when the list opens. The first toggle in it becomes one for each option, with the option's text
    /// in its first mesh text.
    /// </summary>
    [Authored]
    public RectTransform? ListTemplate { get; set; }

    public bool IsOpen => _list != null;

    /// <summary>Takes away all options.</summary>
    public void Clear()
    {
        Options.Clear();
        ShowValue();
    }

    public void Add(params IEnumerable<string> options)
    {
        Options.AddRange(options);
        ShowValue();
    }

    public void Open()
    {
        if (IsOpen || !IsActiveAndEnabled || ListTemplate == null || Canvas is not { } canvas) return;
        _cover = Cover(canvas.Root);
        _list = ListTemplate.SceneObject.Copy(ListTemplate.Parent);
        LeaveMasks((RectTransform)_list.Transform, canvas.Root);
        Raise(_list, ListOrder + 1);
        if (_list.GetBelow<Toggle>(includeInactive: true) is { } first) Fill(first);
        _list.SetActive(true);
    }

    public void Close()
    {
        _list?.Destroy();
        _cover?.Destroy();
        (_list, _cover) = (null, null);
    }

    public virtual void OnPointerClick(PointerData data)
    {
        if (IsInteractable && data.Button == MouseButton.Left) Open();
    }

    protected override int Limit(int value) => Math.Clamp(value, 0, Math.Max(Options.Count - 1, 0));

    protected override void Show(int value)
    {
        if (Caption != null) Caption.Text = ChosenText;
    }

    private protected override void SwitchOff()
    {
        Close();
        base.SwitchOff();
    }

    /// <summary>Takes the presses that miss the list.</summary>
    private SceneObject Cover(Canvas canvas)
    {
        var cover = new SceneObject("Cover", rectangle: true);
        var area = (RectTransform)cover.Transform;
        area.SetParent(canvas.Transform, keepWorld: false);
        (area.AnchorMin, area.AnchorMax, area.SizeDelta) = (Vector2.Zero, Vector2.One, Vector2.Zero);
        cover.Add<Image>().Colour = Colour.Clear;
        cover.Add<EventTrigger>().Add(PointerEventKind.Down, _ => Close());
        Raise(cover, ListOrder);
        return cover;
    }

    /// <summary>The masks around the control would cut off its list.</summary>
    private static void LeaveMasks(RectTransform list, Canvas canvas)
    {
        (Vector2 size, Vector3 position) = (list.Size, list.Position);
        list.SetParent(canvas.Transform);
        list.SetSize(Axis.Horizontal, size.X);
        list.SetSize(Axis.Vertical, size.Y);
        list.Position = position;
    }

    private static void Raise(SceneObject element, int order)
    {
        Canvas canvas = element.Get<Canvas>() ?? element.Add<Canvas>();
        (canvas.OverridesSorting, canvas.SortingOrder) = (true, order);
    }

    private void Fill(Toggle first)
    {
        Transform content = first.Transform.Parent!;
        if (content.SceneObject.Get<LayoutGroup>() is null) content.SceneObject.Add<ColumnLayout>().ExpandsWidth = true;
        for (int i = 0; i < Options.Count; i++)
        {
            int choice = i;
            Toggle option = i == 0 ? first : first.Copy(content);
            if (option.SceneObject.GetBelow<MeshText>(includeInactive: true) is { } text) text.Text = Options[i];
            option.SetSilently(i == Value);
            option.OnChange.RemoveAll();
            option.OnChange.Add(_ => Choose(choice));
        }

        first.SceneObject.SetActive(Options.Count > 0);
    }

    private void Choose(int option)
    {
        Close();
        Value = option;
    }
}
