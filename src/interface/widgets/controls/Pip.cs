using System;
using System.Collections;
using Stage;
using Stage.Text;

namespace CV.Praxel;

/// <summary>A small badge, which can have a text. It shows what it is told, or what it asks for from time to time.</summary>
public class Pip : ScriptBehaviour
{
    [Authored] private SceneObject? _pipObject;
    [Authored] private MeshText? _pipLabel;

    /// <summary>In seconds of game time.</summary>
    [Authored] private float _refreshRate = 2;

    private Func<bool>? _activateCallback;
    private Func<string?>? _labelCallback;

    /// <summary>An empty text hides the badge.</summary>
    public void Setup(string? label)
    {
        bool isShown = !string.IsNullOrEmpty(label);
        _pipObject.SetGameObjectActive(isShown);
        _pipLabel.SetGameObjectActive(isShown);
        GuiHelper.SetTextSafe(_pipLabel, label);
    }

    /// <param name="activate">Whether the badge is seen; it stays as it is without this.</param>
    /// <param name="label">The pip's text, if it has one.</param>
    /// <param name="refreshRate">In seconds; with 0 it only asks when it is told to.</param>
    public void Setup(Func<bool>? activate, Func<string?>? label = null, bool is_ui = true, float refreshRate = 2)
    {
        if (is_ui) _pipObject?.SetLayer("UI", true);
        (_activateCallback, _labelCallback, _refreshRate) = (activate, label, refreshRate);
        if (label is null) _pipLabel.SetGameObjectActive(false);
        PushUpdate();
    }

    public void UpdatePip()
    {
        if (_activateCallback is { } isActive) _pipObject.SetGameObjectActive(isActive());
        if (_labelCallback is { } label && _pipObject is { IsActive: true }) GuiHelper.SetTextSafe(_pipLabel, label());
    }

    /// <summary>Asks now, and the next time after a whole interval.</summary>
    public void PushUpdate()
    {
        UpdatePip();
        StopRoutine(nameof(PipUpdateCycle));
        if (_refreshRate > 0 && SceneObject.IsActiveInHierarchy) StartRoutine(PipUpdateCycle());
    }

    /// <summary>Dialogs set up their parts before they are seen.</summary>
    protected override void WhenEnabled()
    {
        if (_activateCallback is not null || _labelCallback is not null) PushUpdate();
    }

    private IEnumerator PipUpdateCycle()
    {
        while (true)
        {
            yield return Wait.Seconds(_refreshRate);
            UpdatePip();
        }
    }
}
