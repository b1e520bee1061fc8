using System;
using System.Collections.Generic;
using CV.Core;
using Stage;
using Stage.Drawing;
using Stage.UI;

namespace CV.Praxel;

/// <summary>The root of the user interface: it knows all dialogs, and which of them the player sees and uses.</summary>
public partial class UIManager : ScriptBehaviour, IScriptInspectable
{
    /// <summary>The height of the screen in units of the user interface.</summary>
    public const float ScreenHeight = 1000;

    /// <summary>None until a scene brings it.</summary>
    public static UIManager? Instance { get => field is { IsAlive: true } ? field : null; private set; }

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

    /// <summary>Copied for each badge.</summary>
    public PipNotificationWidget? Pip;

    /// <summary>What a command button was last used on.</summary>
    public SceneObject? LastActedObject { get; set; }

    /// <summary>Set by a subclass that has registered its dialogs.</summary>
    public bool AppSpecificDialogsRegistered { get; protected set; }

    /// <summary>Bound to the preference "SFXVolume".</summary>
    public PrefValue<float> SFXVolume { get; private set; } = null!;

    /// <summary>Bound to the preference "MusicVolume".</summary>
    public PrefValue<float> MusicVolume { get; private set; } = null!;

    /// <summary>The topmost dialog that shows notices.</summary>
    public IGettable<Toaster?> Toaster => throw new NotImplementedException("UIManager.Toaster is missing");

    public bool MultiTouchEnabled
    {
        get => throw new NotImplementedException("UIManager.MultiTouchEnabled is missing");
        set => throw new NotImplementedException("UIManager.MultiTouchEnabled is missing");
    }

    public bool TapticsEnabled
    {
        get => throw new NotImplementedException("UIManager.TapticsEnabled is missing");
        set => throw new NotImplementedException("UIManager.TapticsEnabled is missing");
    }

    /// <summary>Ends all dialogs of the live root.</summary>
    public static void Reset() => throw new NotImplementedException("UIManager.Reset is missing");

    /// <summary>Ends all dialogs. From then on there is no root.</summary>
    public virtual void Cleanup() => throw new NotImplementedException("UIManager.Cleanup is missing");

    public virtual void RegisterAppSpecificDialogs()
    {
    }

    /// <summary>Shows the developers' dialog, or ends it.</summary>
    public virtual void OnDebugMenuAction() => throw new NotImplementedException("UIManager.OnDebugMenuAction is missing");

    /// <summary>Calls back in the next frame of the user interface.</summary>
    public void OnNextFrameCall(Action? callback_) => throw new NotImplementedException("UIManager.OnNextFrameCall is missing");

    /// <summary>Keeps the player's input off until the same object is removed.</summary>
    public void AddEventSystemSuppressor(object obj_) => throw new NotImplementedException("UIManager.AddEventSystemSuppressor is missing");

    public void RemoveEventSystemSuppressor(object obj_) =>
        throw new NotImplementedException("UIManager.RemoveEventSystemSuppressor is missing");

    public void AddEventSuppressorOnNextFrame(object? obj_) =>
        throw new NotImplementedException("UIManager.AddEventSuppressorOnNextFrame is missing");

    public void RemoveEventSuppressorOnNextFrame(object? obj_) =>
        throw new NotImplementedException("UIManager.RemoveEventSuppressorOnNextFrame is missing");

    /// <summary>From the next frame on.</summary>
    public void SetScreenOrientationForStory(bool playInPortrait_) =>
        throw new NotImplementedException("UIManager.SetScreenOrientationForStory is missing");

    public void SetAutoRotation(bool usePortrait_) => throw new NotImplementedException("UIManager.SetAutoRotation is missing");

    /// <summary>The program has no tooltips yet, so that none is ever shown.</summary>
    public void HideTooltip()
    {
    }

    /// <summary>Clicks on what the target is, or has. Anything else is ignored.</summary>
    public void Click(object? target_) => throw new NotImplementedException("UIManager.Click is missing");

    public void OnPointerDown(object? target_, PointerData data_) => throw new NotImplementedException("UIManager.OnPointerDown is missing");

    public void OnPointerUp(object? target_, PointerData data_) => throw new NotImplementedException("UIManager.OnPointerUp is missing");

    public void OnDrag(object? target_, PointerData data_) => throw new NotImplementedException("UIManager.OnDrag is missing");

    public virtual bool ScriptTryGet(object? key_, out object? result_) => throw new NotImplementedException("UIManager.ScriptTryGet is missing");

    protected override void WhenWoken() => Instance = this;
}
