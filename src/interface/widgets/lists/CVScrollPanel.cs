using System;
using System.Collections;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using Corvane.Kelvar.UI;
using Stage;
using Stage.UI;

namespace CV.Praxel;

/// <summary>
/// A list of any length in a scroll view. It has as many copies of its template as can be seen and a few more, and hands them from item to
/// item while the player scrolls. Items fill lines, as many as fit side by side.
/// </summary>
public partial class CVScrollPanel : CVWidget
{
    /// <summary>Lines beyond those that the view shows at once.</summary>
    private const int Slack = 2;

    /// <summary>How often new sizes are followed before the next frame goes on with them.</summary>
    private const int MaxRounds = 8;

    /// <summary>
    /// The copies of the template. A copy shows the items whose index, divided by the number of copies, leaves the copy's place in this
    /// list as the rest.
    /// </summary>
    private readonly List<ItemCopy> _copies = [];

    private IList _data = Array.Empty<object>();
    private SceneObject? _prefab;
    private Action<SceneObject, object?>? _setupObjectFunction;

    /// <summary>The setup callback may move the view itself.</summary>
    private bool _updating;

    /// <summary>The setup callback may also change the list: then the copies are filled once more.</summary>
    private bool _isForgotten;

    /// <summary>Where the view lay when all that is in it was filled; null if that was never done, or failed.</summary>
    private float? _filledAt;

    /// <summary>The action may scroll, too.</summary>
    private bool _isActing;

    [Authored]
    public ScrollView? ScrollRect { get; set; }

    /// <summary>The content of the scroll view.</summary>
    [Authored]
    public RectTransform? ContentPanel { get; set; }

    /// <summary>The scale of each item.</summary>
    [Authored]
    public float ScaleModifier { get; set; } = 1;

    [Authored]
    public float LeftBorder { get; set; }

    [Authored]
    public float RightBorder { get; set; }

    [Authored]
    public float TopBorder { get; set; }

    [Authored]
    public float BottomBorder { get; set; }

    [Authored]
    public float XSpacing { get; set; }

    [Authored]
    public float YSpacing { get; set; }

    /// <summary>Whether a vertical list works its borders out so that the columns lie in the middle.</summary>
    [Authored]
    public bool Center { get; set; }

    /// <summary>Whether all items are as large as the template, whatever they show.</summary>
    [Authored]
    public bool FixedChildSize { get; set; }

    /// <summary>Whether the lines are columns, and the list moves sideways.</summary>
    [Authored]
    public bool Horizontal { get; set; } = true;

    /// <summary>Whether items are as wide as the view. A vertical list then has one column.</summary>
    [Authored]
    public bool FitToWidth { get; set; }

    /// <summary>Seen while the list has nothing to show.</summary>
    [Authored]
    public SceneObject? WhenEmptyGameObject { get; set; }

    public Action? ActionToPerformOnUpdateScroll { get; set; }

    /// <summary>Shows other data, from the beginning. The template of the first call stays.</summary>
    /// <param name="setupCallback">Fills a copy with an element, each time that it gets another one.</param>
    public void Setup<TComponent, TData>(TComponent pattern, IEnumerable<TData>? data, Action<TComponent, TData>? setupCallback) where TComponent : Component
    {
        _setupObjectFunction = setupCallback is null ? null : (copy, element) => setupCallback(copy.Get<TComponent>()!, (TData)element!);
        _data = data as IList ?? (data ?? []).ToList();
        if (_prefab is not { IsAlive: true })
        {
            _prefab = pattern.SceneObject.Copy(ContentPanel);
            _prefab.SetActive(true);
            if (_prefab.Transform is RectTransform shape) Layout.Rebuild(shape);
        }

        _places = [];
        if (ScrollRect is not { IsAlive: true } view || ContentPanel is not { IsAlive: true } content) return;
        if (_prefab.Transform is not RectTransform template) return;
        template.SetParent(view.Transform);
        _prefab.SetActive(false);
        Forget();
        // The view may lie in a row or column that isn't laid out yet.
        Layout.Update();
        (content.AnchorMin, content.AnchorMax, content.Pivot, content.AnchoredPosition) = (new(0, 1), new(0, 1), new(0, 1), Vector2.Zero);
        Measure();
        Fill();
    }

    public void ScrollToIndex(int index, bool performScrollAction)
    {
        if (index < 0 || index >= _places.Length || ScrollRect is not { IsAlive: true } view) return;
        // Twice, since items that come into view may turn out to have another size.
        for (int i = 0; i < 2; i++)
        {
            Fill(index);
            if (index >= _places.Length) return;
            // While the copies are filled, the item may have none.
            Vector3 place = ContentPanel!.ToWorldPoint(new Vector3(CentreOf(index), 0));
            (Vector2 now, Vector2 there) = (view.NormalizedPosition, view.GetTargetNormalizedPosition(place));
            view.NormalizedPosition = Horizontal ? now with { X = there.X } : now with { Y = there.Y };
            UpdateFromScroll(performScrollAction && i == 1);
        }
    }

    public void ScrollToItem(object? element, bool performScrollAction) => ScrollToIndex(_data.IndexOf(element), performScrollAction);

    public void ScrollToEnd() => ScrollToIndex(_data.Count - 1, true);

    /// <summary>Fills the copies again, for elements that have changed.</summary>
    /// <param name="rebuild">True changes nothing.</param>
    public void Refresh(bool rebuild)
    {
        if (rebuild) return;
        Forget();
        Fill();
    }

    /// <summary>Shows what has changed from an index on, and leaves the view where it is.</summary>
    /// <param name="data">None keeps the data.</param>
    public void UpdateBelow(int index_, IList? data)
    {
        ArgumentOutOfRangeException.ThrowIfLessThan(index_, 1);
        _data = data ?? _data;
        Measure();
        Refresh(false);
    }

    /// <summary>The components of that type that the items have now, in the order of the hierarchy.</summary>
    public List<T> GetChildren<T>() where T : class => ContentPanel is not { IsAlive: true } content
        ? []
        : [.. content.Children.Select(static child => child.SceneObject.Get<T>()).OfType<T>()];

    /// <summary>A view that moves without a velocity was moved by code.</summary>
    protected override void WhenStarted() => ScrollRect?.OnChange.Add(_ => UpdateFromScroll(ScrollRect.Velocity != Vector2.Zero));

    /// <summary>Windows change, and texts and pictures come late.</summary>
    protected override void EachFrame()
    {
        if (_places.Length == 0 || _updating || ScrollRect is not { IsAlive: true } view) return;
        if (view.Viewport!.Size != _viewSize)
        {
            Measure();
            Refresh(false);
            return;
        }

        // A callback has moved the view or failed, or the content has become shorter.
        if (Offset != _filledAt) Fill();
        if (FixedChildSize) return;
        int changed = int.MaxValue;
        foreach (ItemCopy copy in _copies)
        {
            if (NoteSize(copy)) changed = Math.Min(changed, copy.Index);
        }

        if (changed == int.MaxValue) return;
        Arrange(changed);
        Fill();
    }

    private void UpdateFromScroll(bool performScrollAction)
    {
        if (_updating || !SceneObject.IsActiveInHierarchy) return;
        TooltipManager.HideCurrentTooltip();
        if (performScrollAction && !_isActing)
        {
            _isActing = true;
            Guarded.Raise(ActionToPerformOnUpdateScroll);
            _isActing = false;
        }

        Fill();
    }

    /// <summary>Gives the copies to the items in view, and to those around them.</summary>
    /// <param name="wanted">An item that has to be among them, in place of those in view.</param>
    private void Fill(int? wanted = null)
    {
        if (_updating || _places.Length == 0) return;
        (_updating, _filledAt) = (true, null);
        try
        {
            float start = Offset;
            // New sizes can bring others into view.
            for (int i = 0; i < MaxRounds && _places.Length > 0 && FillOnce(wanted) is < int.MaxValue and int changed; i++)
            {
                Arrange(changed);
                start = Offset;
            }

            if (wanted is null) _filledAt = start;
        }
        finally
        {
            _updating = false;
        }
    }

    /// <summary>The first index with another size than before.</summary>
    private int FillOnce(int? wanted)
    {
        (int first, int last) = wanted is { } index ? (index, index) : FindVisible();
        if (last - first >= _copies.Count) SetCopyCount(last - first + 1);
        int spare = _copies.Count - (last - first + 1), start = Math.Clamp(first - spare / 2, 0, _places.Length - _copies.Count), changed = int.MaxValue;
        _isForgotten = false;
        for (int i = start; i < Math.Min(start + _copies.Count, _places.Length); i++)
        {
            ItemCopy copy = _copies[i % _copies.Count];
            if (copy.Index == i) continue;
            copy.Index = i;
            Place(copy);
            _setupObjectFunction?.Invoke(copy.Place.SceneObject, _data[i]);
            if (FixedChildSize || _isForgotten) continue;
            Layout.Rebuild(copy.Place);
            if (NoteSize(copy)) changed = Math.Min(changed, i);
        }

        return _isForgotten ? 0 : changed;
    }

    private void Forget()
    {
        _isForgotten = true;
        foreach (ItemCopy copy in _copies) copy.Index = -1;
    }

    private void SetCopyCount(int count)
    {
        if (count == _copies.Count) return;
        for (int i = _copies.Count - 1; i >= count; i--)
        {
            SceneObject surplus = _copies[i].Place.SceneObject;
            surplus.Transform.SetParent(null);
            surplus.Destroy();
            _copies.RemoveAt(i);
        }

        while (_copies.Count < count)
        {
            SceneObject copy = _prefab!.Copy(ContentPanel);
            copy.SetActive(true);
            _copies.Add(new ItemCopy((RectTransform)copy.Transform));
        }

        Forget();
    }

    private sealed class ItemCopy(RectTransform place)
    {
        public RectTransform Place { get; } = place;

        /// <summary>The index of the element that the copy shows; -1 for none.</summary>
        public int Index { get; set; } = -1;
    }
}
