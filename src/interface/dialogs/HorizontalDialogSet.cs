using System.Collections.Generic;
using System.Linq;
using Corvane.Kelvar;
using Stage;
using Stage.UI;

namespace CV.Praxel.UI;

/// <summary>
/// Shows dialogs side by side, as pages with a button for each. They aren't on the stack: the set gives the focus to the one that is seen.
/// Offered to stories.
/// </summary>
public class HorizontalDialogSet : ScriptBehaviour
{
    /// <summary>In the order of their pages, whichever dialog is loaded first.</summary>
    private readonly List<DialogRequest> _requests = [];

    /// <summary>The dialogs that are loaded, in the order of their pages.</summary>
    private readonly List<DialogBase> _dialogs = [];

    private int _currentPage;
    private bool _isWaiting;

    public HorizontalSnapView? HorizontalScrollSnap;

    /// <summary>The view whose content holds the pages.</summary>
    public ScrollView? ScrollRect;

    /// <summary>In the order of the pages.</summary>
    public List<Button> Buttons = [];

    /// <summary>The page that is shown when all dialogs are there.</summary>
    public int StartDialog;

    /// <summary>Called before the dialogs are added.</summary>
    public void Setup()
    {
        for (int i = 0; i < Buttons.Count; i++)
        {
            int page = i;
            Buttons[i].OnClick.Add(() =>
            {
                HorizontalScrollSnap?.GoTo(page);
                PageChanged(HorizontalScrollSnap?.Page ?? page);
            });
        }

        HorizontalScrollSnap?.OnPageChange.Add(PageChanged);
        _isWaiting = true;
    }

    /// <summary>Loads a dialog as the next page.</summary>
    public void AddDialog<T>(SetupStateBase? setupState = null) where T : DialogBase
    {
        if (UIManager.Instance?.GetDialogTypeInfo<T>() is not { } info) return;
        DialogRequest request = null!;
        request = new DialogRequest(info, setupState, null, (dialog, _) =>
        {
            dialog.SceneObject.SetActive(true);
            // Shown at once, without a transition: the dialog comes and goes with its page.
            dialog.SceneObject.Get<TransitionManager>()?.RevealImmediate();
            dialog.SetupFromObject(setupState, null);
            HorizontalScrollSnap?.AddChild(dialog.SceneObject);
            int place = _requests.TakeWhile(earlier => earlier != request).Count(earlier => _dialogs.Contains(earlier.dialog!));
            dialog.Transform.SiblingIndex = place;
            _dialogs.Insert(place, dialog);
        }, ScrollRect?.Content);
        _requests.Add(request);
        info.AddRequest(request);
    }

    public void Ready()
    {
        _isWaiting = false;
        HorizontalScrollSnap?.GoTo(StartDialog);
    }

    public void PageChanged(int index)
    {
        if (index == _currentPage) return;
        for (int i = 0; i < Buttons.Count; i++) Buttons[i].SceneObject.Get<IconButton>()?.SetFocused(i == index);
        int before = _currentPage;
        _currentPage = index;
        if (before < _dialogs.Count) Guarded.Run(_dialogs[before].OnUnfocused);
        // A dialog that loses or gets the focus may lead to another page.
        if (_currentPage == index && index < _dialogs.Count) _dialogs[index].OnFocused();
    }

    public IReadOnlyList<DialogBase> GetDialogs()
    {
        var dialogs = new List<DialogBase>();
        HorizontalScrollSnap?.SceneObject.GetAllBelow(dialogs);
        return dialogs;
    }

    protected override void EachFrame()
    {
        // Dialogs that can't be loaded never come: nobody waits for them.
        if (_isWaiting && _requests.TrueForAll(static request => request.IsOver || request.dialog is not null)) Ready();
    }
}
