using System;
using System.Collections.Generic;
using System.Numerics;
using Stage.Input;
using Stage.Text;

namespace Stage.UI;

/// <summary>One of several texts, chosen from a list that opens above everything and closes on a press outside of it.</summary>
public class ChoiceList : Control, IClickHandler
{
    private const int ListOrder = 30000;

    private int _value;
    private SceneObject? _list, _cover;

    [Authored]
    public List<string> Options { get; set; } = [];

    /// <summary>The place of the choice among the options.</summary>
    [Authored]
    public int Value
    {
        get => Read(Math.Clamp(_value, 0, Math.Max(Options.Count - 1, 0)));
        set
        {
            int before = Value;
            SetSilently(value);
            Announce(OnChange, before, Value);
        }
    }

    /// <summary>The chosen option; empty where there is none.</summary>
    public string ChosenText => Value < Options.Count ? Options[Value] : "";

    /// <summary>Shows the choice.</summary>
    [Authored]
    public MeshText? Caption
    {
        get => Read(field);
        set
        {
            if (Change(ref field, value)) ShowChoice();
        }
    }

    /// <summary>
    /// An inactive object that is copied when the list opens. The first toggle in it becomes one for each option, with the option's text
    /// in its first mesh text.
    /// </summary>
    [Authored]
    public RectTransform? ListTemplate { get; set; }

    public bool IsOpen => _list != null;

    [Authored]
    public SceneEvent<int> OnChange { get; set; } = new();

    /// <summary>Takes away all options.</summary>
    public void Clear()
    {
        Options.Clear();
        ShowChoice();
    }

    public void Add(params IEnumerable<string> options)
    {
        Options.AddRange(options);
        ShowChoice();
    }

    /// <summary>Changes the choice without an event.</summary>
    public void SetSilently(int value)
    {
        if (Change(ref _value, value)) ShowChoice();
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

    private protected override void SwitchOn()
    {
        base.SwitchOn();
        ShowChoice();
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
        var place = (RectTransform)cover.Transform;
        place.SetParent(canvas.Transform, keepWorld: false);
        (place.AnchorMin, place.AnchorMax, place.SizeDelta) = (Vector2.Zero, Vector2.One, Vector2.Zero);
        cover.Add<Image>().Colour = Colour.Clear;
        cover.Add<EventTrigger>().Add(PointerEventKind.Down, _ => Close());
        Raise(cover, ListOrder);
        return cover;
    }

    /// <summary>Whatever cuts off the control would cut off its list too.</summary>
    private static void LeaveMasks(RectTransform list, Canvas canvas)
    {
        (Vector2 size, Vector3 place) = (list.Size, list.Position);
        list.SetParent(canvas.Transform);
        list.SetSize(Axis.Horizontal, size.X);
        list.SetSize(Axis.Vertical, size.Y);
        list.Position = place;
    }

    private static void Raise(SceneObject element, int order)
    {
        Canvas canvas = element.Get<Canvas>() ?? element.Add<Canvas>();
        (canvas.OverridesSorting, canvas.SortingOrder) = (true, order);
    }

    private void Fill(Toggle first)
    {
        Transform place = first.Transform.Parent!;
        if (place.SceneObject.Get<LayoutGroup>() is null) place.SceneObject.Add<ColumnLayout>().ExpandsWidth = true;
        for (int i = 0; i < Options.Count; i++)
        {
            int choice = i;
            Toggle option = i == 0 ? first : first.Copy(place);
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

    private void ShowChoice()
    {
        if (SceneObject.IsLive && Caption != null) Caption.Text = ChosenText;
    }
}
