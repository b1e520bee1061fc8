using System;
using System.Collections.Generic;

namespace Stage.UI;

/// <summary>
/// Lays out what changed. A change goes up to the topmost group that makes room for it; from there, widths are measured from the
/// inside out and given from the outside in, then heights. Groups that the change doesn't reach don't run.
/// </summary>
internal sealed class LayoutPass
{
    /// <summary>The most rounds in a frame. A layout that hasn't come to rest by then goes on in the next one.</summary>
    private const int MostRounds = 16;

    private readonly List<Turn> _groups = [];
    private readonly List<Turn> _watched = [];
    private readonly HashSet<RectTransform> _marked = [];
    private List<RectTransform> _roots = [];
    private List<RectTransform> _current = [];
    private long _seenMoves = -1;
    private (long Frame, int Runs) _count;
    private bool _isRunning, _isArranging;

    public int RunCount => _count.Frame == Time.Frame ? _count.Runs : 0;

    public void Add(LayoutGroup group) => _groups.Add(new Turn(group, group.TurnNumber));

    public void Watch(UIElement element)
    {
        _watched.Add(new Turn(element, element.TurnNumber));
        _seenMoves = -1;
    }

    public void Mark(RectTransform element)
    {
        Transform root = element;
        for (Transform? at = element; at is not null; at = at.Parent)
        {
            LayoutGroup? group = GroupOn(at);
            if (group is null && at != element) break;
            root = at;
            if (group is not null) group.IsDirty = true;
            // The group above passes it over, with all that lies in it.
            if (LayoutElement.IsIgnored(at)) break;
        }

        if (root is RectTransform rectangle && _marked.Add(rectangle)) _roots.Add(rectangle);
    }

    /// <summary>A call during a layout waits for its next round.</summary>
    public void Run()
    {
        if (_isRunning) return;
        _isRunning = true;
        _groups.RemoveAll(static turn => turn.IsOver);
        _watched.RemoveAll(static turn => turn.IsOver);
        for (int round = 0; round < MostRounds; round++)
        {
            FindChanges();
            if (_roots.Count == 0) break;
            (_roots, _current) = (_current, _roots);
            _marked.Clear();
            foreach (RectTransform root in _current) LayOut(root, isForced: false);
            _current.Clear();
        }

        _isRunning = false;
    }

    public void Rebuild(RectTransform element)
    {
        if (_isArranging) Mark(element);
        else LayOut(element, isForced: true);
    }

    /// <summary>Asks the components of an element how large they want it to be, after everything below.</summary>
    public static void Measure(RectTransform element, Axis axis, bool isForced)
    {
        if (GroupOn(element) is { } group)
        {
            if (!isForced && !group.IsDirty) return;
            if (axis == Axis.Horizontal) group.FindMembers();
            foreach (RectTransform member in group.Members) Measure(member, axis, isForced);
        }

        List<Component> components = element.SceneObject.ComponentList;
        for (int i = 0; i < components.Count; i++)
        {
            if (components[i] is ILayoutElement asked and not Behaviour { Enabled: false })
                Guarded.Run(static call => call.asked.Measure(call.axis), (asked, axis));
        }
    }

    private static LayoutGroup? GroupOn(Transform at) => at.SceneObject.Get<LayoutGroup>() is { Enabled: true } group ? group : null;

    /// <summary>Groups look at their children themselves: objects come, go and change without telling their group.</summary>
    private void FindChanges()
    {
        for (int i = 0; i < _groups.Count; i++)
        {
            if (!_groups[i].IsOver && _groups[i].Component is LayoutGroup group && group.HasToRun()) Mark(group.RectTransform);
        }

        if (_seenMoves == Transform.Moves) return;
        _seenMoves = Transform.Moves;
        for (int i = 0; i < _watched.Count; i++)
        {
            if (!_watched[i].IsOver) ((UIElement)_watched[i].Component).TellSize();
        }
    }

    private void LayOut(RectTransform root, bool isForced)
    {
        if (!root.IsAlive) return;
        _isArranging = true;
        foreach (Axis axis in (ReadOnlySpan<Axis>)[Axis.Horizontal, Axis.Vertical])
        {
            Measure(root, axis, isForced);
            Arrange(root, axis, isForced);
        }

        _isArranging = false;
    }

    /// <summary>First the element gets its own size, where it chooses that itself; then its children get theirs.</summary>
    private void Arrange(RectTransform element, Axis axis, bool isForced)
    {
        LayoutGroup? group = GroupOn(element);
        List<Component> components = element.SceneObject.ComponentList;
        for (int i = 0; i < components.Count; i++)
        {
            if (components[i] is ILayoutController controller and not LayoutGroup and not Behaviour { Enabled: false })
                Call(controller, axis);
        }

        if (group is null) return;
        bool isResized = !element.Size[(int)axis].Equals(group.ArrangedSize[(int)axis]);
        if (!isForced && !isResized && !group.IsDirty) return;
        // Another width may mean another height, for texts.
        group.IsDirty = axis == Axis.Horizontal;
        if (axis == Axis.Horizontal) _count = (Time.Frame, RunCount + 1);
        Call(group, axis);
        foreach (RectTransform member in group.Members) Arrange(member, axis, isForced);
    }

    private static void Call(ILayoutController controller, Axis axis) => Guarded.Run(static call =>
    {
        if (call.axis == Axis.Horizontal) call.controller.SetLayoutHorizontal();
        else call.controller.SetLayoutVertical();
    }, (controller, axis));
}
