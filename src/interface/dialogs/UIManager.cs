using System;
using System.Collections.Generic;
using System.Runtime.CompilerServices;
using Corvane.Kelvar.UI;
using CV.Core;
using CV.Engine;
using CV.Hub.Core.Util;
using Stage;
using Stage.Device;
using Stage.Drawing;
using Stage.Input;
using Stage.UI;

namespace CV.Praxel;

/// <summary>The root of the user interface: it knows all dialogs, and which of them the player sees and uses.</summary>
public partial class UIManager : ScriptBehaviour, IScriptInspectable
{
    private static readonly PerEngine<UIManager> _instance = new();

    private static readonly PerEngine<StrongBox<ScreenOrientation>> _orientation = new(static () => new(ScreenOrientation.Portrait));

    private List<Action> _delayedCalls = [], _runningCalls = [];
    private long _backKeyFrame;
    private (int Width, int Height) _screenSize;

    // Content names these fields as the parents of its dialogs.
    public RectTransform? RootRect;
    public Transform? TopLayerRoot, TitleLayerRoot, HighLayerRoot, HUDLayerRoot, MainLayerRoot, CameraSpaceLayerRoot;

    /// <summary>Where elements are shown if no other canvas is named.</summary>
    public Canvas? UICanvas;

    /// <summary>Above everything else.</summary>
    public Canvas? TopOverlayCanvas;

    /// <summary>The camera that sees the elements.</summary>
    public Camera? UICamera;

    public Camera? UI3DCamera;

    /// <summary>The one tooltip, which tells about the object that the player asks for.</summary>
    public Tooltip? Tooltip;

    /// <summary>Copied for each badge.</summary>
    public PipNotificationWidget? Pip;

    /// <summary>The root of the user interface; null until a scene brings it.</summary>
    public static UIManager? Instance { get => _instance.Known is { IsAlive: true } root ? root : null; private set => _instance.Known = value; }

    /// <summary>The object that a command button was last used on.</summary>
    [Authored(false)]
    public SceneObject? LastActedObject { get => field is { IsAlive: true } ? field : null; set; }

    /// <summary>Set by a subclass that has registered its dialogs.</summary>
    public bool AppSpecificDialogsRegistered { get; protected set; }

    /// <summary>Bound to the preference "SFXVolume".</summary>
    public PrefValue<float> SFXVolume { get; private set; } = null!;

    /// <summary>Bound to the preference "MusicVolume".</summary>
    public PrefValue<float> MusicVolume { get; private set; } = null!;

    /// <summary>The topmost dialog that shows notices.</summary>
    public IGettable<Toaster?> Toaster { get; } = new Getter<Toaster?>(static () => Instance?.GetTopDialog<Toaster>());

    /// <summary>The back key has done something in this frame, such as closing a dialog: it means nothing to what was behind that.</summary>
    public bool IsBackKeyUsedUp => _backKeyFrame == Time.Frame;

    public bool MultiTouchEnabled { get => Touches.AreMultiple; set => Touches.AreMultiple = value; }

    /// <summary>Whether the device may vibrate, where it can.</summary>
    public bool TapticsEnabled { get => TapticsManager.Enabled; set => TapticsManager.Enabled = value; }

    /// <summary>Ends all dialogs of the live root, also those beside the stack.</summary>
    public static void Reset()
    {
        if (Instance is not { } root) return;
        root.CancelAllRequests();
        root.PopDialog(0, true);
        root.ReleaseShownDialogs();
        root.HideAndUnloadTitleDialog();
    }

    /// <summary>Ends all dialogs. From then on there is no root.</summary>
    public virtual void Cleanup()
    {
        Reset();
        Instance = null;
    }

    public virtual void RegisterAppSpecificDialogs()
    {
    }

    /// <summary>Shows the developers' dialog, or ends it.</summary>
    public virtual void OnDebugMenuAction()
    {
        if (IsDialogOnStack<DebugDialog>()) PopDialog<DebugDialog>();
        else PushDialog<DebugDialog>();
    }

    /// <summary>Calls back in the next frame of the user interface.</summary>
    public void OnNextFrameCall(Action? callback)
    {
        if (callback is not null) _delayedCalls.Add(callback);
    }

    /// <summary>Turns the screen for a story, from the next frame on.</summary>
    public virtual void SetScreenOrientationForStory(bool playInPortrait) =>
        _orientation.Current.Value = playInPortrait ? ScreenOrientation.Portrait : ScreenOrientation.LandscapeLeft;

    public void SetAutoRotation(bool usePortrait)
    {
        Screen.AllowedTurns = usePortrait ? ScreenTurns.Portraits : ScreenTurns.Landscapes;
        Screen.Orientation = ScreenOrientation.Automatic;
    }

    public void HideTooltip() => TooltipManager.HideCurrentTooltip();

    protected override void WhenWoken()
    {
        Instance = this;
        SFXVolume = CVPlayerPrefs.Instance.Value("SFXVolume", 1f, CVAudioManager.SetEffectsVolume);
        MusicVolume = CVPlayerPrefs.Instance.Value("MusicVolume", 1f, CVAudioManager.SetMusicVolume);
        RegisterOwnDialogs();
    }

    protected override void WhenStarted()
    {
        if (TitleLayerRoot is not null) PoolManager.RectTransformRoot = (RectTransform)TitleLayerRoot;
        ScreenUtility.RegisterScreenEvents(TellStories);
    }

    /// <summary>Gives up all requests: nothing may wait for a dialog that can't come any more.</summary>
    protected override void WhenDestroyed()
    {
        ScreenUtility.UnScreenEvents(TellStories);
        foreach (DialogRequest request in (DialogRequest[])[.. Requests]) Forget(request, isGone: true);
    }

    protected override void EachFrame()
    {
        Turn();
        MakeWaitingChanges();
        RunDelayedCalls();
        UpdateSuppressors();
        OfferBackKey();
    }

    /// <summary>Tells stories when the screen has another size: what they show may have to fit another picture.</summary>
    private void TellStories()
    {
        (int Width, int Height) before = _screenSize;
        _screenSize = ScreenUtility.ScreenSize;
        // The first size is no change.
        if (before.Width != 0 && before != _screenSize) GameManager.UX?.Manager?.Publish(new NamedEvent("screen_changed"));
    }

    /// <summary>Turns the screen as the hub or a story has asked for. Called in each frame.</summary>
    protected virtual void Turn()
    {
        ScreenOrientation orientation = _orientation.Current.Value;
        if (Screen.Orientation == orientation && Screen.AllowedTurns != ScreenTurns.All) return;
        Screen.Orientation = orientation;
        SetAutoRotation(orientation == ScreenOrientation.Portrait);
        ErrorLoggingUtil.SetErrorLoggingBreadcrumb($"Set orientation to : {orientation}");
    }

    public void UseUpBackKey() => _backKeyFrame = Time.Frame;

    /// <summary>Runs the calls that wait. Calls that are added meanwhile wait for the next frame.</summary>
    private void RunDelayedCalls()
    {
        if (_delayedCalls.Count == 0) return;
        (_runningCalls, _delayedCalls) = (_delayedCalls, _runningCalls);
        foreach (Action call in _runningCalls) Guarded.Run(call);
        _runningCalls.Clear();
    }

    /// <summary>The topmost dialog that is seen and takes input gets the key first. While anything keeps the input off, none gets it.</summary>
    private void OfferBackKey()
    {
        if (!Keyboard.WentDown(Key.Escape) || EventSystem.Current is null) return;
        for (int i = _dialogStack.Count - 1; i >= 0; i--)
        {
            // An answer may have ended some of them.
            if (i >= _dialogStack.Count) continue;
            if (_dialogStack[i] is { HasDialog: true, state: >= DialogStackInfo.State.Unfocused, Dialog: { InputEnabled: true } dialog }
                && TakesBackKey(dialog))
            {
                if (dialog is not { IsAlive: true, IsShowing: true, IsHiding: false }) UseUpBackKey();
                return;
            }
        }
    }

    private static bool TakesBackKey(DialogBase dialog)
    {
        try
        {
            return dialog.OnHardwareBackButtonClicked();
        }
        catch (Exception error)
        {
            Log.Exception(error);
            return true;
        }
    }
}
