using CV.Core;
using CV.Hub.Behaviours.ActionPaths;
using CV.Hub.Core.ActionPaths;
using CV.Praxel;
using Quorrel.UI;
using Stage.Text;

namespace CV.Hub.UI;

/// <summary>Covers the screen while something loads.</summary>
public class HubLoadingDialog : HubGenericDialog
{
    public MeshText? statusText;
    public LoadingBar? progressBar;
    public CVButton? cancelButton;

    private static readonly ScriptMembers<HubLoadingDialog> _members = new ScriptMembers<HubLoadingDialog>()
        .Function("handle_navigate_cancel", static dialog => dialog.HandleNavigateCancel);

    private readonly EngineButtonHandler _hubActionPathButtonHandler = new();
    private HubLoadingScreenModel? _loadingScreenModel;
    private object?[]? _kept;

    /// <summary>A story hears of clicks on the buttons that its own loading screen has.</summary>
    public override void Setup()
    {
        base.Setup();
        _hubActionPathButtonHandler.Initialize(SceneObject);
    }

    public void SetupLoadingScreen(HubLoadingScreenModel model)
    {
        _loadingScreenModel = model;
        Refresh();
        if (model.LoadingParams.Entry is { } entry) DisplayEntryUtil.SetEntry(SceneObject, entry);
        if (model.LoadingParams.AllowCancel) cancelButton?.OnClick.Add(HandleNavigateCancel);
    }

    public void UpdateProgress(HubLoadingScreenModel model) => Refresh();

    public void HandleNavigateCancel() => HubActionPathButtonHandler.HandleActionPath(
        ActionPathConstants.CreatePath(ActionPathConstants.Navigate, ActionPathConstants.NavigatePaths.Back), null, cancelButton?.SceneObject.Name);

    public override bool ScriptTryGet(object? key, out object? result) =>
        _members.TryGet(this, ref _kept, key, out result) || base.ScriptTryGet(key, out result);

    public override void Cleanup()
    {
        _loadingScreenModel = null;
        cancelButton?.OnClick.Remove(HandleNavigateCancel);
        _hubActionPathButtonHandler.Cleanup();
        base.Cleanup();
    }

    private void Refresh()
    {
        if (_loadingScreenModel is not { LoadingParams: { } wishes } model) return;
        cancelButton?.SceneObject.SetActive(wishes.AllowCancel);
        GuiHelper.SetTextSafe(statusText, model.Status);
        if (progressBar is not { ProgressBar: { } slider }) return;
        // By itself it would follow the start of the program.
        progressBar.Enabled = false;
        progressBar.SceneObject.SetActive(wishes.UseProgressBar);
        (slider.Min, slider.Max, slider.Value) = (wishes.ProgressMin, wishes.ProgressMax, model.Progress);
    }
}
