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
    public List<string> Options
    {
        get;
        set
        {
            if (Change(ref field, value)) ShowValue();
        }
    } = [];

    /// <summary>The chosen option; empty where there is none.</summary>
    public string ChosenText => Value < Options.Count ? Options[Value] : "";

    /// <summary>Shows the choice.</summary>
    [Authored]
    public MeshText? Caption { get => Read(field); set => Adjust(ref field, value); }

    /// <summary>
    /// An inactive object that is copied when the list opens. The first toggle in it becomes one for each option, with the option's text
    /// in its first mesh text. Where the screen has no room for the list, it opens on the other side of the control, and scrolls.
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
        var screen = (RectTransform)canvas.Root.Transform;
        _cover = Cover(screen);
        RectTransform list = ListTemplate.Copy(ListTemplate.Parent);
        _list = list.SceneObject;
        LeaveMasks(list, screen);
        if (_list.GetBelow<Toggle>(includeInactive: true) is { } first) Fill(first);
        _list.SetActive(true);
        Layout.Rebuild(list);
        _list = FitIn(list, screen).SceneObject;
        Raise(_list, ListOrder + 1);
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
    private SceneObject Cover(RectTransform screen)
    {
        var cover = new SceneObject("Cover", rectangle: true);
        var area = (RectTransform)cover.Transform;
        area.SetParent(screen, keepWorld: false);
        (area.AnchorMin, area.AnchorMax, area.SizeDelta) = (Vector2.Zero, Vector2.One, Vector2.Zero);
        cover.Add<Image>().Colour = Colour.Clear;
        cover.Add<EventTrigger>().Add(PointerEventKind.Down, _ => Close());
        Raise(cover, ListOrder);
        return cover;
    }

    /// <summary>The masks around the control would cut off its list.</summary>
    private static void LeaveMasks(RectTransform list, RectTransform screen)
    {
        (Vector2 size, Vector3 position) = (list.Size, list.Position);
        list.SetParent(screen);
        list.SetSize(Axis.Horizontal, size.X);
        list.SetSize(Axis.Vertical, size.Y);
        list.Position = position;
    }

    /// <summary>Moves the list to where it can be seen. Gives the list, or the view in which it scrolls.</summary>
    private RectTransform FitIn(RectTransform list, RectTransform screen)
    {
        Rect own = PlaceOf(RectTransform), wanted = PlaceOf(list), room = screen.Rect;
        bool opensDown = wanted.Centre.Y < own.Centre.Y;
        float gap = opensDown ? own.Y - wanted.Max.Y : wanted.Y - own.Max.Y;
        // As far from the edge of the screen as from the control.
        float below = own.Y - room.Y - 2 * gap, above = room.Max.Y - own.Max.Y - 2 * gap;
        if (wanted.Height > (opensDown ? below : above)) opensDown = below >= above;
        float height = Math.Min(wanted.Height, Math.Max(below, above) is > 0 and var side ? Math.Min(side, room.Height) : room.Height);
        var corner = new Vector2(wanted.X, opensDown ? own.Y - gap - height : own.Max.Y + gap);
        corner = Vector2.Max(Vector2.Min(corner, room.Max - new Vector2(wanted.Width, height)), room.Min);
        if (height >= wanted.Height)
        {
            list.LocalPosition += new Vector3(corner - wanted.Min, 0);
            return list;
        }

        var view = (RectTransform)new SceneObject("View", rectangle: true).Transform;
        view.SetParent(screen, keepWorld: false);
        view.SetInset(Edge.Left, corner.X - room.X, wanted.Width);
        view.SetInset(Edge.Bottom, corner.Y - room.Y, height);
        Vector2 size = list.Size;
        list.SetParent(view);
        list.Pivot = Vector2.UnitY;
        list.SetInset(Edge.Left, 0, size.X);
        list.SetInset(Edge.Top, 0, size.Y);
        var scroll = view.SceneObject.Add<ScrollView>();
        view.SceneObject.Add<RectMask>();
        (scroll.Content, scroll.Horizontal) = (list, false);
        // The choice is in sight.
        scroll.NormalizedPosition = new Vector2(0, Options.Count > 1 ? 1 - Value / (Options.Count - 1f) : 1);
        if (list.SceneObject.Get<Image>() is not { } paper) return view;
        // The corners of the list stay while it scrolls.
        Image shape = view.SceneObject.Add<Image>();
        (shape.Sprite, shape.Style, shape.BorderScale, shape.Colour) = (paper.Sprite, paper.Style, paper.BorderScale, paper.Colour);
        view.SceneObject.Add<Mask>().ShowsGraphic = false;
        return view;

        Rect PlaceOf(RectTransform element) => ScreenPoints.Surround(element.Rect, element.LocalToWorld * screen.WorldToLocal);
    }

    private void Raise(SceneObject element, int order)
    {
        Canvas canvas = element.Get<Canvas>() ?? element.Add<Canvas>();
        (canvas.OverridesSorting, canvas.SortingOrder, canvas.SnapsToPixels) = (true, order, Canvas is { SnapsToPixels: true });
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
