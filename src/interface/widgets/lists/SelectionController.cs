using System;
using System.Collections.Generic;
using System.Linq;
using Stage;
using Stage.UI;

namespace CV.Praxel;

/// <summary>
/// Lets the player choose among the children of its object by clicking them. Anything else that is passed in is left out. Offered to
/// stories.
/// </summary>
public class SelectionController : UIElement, IClickHandler
{
    private bool _groupsAllowInteraction;

    [Authored]
    private SelectionModes _selectionMode;

    [Authored]
    private int _maxItemsSelectable;

    [Authored]
    public bool Interactable { get; set; } = true;

    /// <summary>With what has been chosen and what isn't any more.</summary>
    [Authored]
    public SceneEvent<SelectionsChangedEventData> SelectedItemsChanged { get; set; } = new();

    /// <summary>The first of the chosen ones may be another.</summary>
    [Authored]
    public SceneEvent SelectedItemChanged { get; set; } = new();

    /// <summary>Another mode keeps the first of the chosen ones, if it keeps any.</summary>
    public SelectionModes SelectionMode
    {
        get => _selectionMode;
        set
        {
            if (_selectionMode == value) return;
            _selectionMode = value;
            ForceSelectionModeUpdate();
        }
    }

    /// <summary>How many can be chosen at a time where several can; 0 for none.</summary>
    public int MaxItemsSelectable
    {
        get => _maxItemsSelectable;
        set
        {
            if (_maxItemsSelectable == value) return;
            _maxItemsSelectable = value;
            if (value > 0) SelectItems(SelectedItems.Take(value));
        }
    }

    public bool IsInteractable => Interactable && _groupsAllowInteraction;

    public IEnumerable<SceneObject> SelectedItems { get => [.. Selected]; set => SelectItems(value); }

    public SceneObject? SelectedItem { get => Selected.FirstOrDefault(); set => SelectItems([value]); }

    public void ForceSelectionModeUpdate()
    {
        int kept = _selectionMode switch
        {
            SelectionModes.Modal or SelectionModes.MutuallyExclusive => 1,
            SelectionModes.EventOnly => 0,
            _ => throw new NotImplementedException("Unknown selection mode"),
        };
        if (Selected.Count > kept) Selected.RemoveRange(kept, Selected.Count - kept);
    }

    public void SelectItems(IEnumerable<SceneObject?> selected)
    {
        SceneObject?[] items = [.. selected];
        switch (_selectionMode)
        {
            case SelectionModes.Modal:
                Replace(items);
                break;
            case SelectionModes.MutuallyExclusive:
                if (items is not [.., { } last] || !IsChildItem(last) || Selected.Contains(last)) return;
                SceneObject[] before = [.. Selected];
                Selected.Clear();
                Selected.Add(last);
                Tell([last], before, isFirstAnother: true);
                break;
            default:
                Tell(items.Where(IsChildItem)!, [], isFirstAnother: true);
                break;
        }
    }

    public void AddToSelection(SceneObject? item) => AddToSelection([item]);

    public void AddToSelection(IEnumerable<SceneObject?> items)
    {
        if (_selectionMode != SelectionModes.Modal)
        {
            SelectItems(items);
            return;
        }

        int before = Selected.Count;
        foreach (SceneObject? item in items)
        {
            if (Selected.Count < _maxItemsSelectable && IsChildItem(item) && !Selected.Contains(item!)) Selected.Add(item!);
        }

        if (Selected.Count > before) Tell(Selected[before..], [], isFirstAnother: before == 0);
    }

    public void RemoveFromSelection(SceneObject? item) => RemoveFromSelection([item]);

    public void RemoveFromSelection(IEnumerable<SceneObject?> items)
    {
        var removed = new List<SceneObject>();
        bool isFirstAnother = false;
        foreach (SceneObject? item in items)
        {
            if (item is null || Selected.IndexOf(item) is not (>= 0 and int at)) continue;
            isFirstAnother |= at == 0;
            Selected.RemoveAt(at);
            removed.Add(item);
        }

        if (removed.Count > 0) Tell([], removed, isFirstAnother);
    }

    public void ClearSelection() => RemoveFromSelection(SelectedItems);

    /// <summary>Chooses what was clicked, or no longer.</summary>
    public void OnPointerClick(PointerData data)
    {
        if (!IsActiveAndEnabled || !IsInteractable || data.Hovered.Find(IsChildItem) is not { } clicked) return;
        if (Selected.Contains(clicked)) RemoveFromSelection(clicked);
        else AddToSelection(clicked);
    }

    protected override void WhenWoken() => ForceSelectionModeUpdate();

    protected override void WhenGroupChanged() => _groupsAllowInteraction = CanvasGroup.AllowsInteraction(SceneObject);

    /// <summary>What was destroyed isn't chosen any more, and leaves room for others.</summary>
    private List<SceneObject> Selected
    {
        get
        {
            field.RemoveAll(static item => !item.IsAlive);
            return field;
        }
    } = [];

    private bool IsChildItem(SceneObject? item) => item is { IsAlive: true } && item.Transform.Parent == Transform;

    private void Replace(SceneObject?[] items)
    {
        List<SceneObject> deselected = [.. Selected], added = [];
        bool keepsFirst = false;
        Selected.Clear();
        foreach (SceneObject? item in items)
        {
            if (!IsChildItem(item) || Selected.Count >= _maxItemsSelectable) continue;
            Selected.Add(item!);
            int at = deselected.IndexOf(item!);
            keepsFirst |= at == 0;
            if (at >= 0) deselected.RemoveAt(at);
            else added.Add(item!);
        }

        if (added.Count > 0 || deselected.Count > 0) Tell(added, deselected, !keepsFirst);
    }

    private void Tell(IEnumerable<SceneObject> selected, IEnumerable<SceneObject> deselected, bool isFirstAnother)
    {
        SelectedItemsChanged.Raise(new SelectionsChangedEventData(selected, deselected));
        if (isFirstAnother) SelectedItemChanged.Raise();
    }

    public enum SelectionModes
    {
        /// <summary>Several, up to a number.</summary>
        Modal = 0,
        /// <summary>Only one is chosen at a time.</summary>
        MutuallyExclusive = 1,
        /// <summary>Clicks are told, and nothing stays chosen.</summary>
        EventOnly = 2,
    }
}

/// <summary>The objects that have been chosen, and those that aren't chosen any more.</summary>
public class SelectionsChangedEventData(IEnumerable<SceneObject> selectedItems, IEnumerable<SceneObject> deselectedItems)
{
    public IReadOnlyList<SceneObject> SelectedItems { get; } = [.. selectedItems];

    public IReadOnlyList<SceneObject> DeselectedItems { get; } = [.. deselectedItems];
}
