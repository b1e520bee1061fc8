using System;
using System.Collections.Generic;
using System.Linq;
using Corvane.Kelvar.UI;
using CV.Core;
using CV.Ivra;
using Quorrel.UI;
using Stage;
using Stage.Drawing;
using Stage.Text;

namespace CV.Praxel;

/// <summary>A button that sends a command to the simulations. It shows whether that is possible, and what it costs.</summary>
public class CommandButton : CVWidget
{
    public CVButton? Button;
    public MeshText? FirstErrorText;

    /// <summary>Shows the first cost.</summary>
    public CostItem? CostItem;

    /// <summary>Holds a copy of the template for each cost.</summary>
    public SceneObject? CostsPanel;

    public CostItem? CostItemPrefab;

    private static readonly Colour _unavailable = new(0.5f, 0.5f, 0.5f);

    private readonly List<LocalizedString> _requirementErrors = [], _costErrors = [];

    private SetupState? _setupState;
    private ProtoSimCommand? _command;
    private IBindable? _bindable;
    private DialogBase.IntervalCallback? _timer;
    private Colour? _originalTextColor;

    /// <summary>From a click to the next refresh. Content may have the command sent later, or never.</summary>
    private bool _waitingForCommand;

    /// <summary>The command of the last click.</summary>
    private UserCommand? _sent;

    public Dictionary<string, object?>? Params => _setupState?.Params;

    /// <summary>Whether a command that it has sent isn't done yet. One that will never be done doesn't count.</summary>
    internal bool IsSending => GameManager.UX?.IsUnderWay(_sent) == true;

    /// <summary>The text that a price stands behind.</summary>
    private MeshText? Label => CostItem is { IsAlive: true, Amount: { IsAlive: true } label } ? label : null;

    /// <summary>Whether the button gives the text its colours.</summary>
    private bool IsLabelOfButton => Label is { } label && label == Button?.Text;

    /// <summary>May be called again, with something else.</summary>
    public void Setup(SetupState setupState)
    {
        End();
        (_setupState, _command, _waitingForCommand, _sent) = (setupState, FindCommand(setupState), false, null);
        if (!string.IsNullOrEmpty(setupState.SoundToPlay) && Button is not null) Button.SoundToPlayOnClick = setupState.SoundToPlay;
        if (_command is null)
        {
            GuiHelper.ActivateIf(CostItem, false);
            ShowText(Button?.Text ?? Label, setupState.PrefixString);
            return;
        }

        _originalTextColor ??= Label?.Colour;
        setupState.Context ??= ScopeOf(_command);
        if (_command.GetCosts(setupState.Context, Params) is [{ Resource: IBindable paying }, ..])
        {
            _bindable = paying;
            BindingManager.Bind(paying, FollowPurse, immediate: false);
        }

        Refresh();
        if (setupState.FixedRefreshInterval > 0) _timer = Dialog?.RegisterIntervalCallback(setupState.FixedRefreshInterval, Refresh);
    }

    /// <summary>Shows anew what is possible now.</summary>
    public void Refresh()
    {
        _waitingForCommand = false;
        // Where the player has just paid for the answer, the price on the card that goes was still no problem.
        if (!IsAlive || Dialog is { IsClosing: true } || _command is not { } command || _setupState is not { } state) return;
        _requirementErrors.Clear();
        _costErrors.Clear();
        ProtoSimAction.EvalResult result = command.Evaluate(state.Context, Params, _requirementErrors, _costErrors);
        bool isPossible = result.ActionRequirementsMet();
        GuiHelper.SetTextSafe(FirstErrorText, _requirementErrors.FirstOrDefault()?.ToString());
        GuiHelper.ActivateIf(FirstErrorText, _requirementErrors.Count > 0);
        if (state.ToggleActiveByExpression is { } isShown) SceneObject.SetActive(isShown());
        else if (state.ToggleActiveIfRequirementsMet) SceneObject.SetActive(isPossible);

        SwitchButton(isPossible || state.EnabledIfRequirementsNotMet);
        if (Label is { } label && !IsLabelOfButton) label.Colour = isPossible ? _originalTextColor ?? Colour.White : _unavailable;
        ShowCosts(command.GetCosts(state.Context, Params) ?? [], result);
        if (!isPossible && !string.IsNullOrEmpty(state.DisabledString)) ShowText(Label ?? Button?.Text, state.DisabledString);
        state.OnRefresh?.Invoke();
    }

    /// <summary>Does nothing while a command is on its way, nor in a dialog that has got its answer.</summary>
    public void OnClick()
    {
        if (_setupState is not { } state || _waitingForCommand || IsSending || Dialog is { IsAnswered: true }) return;
        if (state.OnClick is { } replacement)
        {
            replacement();
            return;
        }

        Refresh();
        if (_command is not { } command)
        {
            state.Callback?.Invoke();
            return;
        }

        if (GameManager.UX is not { } ux) return;
        LocalizedString[] messages = [.. _requirementErrors, .. _costErrors];
        _waitingForCommand = messages.Length == 0;
        if (_waitingForCommand && UIManager.Instance is { } ui) ui.LastActedObject = SceneObject;
        var pending = new NamedCommand(command.Name, Params.CopyOrNull());
        if (RunFlow(ux, command, state, pending, messages)) return;
        if (messages.Length == 0) ux.QueueUserCommand(_sent = pending, () => GoOn(state, pending));
        else ShowMessages(messages);
    }

    protected override void WhenDestroyed()
    {
        End();
        base.WhenDestroyed();
    }

    /// <summary>What its own command takes is shown when that is done.</summary>
    private void FollowPurse()
    {
        if (!_waitingForCommand) Refresh();
    }

    private static ProtoSimCommand? FindCommand(SetupState state)
    {
        if (state.Command is not null || string.IsNullOrEmpty(state.CommandName)) return state.Command;
        return GameProtoData.LoadedData.ScriptInspect<ProtoSimCommand>("sim_commands", state.CommandName)
            ?? GameManager.UX?.FindSim(state.CommandName)?.Proto?.Commands?[state.CommandName]
            ?? throw new InvalidOperationException($"Unable to find Command {state.CommandName}");
    }

    /// <summary>The session's scope with that of the command's simulation, since a command mostly asks about that.</summary>
    private static Context? ScopeOf(ProtoSimCommand command) =>
        GameManager.UX is { } ux ? Context.Create(ux.Context, ux.FindSim(command.Name)?.Context) : null;

    private static void ShowText(MeshText? label, string? text)
    {
        if (label is not { IsAlive: true }) return;
        label.SceneObject.SetActive(true);
        label.Text = text ?? "";
    }

    private void End()
    {
        if (_bindable is not null) BindingManager.Unbind(_bindable, FollowPurse);
        _timer?.Cancel();
        (_bindable, _timer) = (null, null);
    }

    private void SwitchButton(bool isOn)
    {
        if (Button is not { IsAlive: true } button) return;
        button.Interactable = isOn;
        CVButton.ButtonColor color = isOn ? _setupState!.DefaultButtonColorOverride : CVButton.ButtonColor.Disabled;
        if (button.CurrentColor != color) button.SetColor(color);
    }

    private void ShowCosts(List<Cost.Data> costs, ProtoSimAction.EvalResult result)
    {
        SetupState state = _setupState!;
        bool hasPanel = CostsPanel is { IsAlive: true } && CostItemPrefab is not null && state.UseCostPanel;
        GuiHelper.ActivateIf(CostsPanel, hasPanel && costs.Count > 0);
        if (hasPanel)
        {
            UIHelpers.SetupContainer(
                CostItemPrefab!, CostsPanel!.Transform, costs.Where(cost => AmountOf(cost) >= 1 && !IsHidden(cost)),
                (item, cost) => item.Setup(cost, result, showMax: true));
        }

        bool showsPrice = !hasPanel && state.ShowCost && costs.Count > 0 && AmountOf(costs[0]) > 0;
        GuiHelper.ActivateIf(CostItem, showsPrice);
        if (!showsPrice)
        {
            if (!string.IsNullOrEmpty(state.PrefixString)) ShowText(Label ?? Button?.Text, state.PrefixString);
            return;
        }

        Colour? own = Label?.Colour;
        CostItem?.Setup(string.IsNullOrEmpty(state.PrefixString) ? "" : $"{state.PrefixString} ", costs[0], result);
        // Red on a coloured button can't be read, and the button itself says what is possible.
        if (IsLabelOfButton) Label!.Colour = own!.Value;
    }

    private static int AmountOf(Cost.Data cost) => ScriptConvert.ConvertOrDefault<int>(cost.Amount);

    private bool IsHidden(Cost.Data cost) => cost.Cost.Params.GetOrDefault("hidden").EvaluateAs<bool>(_setupState!.Context);

    /// <param name="state">What the button was set up with when it was pressed.</param>
    private void GoOn(SetupState state, UserCommand done)
    {
        try
        {
            state.Callback?.Invoke();
        }
        finally
        {
            EndWait(done);
        }
    }

    /// <summary>A button that was set up anew meanwhile may wait for another command.</summary>
    private void EndWait(UserCommand done)
    {
        if (done == _sent || !_waitingForCommand) Refresh();
    }

    private void ShowMessages(LocalizedString[] messages) => UIManager.Instance?.ShowMessageBox(new MessageBox.SetupState
    {
        ButtonState = MessageBox.ButtonState.Ok, MessageString = _setupState!.ShowAllErrorMessages ? string.Join<object>('\n', messages) : $"{messages[0]}",
    });

    /// <summary>Content may have a way of its own from the click to the command. False where it has none.</summary>
    private bool RunFlow(GameUX ux, ProtoSimCommand command, SetupState state, UserCommand pending, LocalizedString[] messages)
    {
        if (command.UX?.NamedEffects.GetOrDefault("command_button_flow") is not { } flow) return false;
        if (messages.Length > 0 && !flow.Params.GetOrDefault("override_messages").EvaluateAs<bool>(ux.Context)) return false;
        (_waitingForCommand, _sent) = (true, pending);
        Context scope = Context.Create(ux.Context)
            .Set("pending_command", pending)
            .SetNamedEffect("callback", () => GoOn(state, pending))
            .SetNamedEffect("refresh", () => EndWait(pending));
        if (messages.Length > 0) scope.Set("messages", messages).SetNamedEffect("show_messages", () => ShowMessages(messages));
        if (_requirementErrors.Count > 0) scope.Set("req_errors", _requirementErrors.ToArray());
        if (_costErrors.Count > 0) scope.Set("cost_errors", _costErrors.ToArray());
        try
        {
            flow.Execute(scope);
        }
        catch
        {
            EndWait(pending);
            throw;
        }

        return true;
    }

    public class SetupState
    {
        /// <summary>On the button, or before the cost.</summary>
        public string? PrefixString;

        /// <summary>On the button while the requirements aren't met.</summary>
        public string? DisabledString;

        /// <summary>Looked up in the loaded content, unless there is a <see cref="Command"/>.</summary>
        public string? CommandName;

        public ProtoSimCommand? Command;
        public Dictionary<string, object?>? Params;

        /// <summary>The scope of requirements and costs: the session's own where there is none.</summary>
        public IScriptInspectable? Context;

        /// <summary>Runs when the command was processed, or on a click where there is no command.</summary>
        public Action? Callback;

        public Action? OnRefresh;

        /// <summary>Takes the place of all that a click does.</summary>
        public Action? OnClick;

        /// <summary>In seconds; 0 for none.</summary>
        public float FixedRefreshInterval;

        public bool EnabledIfRequirementsNotMet;
        public bool ToggleActiveIfRequirementsMet;

        /// <summary>Decides instead whether the button is shown.</summary>
        public Func<bool>? ToggleActiveByExpression;

        /// <summary>Whether the player reads all that is missing, not only the first.</summary>
        public bool ShowAllErrorMessages = true;

        public bool ShowCost = true;

        /// <summary>Goes before <see cref="ShowCost"/> where there is a panel.</summary>
        public bool UseCostPanel = true;

        public CVButton.ButtonColor DefaultButtonColorOverride;

        /// <summary>Instead of the button's own.</summary>
        public string? SoundToPlay;
    }
}
