using System;
using System.Collections.Generic;
using CV.Core;
using CV.Engine;
using CV.Ivra;
using Stage;
using Stage.Animation;
using Stage.Drawing;
using Stage.Tweens;
using Stage.UI;

namespace CV.Praxel;

/// <summary>
/// The base of all dialogs. The stack of dialogs, or the root for those beside it, takes a dialog through its life: set-up, show, focus,
/// hide and clean-up. Where a show and a hide meet, a hide that closes the dialog wins, and otherwise the show does.
/// </summary>
[Requires(typeof(TransitionManager))]
public partial class DialogBase : ScriptBehaviour, IScriptInspectable, IEventScope
{
    private readonly List<IntervalCallback> _intervalCallbacks = [];
    private TransitionManager? _transitions;
    private Action? _whenStarted, _whenHidden;
    private bool _isClosing;
    private List<Camera>? _cameras;

    /// <summary>Counts shows and hides: what began before the last one has nothing more to say.</summary>
    private int _turn;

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

    public BindingManager BindingManager { get; } = new();

    /// <summary>The name of the dialog's object, without what a copy adds to it.</summary>
    public new virtual string Name => SceneObject.Name.Replace("(Clone)", "");

    /// <summary>Whether the dialog is on its way out. It still shows then.</summary>
    internal bool IsHiding { get; private set; }

    /// <summary>Whether it is on its way out for good.</summary>
    internal bool IsClosing => IsHiding && _isClosing;

    /// <summary>Whether the player has given the answer that the dialog waits for. No other one counts after it.</summary>
    internal virtual bool IsAnswered => IsClosing || Ending is not null;

    /// <summary>Null unless it is on its way out for good, or gone.</summary>
    internal DialogEnd? Ending { get; set; }

    /// <summary>Whether the program starts anew when the server asks for that while this dialog is on top.</summary>
    protected virtual bool checkForNewSessionRequested => false;

    /// <summary>Whether the first frame has come.</summary>
    protected bool IsStarted { get; private set; }

    /// <summary>Makes the setup state of the class, to be filled.</summary>
    public virtual SetupStateBase CreateSetupState() => new();

    /// <summary>Sets the dialog up. Parameters from a script first become the dialog's own kind of setup state.</summary>
    public virtual void SetupFromObject(object? setupState, Action? postSetupCallback)
    {
        Setup(setupState is ScriptSetupState script ? Convert(script) : setupState as SetupStateBase);
        postSetupCallback?.Invoke();
    }

    public virtual void Setup(SetupStateBase? state)
    {
        if (state?.CleanedUp is { } cleanedUp) CleanedUp += cleanedUp;
        Setup();
    }

    public virtual void Setup() => LocalizationHelper.Localize(this);

    public virtual void OnFocused()
    {
        if (IsHiding) Show();
        IsFocused = InputEnabled = true;
        ColorUtils.SetCanvasGroupAlphas(this, ElementsToHideWhenFocusLost, 1);
        UXDialog?.Focused();
        Focused?.Invoke();
    }

    public virtual void OnUnfocused()
    {
        IsFocused = InputEnabled = false;
        ColorUtils.SetCanvasGroupAlphas(this, ElementsToHideWhenFocusLost, 0);
        UXDialog?.UnFocused();
        UnFocused?.Invoke();
    }

    /// <summary>False passes the key on to the dialog below.</summary>
    public virtual bool OnHardwareBackButtonClicked() => true;

    /// <summary>Releases all that the dialog holds.</summary>
    public virtual void Cleanup()
    {
        _whenStarted = null;
        UnsubscribeAll();
        foreach (Operation handle in _assetRequests) handle.Release();
        _assetRequests.Clear();
        BindingManager.UnbindAll();
        // A story's effect may fail here. Those that wait for the end still hear of it.
        if (UXDialog is { } shown) Guarded.Run(shown.Destroy);
        Guarded.Raise(CleanedUp);
    }

    /// <summary>Wakes the dialog before it is seen, and calls back after its first frame.</summary>
    public virtual void PreShow(Action? callback)
    {
        IsPreShowing = true;
        UIManager.Instance?.WhenTurned(this);
        SceneObject.SetActive(true);
        OnPreShow();
        if (IsStarted) callback?.Invoke();
        else _whenStarted = callback;
    }

    public virtual void OnPreShow()
    {
    }

    public virtual void HideDuringPreShow()
    {
        IsPreShowing = false;
        SceneObject.SetActive(false);
    }

    /// <summary>Ends a hide that is under way, unless that closes the dialog. An error in an answer must not leave it half shown.</summary>
    public void Show()
    {
        if (!IsStarted || !IsAlive)
        {
            Log.Error($"Trying to show a dialog ({Name}) {(IsStarted ? "that's been destroyed" : "that hasn't been started yet")}.");
            return;
        }

        if (_isClosing) return;
        int turn = ++_turn;
        Action? whenHidden = IsHiding ? EndHide() : null;
        IsPreShowing = false;
        InputEnabled = IsShowing = true;
        UIManager.Instance?.WhenTurned(this);
        EnableCameras();
        SceneObject.SetActive(true);
        if (UXDialog is { } shown) Guarded.Run(shown.Show);
        Guarded.Run(OnShow);
        if (turn == _turn && IsAlive)
        {
            TransitionIn(() =>
            {
                if (!IsAlive) return;
                Guarded.Run(() => PublishShowDialogEvent());
                PostShow();
            });
        }

        // The hide that was under way will never come to its end: those who wait for it are told now.
        Guarded.Raise(whenHidden);
    }

    public virtual void OnShow()
    {
        if (!string.IsNullOrEmpty(PlayMusicOnShow)) CVAudioManager.SetMusic(PlayMusicOnShow);
        if (!string.IsNullOrEmpty(PlayAmbientOnShow)) CVAudioManager.SetAmbience(PlayAmbientOnShow);
        if (!string.IsNullOrEmpty(OpenSound)) CVAudioManager.PostEvent(OpenSound);
        OnShowAction?.Invoke();
    }

    public virtual void PostShow() => ShownBefore = true;

    /// <summary>
    /// Hides the dialog. A call while it hides already joins the first one, and all callbacks run. Where only the second call closes the
    /// dialog, the first transition that ends hides it.
    /// </summary>
    /// <param name="closing">Whether it goes for good.</param>
    public virtual void Hide(bool closing, Action? hiddenCallback = null)
    {
        IsPreShowing = false;
        _whenHidden += hiddenCallback;
        if (IsHiding && (_isClosing || !closing)) return;
        _isClosing |= closing;
        if (!IsHiding)
        {
            IsHiding = true;
            int begun = ++_turn;
            UIManager.Instance?.AddEventSystemSuppressor(this);
            UIManager.Instance?.WhenTurned(this);
            if (UXDialog is { } shown) Guarded.Run(closing ? shown.Close : shown.Hide);
            Guarded.Run(OnHide);
            if (begun != _turn || !IsHiding) return;
        }

        int turn = _turn;
        try
        {
            TransitionOut(closing, Finish);
        }
        catch (Exception error)
        {
            Log.Exception(error);
            Finish();
        }

        void Finish()
        {
            if (IsHiding && (turn == _turn || _isClosing)) BeHidden();
        }
    }

    public virtual void OnHide()
    {
        if (!string.IsNullOrEmpty(CloseSound)) CVAudioManager.PostEvent(CloseSound);
        OnHideAction?.Invoke();
    }

    public virtual void TransitionIn(Action? transitionCompleteCB)
    {
        OutroTransition.SetGameObjectActive(false);
        if (!Play(IntroTransition, transitionCompleteCB) && _transitions?.Reveal(transitionCompleteCB) != true) transitionCompleteCB?.Invoke();
    }

    public virtual void TransitionOut(bool closing, Action? transitionCompleteCB)
    {
        IntroTransition.SetGameObjectActive(false);
        if (Play(OutroTransition, transitionCompleteCB)) return;
        bool isRunning = closing ? _transitions?.Close(transitionCompleteCB) == true : _transitions?.StackHide(transitionCompleteCB) == true;
        if (!isRunning) transitionCompleteCB?.Invoke();
    }

    /// <summary>Has the dialog popped from the stack.</summary>
    public virtual void Close() => UIManager.Instance?.PopDialog(this);

    /// <summary>Calls back again and again while the dialog is active.</summary>
    /// <param name="interval">In seconds of game time.</param>
    public IntervalCallback RegisterIntervalCallback(float interval, Action callback)
    {
        var registered = new IntervalCallback(interval, callback);
        _intervalCallbacks.Add(registered);
        return registered;
    }

    public void EnableCameras() => SwitchCameras(true);

    public void DisableCameras() => SwitchCameras(false);

    protected override void WhenWoken()
    {
        _transitions = SceneObject.Get<TransitionManager>();
        ShownBefore = false;
    }

    protected override void WhenStarted() => IsStarted = true;

    protected override void EachFrame()
    {
        if (_whenStarted is { } callback)
        {
            _whenStarted = null;
            callback();
        }

        if (checkForNewSessionRequested && GameManager.Session is { IsNewSessionRequested: true } && UIManager.Instance?.TopDialog == this)
            GameManager.ResetWithMessage(BuiltInStrings.Instance.PROTODATA_VERSION_OUTDATED_MSG);
        for (int i = _intervalCallbacks.Count - 1; i >= 0; i--)
        {
            if (_intervalCallbacks[i].Cancelled) _intervalCallbacks.RemoveAt(i);
            else _intervalCallbacks[i].Run();
        }
    }

    /// <summary>Gives those who wait for the end of the hide that is under way.</summary>
    private Action? EndHide()
    {
        Action? whenHidden = _whenHidden;
        (IsHiding, _whenHidden) = (false, null);
        UIManager.Instance?.RemoveEventSystemSuppressor(this);
        return whenHidden;
    }

    private void BeHidden()
    {
        Action? whenHidden = EndHide();
        IsShowing = InputEnabled = false;
        DisableCameras();
        if (IsAlive) SceneObject.SetActive(false);
        if (GameManager.UX is { RestartingSession: false }) Guarded.Run(() => PublishHideDialogEvent());
        Guarded.Raise(whenHidden);
        _isClosing = false;
    }

    /// <summary>Dialogs come and go in real time: a story may have stopped its own.</summary>
    private static bool Play(TimelinePlayer? player, Action? whenOver)
    {
        if (player is not { IsAlive: true }) return false;
        player.RunsInRealTime = true;
        Tween.Call((float)player.Duration, () => whenOver?.Invoke()).InRealTime();
        player.SceneObject.SetActive(true);
        return true;
    }

    private void SwitchCameras(bool areOn)
    {
        if (_cameras is null) SceneObject.GetAllBelow(_cameras = [], includeInactive: true);
        foreach (Camera camera in _cameras) camera.SetGameObjectActive(areOn);
    }

    /// <summary>Makes the dialog's own kind of setup state, which a script doesn't know.</summary>
    private SetupStateBase Convert(ScriptSetupState script)
    {
        SetupStateBase own = CreateSetupState();
        if (own.GetType().IsInstanceOfType(script)) return script;
        if (!own.TryInitFromScriptSetupState(script)) throw new InvalidOperationException($"{Name} can't be set up with what the script gives.");
        own.CleanedUp += script.CleanedUp;
        return own;
    }

    /// <summary>Calls back again and again, until it is cancelled.</summary>
    public class IntervalCallback(float interval, Action callback_)
    {
        private float _lastRun;

        /// <summary>In seconds of game time.</summary>
        public float Interval { get; } = interval;

        public Action Callback { get; } = callback_ ?? throw new ArgumentNullException(nameof(callback_));

        public bool Cancelled { get; private set; }

        public void Cancel() => Cancelled = true;

        internal void Run()
        {
            if (Time.Now - _lastRun < Interval) return;
            Guarded.Run(Callback);
            _lastRun = Time.Now;
        }
    }
}

/// <summary>A dialog with a setup state of its own kind.</summary>
public class DialogBase<T> : DialogBase where T : SetupStateBase, new()
{
    /// <summary>Null until the dialog is set up.</summary>
    protected T? TypedSetupState { get; private set; }

    public static Func<SetupStateBase> MakeGenericSetupStateFactory { get; } = static () => new T();

    public override SetupStateBase CreateSetupState() => MakeGenericSetupStateFactory();

    public override bool ScriptTryGet(object? key, out object? result)
    {
        if (key?.ToString() != "setup_state") return base.ScriptTryGet(key, out result);
        result = TypedSetupState;
        return true;
    }

    public override void Setup(SetupStateBase? state)
    {
        TypedSetupState = (T?)state;
        base.Setup(state);
    }
}
