using Stage;
using Stage.UI;

namespace CV.Praxel;

/// <remarks>
/// Which dialog lies in front. The player presses what he sees, so that must be the one that has the focus: whichever was loaded first, and in
/// whichever layer its class lies.
/// </remarks>
public partial class UIManager
{
    /// <summary>Puts a dialog below those that were pushed after it: they may have been loaded before it.</summary>
    private void PutBelowLaterOnes(DialogStackInfo entry)
    {
        Transform own = entry.Dialog!.Transform;
        for (int i = _dialogStack.IndexOf(entry) + 1; i < _dialogStack.Count; i++)
        {
            DialogStackInfo later = _dialogStack[i];
            if (!later.IsInOrder || later.Dialog!.Transform.Parent != own.Parent) continue;
            own.SiblingIndex = later.Dialog.Transform.SiblingIndex;
            break;
        }

        BringToFront();
    }

    /// <summary>
    /// From the bottom up, each dialog comes to lie in front of the one below it. It goes no further than it must: what is shown beside the stack,
    /// like an error, stays in front of both.
    /// </summary>
    private void BringToFront()
    {
        Transform? below = null;
        foreach (DialogStackInfo info in _dialogStack)
        {
            if (!info.IsInOrder) continue;
            Transform own = info.Dialog!.Transform;
            if (info.OwnLayer is { } layer && (!layer.IsAlive || below is null || below.IsWithin(layer) || HierarchyOrder.Compare(below, layer) < 0))
            {
                if (layer.IsAlive) own.SetParent(layer, keepWorld: false);
                info.OwnLayer = null;
            }

            if (below is not null && HierarchyOrder.Compare(own, below) < 0 && !below.IsWithin(own)) PutInFront(info, own, below);
            below = own;
        }
    }

    private static void PutInFront(DialogStackInfo info, Transform own, Transform below)
    {
        if (own.Parent != below.Parent)
        {
            info.OwnLayer ??= own.Parent;
            own.SetParent(below.Parent, keepWorld: false);
            own.SiblingIndex = below.SiblingIndex + 1;
        }
        else own.SiblingIndex = below.SiblingIndex;
    }
}
