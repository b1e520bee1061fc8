using CV.Core;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Where a scroll view stands: from 0 at the left and at the bottom to 1.</summary>
public sealed class ScrollRectInspector(ScrollView? view) : Inspector<ScrollView?>(view)
{
    private static readonly ScriptMembers<ScrollRectInspector> _members = new ScriptMembers<ScrollRectInspector>()
        .Kept("xscroll_position", it => it.Value.Expose(
            view => view.NormalizedPosition.X, (view, x) => view.NormalizedPosition = view.NormalizedPosition with { X = x }))
        .Kept("yscroll_position", it => it.Value.Expose(
            view => view.NormalizedPosition.Y, (view, y) => view.NormalizedPosition = view.NormalizedPosition with { Y = y }));

    protected override ScriptMembers Members => _members;
}
