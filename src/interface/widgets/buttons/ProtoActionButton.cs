using System;
using System.Collections;
using System.Collections.Generic;
using System.Linq;
using Corvane.Kelvar.UI;
using CV.Core;
using CV.Engine;
using CV.Ivra;
using Quorrel.UI;
using Stage;
using Stage.Text;
using Stage.UI;

namespace CV.Praxel;

/// <summary>
/// A button for a command of the simulations. It shows what the command costs, says why it can't be had, and may go on while it is held.
/// </summary>
public class ProtoActionButton : CVWidget, IClickHandler, IDownHandler, IUpHandler
{
    public Button? Button;

    /// <summary>Before the cost; with the cost, where that has no label of its own.</summary>
    public MeshText? Label;

    public MeshText? ResourceLabel;

    /// <summary>Comes and goes with the label of the cost.</summary>
    public Image? ResourceIcon;

    /// <summary>A held button goes on while this one takes input. By default the one that it lies in.</summary>
    public DialogBase? ParentDialog;

    /// <summary>Whether it goes on while it is held, when it begins to, and how often, in seconds. Each state says it anew.</summary>
    public bool AllowHoldPress;

    public float HoldPressInitialDelay = 0.25f, HoldPressActionFrequency = 0.1f;

    private readonly List<LocalizedString> _requirementErrors = [], _costErrors = [];

    private State? _state;
    private List<Cost.Data>? _costs;
    private IBindable? _resourceBindable;
    private bool _setEnabled = true, _hasHeld;
    private Routine? _timeOut, _hold;
    private CVButton.ButtonColor? _ownColor;

    /// <summary>Switches it off for as long as its owner wants.</summary>
    [Authored(false)]
    public bool SetEnabled
    {
        get => _setEnabled;
        set
        {
            StopRoutine(_timeOut);
            (_timeOut, _setEnabled) = (null, value);
            if (value) Refresh();
            else Switch(false);
        }
    }

    [Authored(false)] public ProtoSimAction.EvalResult EvalResult { get; set; }

    public bool RequirementsMet => EvalResult.ActionRequirementsMet();

    public bool CostsMet => (EvalResult & ProtoSimAction.EvalResult.CostsFailed) == 0;

    public ProtoSimCommand? Command => _state?.ProtoCommand;

    public Dictionary<string, object?>? Params => _state?.Params;

    public List<Cost.Data>? CostData
    {
        get
        {
            if (_costs is null) Refresh();
            return _costs;
        }
    }

    public static CostViewInfo GetCostViewInfo(Cost.Data costData)
    {
        var resource = costData.Resource as BaseValue;
        return new CostViewInfo
        {
            Icon = resource?.Param<string>("icon"), FriendlyName = resource?.Param<LocalizedString>("friendly_name"),
            Amount = ScriptConvert.ConvertOrDefault<int>(costData.Amount),
        };
    }

    /// <summary>Null for what can't be paid.</summary>
    public static CostViewInfo? GetCostViewInfo(Cost? cost, IScriptInspectable? context) =>
        cost is not null && context is not null && cost.Evaluate(context, null) && cost.EvaluateCost(context, null) is [var first, ..]
            ? GetCostViewInfo(first)
            : null;

    /// <summary>May be called again, with something else.</summary>
    public void Setup(State? state, DialogBase? parent)
    {
        if (parent is { IsAlive: true }) ParentDialog = parent;
        else if (ParentDialog is not { IsAlive: true }) ParentDialog = Dialog;
        StopHolding();
        _state = state;
        if (state is null) return;
        Dictionary<string, Expression>? own = state.ProtoCommand?.UX?.Params;
        AllowHoldPress = Read("repeat", state.AllowHoldPress);
        HoldPressActionFrequency = Read("repeat_interval", state.HoldPressActionFrequency);
        HoldPressInitialDelay = Read("repeat_delay", state.HoldPressInitialDelay);
        Refresh();

        T Read<T>(string name, T otherwise) => own.GetOrDefault(name).EvaluateAs(state.Context, otherwise)!;
    }

    /// <summary>Takes the button its purpose: it looks as before, and does nothing.</summary>
    public void ClearState() => _state = null;

    /// <summary>Shows anew what is possible now.</summary>
    public void Refresh()
    {
        if (!IsAlive || _state is not { } state) return;
        _requirementErrors.Clear();
        _costErrors.Clear();
        if (state.ProtoCommand is null && state.RequireProtoCommand || state.Context is null)
        {
            Switch(false);
            return;
        }

        FindCosts(state);
        if (_costs is [var first, ..]) ShowCost(state, first);
        else if (state.LeaveText || state.ProtoCommand is null)
        {
            GuiHelper.ActivateIf(ResourceLabel, false);
            GuiHelper.ActivateIf(ResourceIcon, false);
            if (!state.LeaveText) SetText(state.Prefix, null);
        }
        else
        {
            string? own = state.ProtoCommand.Param<string>("button_text", state.Context);
            SetText(string.IsNullOrEmpty(own) ? state.Prefix : own, null);
        }

        Switch(_setEnabled && (state.StayEnabledIfRequirementsNotMet || RequirementsMet && CostsMet));
        if (!RequirementsMet && state.RequirementsNotMetString is { } missing) SetText(missing, null);
    }

    public void OnPointerClick(PointerData data)
    {
        // A hold that has done something was no press.
        if (!_hasHeld && _state is not null && Button is { IsInteractable: true }) DoAction(isHoldAction: false);
        _hasHeld = false;
    }

    public void OnPointerDown(PointerData data)
    {
        if (_hold is { IsRunning: true }) throw new InvalidOperationException($"Press and Hold Button already Held: {Name}");
        _hasHeld = false;
        if (AllowHoldPress && _state is not null && Button is { IsInteractable: true }) _hold = StartRoutine(Hold());
    }

    public void OnPointerUp(PointerData data)
    {
        if (!AllowHoldPress) return;
        StopHolding();
        _state?.OnHoldPressEnd?.Invoke();
    }

    /// <summary>A time-out ends with the next enabling at the latest: nothing counts while it is hidden.</summary>
    protected override void WhenEnabled()
    {
        if (_timeOut is not null) SetEnabled = true;
        else Refresh();
    }

    protected override void WhenDisabled() => StopHolding();

    private void FindCosts(State state)
    {
        EvalResult = ProtoSimAction.EvalResult.Passed;
        _costs = [];
        if (state.ProtoCommand is { } command)
        {
            EvalResult = command.Evaluate(state.Context, state.Params, _requirementErrors, _costErrors);
            _costs = command.GetCosts(state.Context, state.Params) ?? [];
        }

        if (state.AdditionalCosts is not { } more) return;
        IScriptInspectable? scope = state.ProtoCommand?.BuildProxyContext(state.Context, state.Params) ?? state.Context;
        if (!more.EvaluateAll(scope, _costErrors)) EvalResult |= ProtoSimAction.EvalResult.CostsFailed;
        more.EvaluateCosts(scope, _costs);
    }

    private void ShowCost(State state, Cost.Data cost)
    {
        if (state.BindRefreshToCostResource && cost.Resource is IBindable paying && paying != _resourceBindable)
            BindingManager.ReassignBind(ref _resourceBindable, paying, Refresh, immediate: false);

        CostViewInfo info = GetCostViewInfo(cost);
        if (!string.IsNullOrEmpty(info.Icon)) GuiHelper.SetSprite(ResourceIcon, info.Icon);
        (Colour resource, Colour label) = (state.UseSeparateColors, RequirementsMet && _setEnabled, CostsMet) switch
        {
            (true, true, true) => (state.ValidResourceColor, state.ValidLabelColor),
            (true, true, false) => (state.CostNotMetResourceColor, state.CostNotMetLabelColor),
            (true, false, _) => (state.RequirementsNotMetResourceColor, state.RequirementsNotMetLabelColor),
            _ => cost.CostMet && _setEnabled ? (state.ResourceColor, state.ResourceColor) : (state.CostNotMetColor, state.CostNotMetColor),
        };
        ColorUtils.SetColor(ResourceIcon, resource);
        ColorUtils.SetColor(ResourceLabel, label);
        if (state.SetPrefixColor) ColorUtils.SetColor(Label, label);
        if (!state.LeaveText) SetText(state.Prefix, info.Amount <= 0 && state.OmitZeroCost ? null : LocalizedString.FormatNumber(info.Amount));
        state.OnCostRefreshed?.Invoke(cost.Amount);
    }

    private void SetText(string? prefix, string? cost)
    {
        bool hasPrefix = !string.IsNullOrEmpty(prefix), hasCost = !string.IsNullOrEmpty(cost);
        if (ResourceLabel is null)
        {
            GuiHelper.SetTextSafe(Label, hasCost && hasPrefix ? $"{prefix} {cost}" : prefix + cost);
            return;
        }

        if (GuiHelper.ActivateIf(Label, hasPrefix)) GuiHelper.SetTextSafe(Label, prefix);
        GuiHelper.ActivateIf(ResourceIcon, hasCost);
        if (GuiHelper.ActivateIf(ResourceLabel, hasCost)) GuiHelper.SetTextSafe(ResourceLabel, cost);
    }

    private void Switch(bool isOn)
    {
        if (Button is not { IsAlive: true } button) return;
        if (button is CVButton styled)
        {
            _ownColor ??= styled.CurrentColor;
            CVButton.ButtonColor color = isOn ? _ownColor.Value : CVButton.ButtonColor.Disabled;
            if (styled.CurrentColor != color) styled.SetColor(color);
        }
        button.Interactable = isOn;
    }

    private void DoAction(bool isHoldAction)
    {
        Refresh();
        if (_state is not { } state) return;
        if (!RequirementsMet) TellWhatIsMissing(state);
        else if (CostsMet && Button is { IsInteractable: true })
        {
            if (state.DisableOnClickTimeout > 0)
            {
                SetEnabled = false;
                _timeOut = StartRoutine(EnableAfter(state.DisableOnClickTimeout));
            }

            Action<Action> gate = (isHoldAction ? state.PreHoldProcess : null) ?? state.PreProcess ?? DefaultPreProcess;
            gate(() => Send(state, isHoldAction));
        }
    }

    private static void DefaultPreProcess(Action action) => action();

    private void Send(State state, bool isHoldAction)
    {
        Action<State>? processed = (isHoldAction ? state.OnHoldProcessed : null) ?? state.OnProcessed;
        if (((isHoldAction ? state.HoldCommand : null) ?? state.ProtoCommand) is { } command)
            GameManager.UX?.QueueUserCommand(command, state.Params, End, response => state.OnResponse?.Invoke(state, response));
        else End();

        void End()
        {
            processed?.Invoke(state);
            Refresh();
        }
    }

    private void TellWhatIsMissing(State state)
    {
        if (state.SuppressPopups)
        {
            CVAudioManager.PostEvent(cSoundEventErrorDefault);
            return;
        }

        LocalizedString[] messages = [.. _requirementErrors, .. _costErrors];
        if (messages.Length == 0) return;
        CVAudioManager.PostEvent(cSoundEventErrorDefault);
        UIManager.Instance?.ShowMessageBox(new MessageBox.SetupState
        {
            ButtonState = MessageBox.ButtonState.Ok, MessageString = string.Join<object>('\n', messages),
            TitleString = GameProtoData.LocString("proto_action_failed_message_title").ToString(),
        });
    }

    private IEnumerator Hold()
    {
        yield return Wait.Seconds(HoldPressInitialDelay);
        while (true)
        {
            _hasHeld = true;
            DoAction(isHoldAction: true);
            yield return Wait.Seconds(HoldPressActionFrequency);
            if (ParentDialog is not { IsAlive: true, InputEnabled: true }) yield break;
        }
    }

    private IEnumerator EnableAfter(float seconds)
    {
        yield return Wait.Seconds(seconds);
        SetEnabled = true;
    }

    private void StopHolding()
    {
        StopRoutine(_hold);
        _hold = null;
    }

    /// <summary>A cost as players are told of it.</summary>
    public class CostViewInfo
    {
        /// <summary>The address of a sprite.</summary>
        public string? Icon;

        public LocalizedString? FriendlyName;
        public int Amount;
    }

    /// <summary>The command that the button sends, and its terms.</summary>
    public class State
    {
        /// <summary>Sent by a press, and with its requirements and costs.</summary>
        public ProtoSimCommand? ProtoCommand;

        /// <summary>Sent while the button is held; by default the same.</summary>
        public ProtoSimCommand? HoldCommand;

        /// <summary>Asked after those of the command.</summary>
        public List<Cost>? AdditionalCosts;

        /// <summary>Where requirements and costs are asked. Without it the button can't be pressed.</summary>
        public IScriptInspectable? Context;

        public Dictionary<string, object?>? Params;

        /// <summary>Gets the first amount.</summary>
        public Action<object?>? OnCostRefreshed;

        /// <summary>For how many seconds a press switches the button off.</summary>
        public float DisableOnClickTimeout;

        /// <summary>Whether there is nothing to press without a command.</summary>
        public bool RequireProtoCommand = true;

        /// <summary>Whether the button keeps its texts.</summary>
        public bool LeaveText;

        /// <summary>Whether a press that isn't allowed is only heard.</summary>
        public bool SuppressPopups;

        /// <summary>Whether the button can be pressed in any case, and then says why not.</summary>
        public bool StayEnabledIfRequirementsNotMet;

        public bool BindRefreshToCostResource = true;

        /// <summary>The button's text while the requirements aren't met.</summary>
        public string? RequirementsNotMetString;

        /// <summary>Whether label and icon have the colours of their own below, by all that is asked for.</summary>
        public bool UseSeparateColors;

        public Colour ValidResourceColor = Colour.White, ValidLabelColor = Colour.White;
        public Colour CostNotMetResourceColor = Colour.White with { A = 0.5f }, CostNotMetLabelColor = Colour.White with { A = 0.5f };
        public Colour RequirementsNotMetResourceColor = Colour.White, RequirementsNotMetLabelColor = Colour.White;

        /// <summary>Otherwise, by whether the first cost can be paid.</summary>
        public Colour ResourceColor = Colour.White, CostNotMetColor = Colour.White with { A = 0.5f };

        /// <summary>Before the cost.</summary>
        public string Prefix = "";

        public bool SetPrefixColor;
        public bool OmitZeroCost;
        public bool AllowHoldPress;

        /// <summary>In seconds.</summary>
        public float HoldPressInitialDelay = 0.5f, HoldPressActionFrequency = 0.1f;

        /// <summary>Decides whether and when the command is sent: by what it gets. Without one for holds, it decides about those, too.</summary>
        public Action<Action>? PreProcess, PreHoldProcess;

        /// <summary>Runs when the command was processed, or on a press where there is none.</summary>
        public Action<State>? OnProcessed, OnHoldProcessed;

        public Action<State, object?>? OnResponse;
        public Action? OnHoldPressEnd;
    }
}
