using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;
using Stage;
using Stage.Animation;
using Stage.Assets;
using Stage.UI;

namespace CV.Praxel;

/// <summary>What every dialog is.</summary>
[Requires(typeof(TransitionManager))]
public partial class DialogBase : ScriptBehaviour, IScriptInspectable, IEventScope
{
    private Action? _whenStarted;

    /// <summary>Seen only while the dialog has the focus.</summary>
    public List<CanvasGroup> ElementsToHideWhenFocusLost = [];

    /// <summary>Take the place of the transitions. Each plays when its object is activated.</summary>
    public TimelinePlayer? IntroTransition, OutroTransition;

    /// <summary>Played from the first show on; empty for what plays already.</summary>
    public string PlayMusicOnShow = "", PlayAmbientOnShow = "";

    public string? OpenSound, CloseSound;

    /// <summary>The dialog has ended, and releases nothing more.</summary>
    public event Action? CleanedUp;

    public event Action? OnShowAction;

    public event Action? OnHideAction;

    public event Action? Focused;

    public event Action? UnFocused;

    [Authored(false)] public bool IsShowing { get; set; }

    [Authored(false)] public bool IsFocused { get; set; }

    [Authored(false)] public bool IsPreShowing { get; set; }

    /// <summary>Whether the dialog takes the player's input, and the back key.</summary>
    [Authored(false)] public bool InputEnabled { get; set; }

    /// <summary>Whether a show was ever completed.</summary>
    [Authored(false)] public bool ShownBefore { get; set; }

    /// <summary>The set of lights while the dialog is seen.</summary>
    [Authored(false)] public string? LightSet { get; set; }

    /// <summary>What scripts see of a dialog that content defines.</summary>
    public UXDialog? UXDialog { get; private set; }

    public BindingManager BindingManager { get; } = new();

    /// <summary>For scripts; null once it is destroyed.</summary>
    public SceneObject? ScriptDefault => IsAlive ? SceneObject : null;

    /// <summary>Whether the program starts anew when the server asks for that while this dialog is on top.</summary>
    protected virtual bool checkForNewSessionRequested => false;

    /// <summary>Whether the first frame has come.</summary>
    protected bool IsStarted { get; private set; }

    /// <summary>Makes the setup state of the class, to be filled.</summary>
    public virtual SetupStateBase CreateSetupState() => new();

    public virtual bool ScriptTryGet(object? key_, out object? result_) => throw new NotImplementedException("DialogBase.ScriptTryGet is missing");

    public virtual void SetupFromObject(object? setupState_, Action? postSetupCallback_)
    {
        Setup(setupState_ as SetupStateBase);
        postSetupCallback_?.Invoke();
    }

    public virtual void Setup(SetupStateBase? state_)
    {
        if (state_?.CleanedUp is { } cleanedUp) CleanedUp += cleanedUp;
        Setup();
    }

    public virtual void Setup()
    {
    }

    /// <summary>Makes what scripts see, where content defines the dialog.</summary>
    public virtual void SetupUX(object? state_, Action? callback_) => callback_?.Invoke();

    public virtual void OnFocused()
    {
        IsFocused = InputEnabled = true;
        Focused?.Invoke();
    }

    public virtual void OnUnfocused()
    {
        IsFocused = InputEnabled = false;
        UnFocused?.Invoke();
    }

    /// <summary>False passes the key on to the dialog below.</summary>
    public virtual bool OnHardwareBackButtonClicked() => true;

    /// <summary>Releases all that the dialog holds.</summary>
    public virtual void Cleanup()
    {
        _whenStarted = null;
        CleanedUp?.Invoke();
    }

    /// <summary>Wakes the dialog before it is seen, and calls back after its first frame.</summary>
    public virtual void PreShow(Action? callback_)
    {
        IsPreShowing = true;
        SceneObject.SetActive(true);
        OnPreShow();
        if (IsStarted) callback_?.Invoke();
        else _whenStarted = callback_;
    }

    public virtual void OnPreShow()
    {
    }

    public virtual void HideDuringPreShow()
    {
        IsPreShowing = false;
        SceneObject.SetActive(false);
    }

    public void Show()
    {
        IsPreShowing = false;
        IsShowing = InputEnabled = true;
        SceneObject.SetActive(true);
        OnShow();
        TransitionIn(PostShow);
    }

    public virtual void OnShow() => OnShowAction?.Invoke();

    public virtual void PostShow() => ShownBefore = true;

    /// <param name="closing_">Whether it goes for good.</param>
    public virtual void Hide(bool closing_, Action? hiddenCallback_ = null)
    {
        IsPreShowing = false;
        OnHide();
        TransitionOut(closing_, () =>
        {
            IsShowing = InputEnabled = false;
            SceneObject.SetActive(false);
            hiddenCallback_?.Invoke();
        });
    }

    public virtual void OnHide() => OnHideAction?.Invoke();

    public virtual void TransitionIn(Action? transitionCompleteCB_) => transitionCompleteCB_?.Invoke();

    public virtual void TransitionOut(bool closing_, Action? transitionCompleteCB_) => transitionCompleteCB_?.Invoke();

    /// <summary>Has the dialog popped from the stack.</summary>
    public virtual void Close() => UIManager.Instance?.PopDialog(this);

    /// <param name="subSection_">A part of the dialog; none for the whole.</param>
    public virtual void PublishShowDialogEvent(string? subSection_ = null) =>
        throw new NotImplementedException("DialogBase.PublishShowDialogEvent is missing");

    public virtual void PublishHideDialogEvent(string? subSection_ = null) =>
        throw new NotImplementedException("DialogBase.PublishHideDialogEvent is missing");

    /// <summary>Calls back again and again while the dialog is active.</summary>
    /// <param name="interval_">In seconds of game time.</param>
    public IntervalCallback RegisterIntervalCallback(float interval_, Action callback_) =>
        throw new NotImplementedException("DialogBase.RegisterIntervalCallback is missing");

    /// <summary>Loads an asset for the dialog. <see cref="Cleanup"/> gives it back.</summary>
    public AssetHandle<T> DialogAssetRequest<T>(string assetName_, Action<AssetHandle<T>>? callback_) where T : class =>
        throw new NotImplementedException("DialogBase.DialogAssetRequest is missing");

    public void CancelDialogAssetRequest(Operation? handle_) =>
        throw new NotImplementedException("DialogBase.CancelDialogAssetRequest is missing");

    /// <summary>Calls back when all requests of now have ended; at once where there is none.</summary>
    public void WaitForAssetRequests(Action callback_) => throw new NotImplementedException("DialogBase.WaitForAssetRequests is missing");

    public void EnableCameras() => throw new NotImplementedException("DialogBase.EnableCameras is missing");

    public void DisableCameras() => throw new NotImplementedException("DialogBase.DisableCameras is missing");

    /// <summary>The name in the scripts' spelling, and the one of C#.</summary>
    public static (string ScriptName, string DeclaredName) GetScriptNames(Type type_) =>
        throw new NotImplementedException("DialogBase.GetScriptNames is missing");

    /// <summary>The definition that the loaded content has for a class of dialogs.</summary>
    public static ProtoDialog? GetProtoDialog(Type type_) => throw new NotImplementedException("DialogBase.GetProtoDialog is missing");

    protected override void WhenStarted() => IsStarted = true;

    protected override void EachFrame()
    {
        if (_whenStarted is not { } callback) return;
        _whenStarted = null;
        callback();
    }

    /// <summary>Calls back again and again, until it is cancelled.</summary>
    public class IntervalCallback(float interval_, Action callback_)
    {
        /// <summary>In seconds of game time.</summary>
        public float Interval { get; } = interval_;

        public Action Callback { get; } = callback_ ?? throw new ArgumentNullException(nameof(callback_));

        public bool Cancelled { get; private set; }

        public void Cancel() => Cancelled = true;
    }
}

/// <summary>A dialog with a setup state of its own kind.</summary>
public class DialogBase<T> : DialogBase where T : SetupStateBase, new()
{
    /// <summary>Null until the dialog is set up.</summary>
    protected T? TypedSetupState { get; private set; }

    public static Func<SetupStateBase> MakeGenericSetupStateFactory { get; } = static () => new T();

    public override SetupStateBase CreateSetupState() => MakeGenericSetupStateFactory();

    public override void Setup(SetupStateBase? state_)
    {
        TypedSetupState = (T?)state_;
        base.Setup(state_);
    }
}
