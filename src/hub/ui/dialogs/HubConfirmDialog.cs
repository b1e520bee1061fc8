using System;
using System.Collections.Generic;
using CV.Praxel;
using Stage;
using Stage.Text;
using Stage.UI;

namespace CV.Hub.UI;

/// <summary>Asks the player yes or no. Either answer closes it.</summary>
public class HubConfirmDialog : DialogBase
{
    public Button? CancelButton, ConfirmButton;
    public HubStringLocalizationEvent? Title_LocEvent, Message_LocEvent, Cancel_LocEvent, Confirm_LocEvent;

    private HubConfirmDialogSetup? _setup;
    private IReadOnlyDictionary<string, object?>? _tokens;

    /// <summary>Anything but a <see cref="HubConfirmDialogSetup"/> leaves it as its template is.</summary>
    public override void SetupFromObject(object? setupState, Action? postSetupCallback)
    {
        base.SetupFromObject(setupState, postSetupCallback);
        if (setupState is not HubConfirmDialogSetup setup) return;
        if (_setup is null)
        {
            CancelButton?.OnClick.Add(() => Answer(_setup?.Cancel));
            ConfirmButton?.OnClick.Add(() => Answer(_setup?.Confirm));
        }

        _setup = setup;
        Localize(Title_LocEvent, setup.Title_LocalizationKey);
        Localize(Message_LocEvent, setup.Message_LocalizationKey);
        Localize(Cancel_LocEvent, setup.Cancel_LocalizationKey);
        Localize(Confirm_LocEvent, setup.Confirm_LocalizationKey);
    }

    /// <summary>Fills all its texts, also those that are still to come.</summary>
    public void ReplaceTokens(IReadOnlyDictionary<string, object?> tokens)
    {
        _tokens = tokens;
        SetDirty();
    }

    /// <summary>Sent up by each text that has just got its words.</summary>
    public void SetDirty()
    {
        if (_tokens is null) return;
        List<MeshText> labels = [];
        SceneObject.GetAllBelow(labels);
        foreach (MeshText label in labels)
        {
            if (label.Text.Contains("{{")) label.Text = HubDynamicLocStringUtil.ReplaceTokens(label.Text, _tokens) ?? "";
        }
    }

    private static void Localize(HubStringLocalizationEvent? text, string? key)
    {
        if (!string.IsNullOrEmpty(key) && text is { IsAlive: true }) text.ManuallyLocalize(key);
    }

    private void Answer(Action? action)
    {
        if (IsAnswered) return;
        // The answer may be another language: the question fades out in the words that were read.
        List<HubLocalizationEvent> texts = [];
        SceneObject.GetAllBelow(texts);
        foreach (HubLocalizationEvent text in texts) text.Enabled = false;
        if (action is not null) Guarded.Run(action);
        UIManager.Instance?.ReleaseDialog(this);
    }
}

/// <summary>The texts of a <see cref="HubConfirmDialog"/>, where its template has none, and the actions of its answers.</summary>
public class HubConfirmDialogSetup : SetupStateBase
{
    public string? Title_LocalizationKey, Message_LocalizationKey, Cancel_LocalizationKey, Confirm_LocalizationKey;
    public Action? Cancel, Confirm;
}
