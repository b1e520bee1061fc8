using System;
using System.Collections;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;
using Stage;
using Stage.Text;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Shows short notices, one at a time. The newest one comes first.</summary>
public class Toaster : DialogBase<Toaster.SetupState>
{
    private const float UsualDuration = 5;

    public MeshText? TitleLabel, MessageLabel;
    public ProtoActionButton? TravelButton;

    /// <summary>Holds what is seen of a notice.</summary>
    public SceneObject? contents;

    /// <summary>Active while no notice is shown.</summary>
    public SceneObject? interactionBlocker;

    [Authored] private RawImage? _portraitIcon = null;

    /// <summary>Holds the portrait.</summary>
    [Authored] private SceneObject? _portraitRoot = null;

    [Authored] private Image? _spriteIcon = null;

    /// <summary>In seconds, from the end of a notice to the next one.</summary>
    [Authored] private float _antiSpamTime = 0.35f;

    private Routine? _pause, _timer;

    /// <summary>A notice was taken away before its time; it comes back as soon as that is possible.</summary>
    private bool _paused, _toShow;

    /// <summary>The messages that wait.</summary>
    public List<ScriptSetupState> GetQueuedToasters { get; } = [];

    public string? GetUniqueID => TypedSetupState?.UniqueID;

    public bool active => contents is { IsAlive: true, IsActive: true };

    [Authored(false)] public ToasterState state { get; private set; }

    /// <summary>How long the present notice stays, in seconds.</summary>
    [Authored(false)] public float ToasterDuration { get; private set; }

    /// <summary>Without a notice there is nothing to show.</summary>
    private bool IsHidden => TypedSetupState is not { hidden: false };

    public void PushToaster(ScriptSetupState scriptSetupState) => GetQueuedToasters.Add(scriptSetupState);

    /// <summary>Takes the latest one out of the queue.</summary>
    public ScriptSetupState? Pop()
    {
        if (GetQueuedToasters.Count == 0) return null;
        ScriptSetupState latest = GetQueuedToasters[^1];
        GetQueuedToasters.RemoveAt(GetQueuedToasters.Count - 1);
        return latest;
    }

    public void StateReady()
    {
        state = ToasterState.Ready;
        SceneObject.SetActive(true);
        StopRoutine(_pause);
        if (_paused) (state, _toShow) = (ToasterState.Busy, true);
        else _pause = StartRoutine(After(_antiSpamTime, () => state = ToasterState.On));
        _paused = false;
    }

    public void StateBusy() => state = ToasterState.Busy;

    /// <summary>Takes the present notice away for a moment.</summary>
    public void StateOff()
    {
        state = ToasterState.Off;
        if (!active) return;
        contents!.SetActive(false);
        DoClose(() => _paused = true);
    }

    /// <summary>A button with an action closes the notice when that is done.</summary>
    public void OnClick_Travel()
    {
        if (TypedSetupState?.TravelButtonProtoActionState is null) DoClose(TypedSetupState?.TravelCallback);
    }

    public void OnClick_Close() => DoClose(TypedSetupState?.CloseCallback);

    public override void Close() => OnClick_Close();

    public override void Setup()
    {
        if (IsHidden)
        {
            contents.SetGameObjectActive(false);
            return;
        }

        SetupState notice = TypedSetupState!;
        GuiHelper.SetTextSafe(TitleLabel, notice.TitleString);
        GuiHelper.SetTextSafe(MessageLabel, notice.MessageString);
        if (GuiHelper.ActivateIf(TravelButton, notice.ButtonState == ButtonState.Travel)) GuiHelper.SetLabelText(TravelButton, notice.TravelLabel);
        if (notice.TravelButtonProtoActionState is { } action)
        {
            Action<ProtoActionButton.State>? processed = action.OnProcessed;
            action.OnProcessed = done =>
            {
                // The next notice may be there by now.
                if (TypedSetupState == notice) DoClose(notice.TravelCallback);
                processed?.Invoke(done);
            };
            TravelButton?.Setup(action, this);
        }

        if (GuiHelper.ActivateIf(_spriteIcon, !string.IsNullOrEmpty(notice.SpriteIcon))) GuiHelper.SetSprite(_spriteIcon, notice.SpriteIcon);
        if (GuiHelper.ActivateIf(_portraitRoot, !string.IsNullOrEmpty(notice.TextureIcon))) GuiHelper.LoadTexture(_portraitIcon, notice.TextureIcon);
        base.Setup();
        contents.SetGameObjectActive(true);
    }

    public override void OnShow()
    {
        if (IsHidden)
        {
            OnClick_Close();
            return;
        }

        contents.SetGameObjectActive(true);
        interactionBlocker.SetGameObjectActive(false);
        float duration = (float)TypedSetupState!.Duration.ToDouble();
        ToasterDuration = duration > 0 ? duration : UsualDuration;
        StopRoutine(_timer);
        _timer = StartRoutine(After(ToasterDuration, OnClick_Close));
    }

    /// <summary>What takes its size from a part of the notice gets that of the present one.</summary>
    public override void PostShow()
    {
        base.PostShow();
        ContentSizeLayoutElement.UpdateLayout(SceneObject);
    }

    /// <summary>Notices are in nobody's way, not even when they go.</summary>
    public override void OnHide()
    {
        UIManager.Instance?.RemoveEventSystemSuppressor(this);
        interactionBlocker.SetGameObjectActive(true);
    }

    protected override void WhenStarted()
    {
        base.WhenStarted();
        StateReady();
    }

    protected override void EachFrame()
    {
        base.EachFrame();
        if (state == ToasterState.Off) StateReady();
        if (!IsShowing && state == ToasterState.Busy) Show();
        if (state != ToasterState.On || Pop() is not { } next) return;
        state = ToasterState.Busy;
        var notice = new SetupState();
        notice.InitFromScriptSetupState(next);
        Setup(notice);
        Show();
    }

    private static IEnumerator After(float seconds, Action then)
    {
        yield return Wait.Seconds(seconds);
        then();
    }

    /// <summary>The dialog stays, and is there for the next notice.</summary>
    private void DoClose(Action? callback)
    {
        // One that goes, or is gone, has had its answer already, unless it was to come back.
        if ((IsClosing || !IsShowing) && !_paused && !_toShow) return;
        StopRoutine(_timer);
        _paused = _toShow = false;
        Hide(true, () =>
        {
            if (!IsAlive) return;
            if (state != ToasterState.Off && !_toShow) StateReady();
            contents.SetGameObjectActive(false);
            Cleanup();
            SceneObject.SetActive(true);
        });
        callback?.Invoke();
    }

    public enum ToasterState
    {
        Ready = 0,
        Busy = 1,
        Off = 2,
        On = 3,
    }

    public enum ButtonState
    {
        None = 0,
        Travel = 1,
    }

    public class SetupState : SetupStateBase
    {
        public bool hidden;
        public LocalizedString? TravelLabel = BuiltInStrings.Instance.BUTTON_OK, TitleString = LocalizedString.Empty, MessageString = LocalizedString.Empty;
        public Action? TravelCallback, CloseCallback;
        public ButtonState ButtonState;

        /// <summary>The keys of assets.</summary>
        public string? SpriteIcon, TextureIcon;

        /// <summary>In seconds; 0 for the usual time.</summary>
        public FixedPointNumber Duration;

        public string? UniqueID;

        /// <summary>The notice is hidden where they aren't met.</summary>
        public Requirement? DisplayRequirements;

        public ProtoActionButton.State? TravelButtonProtoActionState;

        public override void InitFromScriptSetupState(ScriptSetupState scriptState)
        {
            TravelLabel = scriptState.Param("travel", BuiltInStrings.Instance.BUTTON_OK);
            (TitleString, MessageString) = (TextOf("title"), TextOf("message"));
            (TravelCallback, CloseCallback) = (scriptState.Callback("travel"), scriptState.Callback("close"));
            ButtonState = scriptState.HasCallback("travel") && scriptState.HasParam("travel") ? ButtonState.Travel : ButtonState.None;
            (SpriteIcon, TextureIcon) = (scriptState.Param<string>("sprite_icon"), scriptState.Param<string>("texture_icon"));
            (Duration, UniqueID) = (scriptState.Param<FixedPointNumber>("duration"), scriptState.Param<string>("unique_id"));
            DisplayRequirements = scriptState.Param<Requirement>("display_requirements");
            hidden = scriptState.Param<bool>("hidden") || DisplayRequirements?.Evaluate(scriptState.Context, null) == false;

            LocalizedString TextOf(string name) =>
                scriptState.Params?.GetValueOrDefault(name) is not { } given ? LocalizedString.Empty
                : ScriptConvert.TryConvert(given, out LocalizedString? text) && text is not null ? text
                : LocalizedString.Invalid(given.ToString());
        }
    }
}
