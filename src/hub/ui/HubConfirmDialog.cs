using System;
using CV.Praxel;
using Stage.UI;

namespace CV.Hub.Core.UI;

/// <summary>Asks the player for one of two answers, and goes.</summary>
public class HubConfirmDialog : DialogBase
{
    public Button? CancelButton, ConfirmButton;

    public override void Setup(SetupStateBase? state_)
    {
        base.Setup(state_);
        if (state_ is not HubConfirmDialogSetup setup) return;
        CancelButton?.OnClick.Add(() => Answer(setup.Cancel));
        ConfirmButton?.OnClick.Add(() => Answer(setup.Confirm));
    }

    private void Answer(Action? answer)
    {
        try
        {
            answer?.Invoke();
        }
        finally
        {
            UIManager.Instance?.ReleaseDialog(this);
        }
    }
}

public class HubConfirmDialogSetup : SetupStateBase
{
    public Action? Cancel { get; set; }

    public Action? Confirm { get; set; }
}

/// <summary>Of a save that is in the cloud and on the device: which one is to stay? Confirming keeps the device's.</summary>
public class HubSaveConflictDialog : HubConfirmDialog;
