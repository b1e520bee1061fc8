using System;
using CV.Core;
using CV.Ivra;
using Stage;

namespace CV.Praxel;

/// <summary>
/// A dialog that content defines, as scripts see it. It runs the definition's effects in the course of the dialog's life.
/// </summary>
public class UXDialog : UXObject
{
    internal static readonly ScriptMembers<UXDialog> DialogMembers = new ScriptMembers<UXDialog>(UXMembers)
        .Value("dialog", shown => shown.Dialog)
        .Value("input_enabled", shown => shown.ScriptInputEnabled)
        .Value("setup_state", shown => shown._setupState)
        .Value("focused", shown => shown.ScriptFocused)
        .Value("name", shown => shown.Name)
        .Value("game_object", shown => shown.GameObject)
        .Value("closest_scriptable_uxancestor", shown => shown.ClosestScriptableUXAncestor);

    private readonly ProtoDialog _proto;
    private readonly object? _setupState;
    private readonly BindableGetter<bool> _scriptFocused;
    private readonly CallbackToken.Registry _bindRegistry = new();
    private bool _isFocused;

    public UXDialog(DialogBase dialog, ProtoDialog proto, object? setupState)
        : base(GameManager.UX?.Manager, null, proto, null, (setupState as ScriptSetupState)?.Params)
    {
        (Dialog, _proto, _setupState) = (dialog, proto, setupState);
        Episode = ((setupState as ScriptSetupState)?.Context.ScriptGet("this") as UXObject)?.Episode;
        ScriptInputEnabled = new CheckedValue<bool>(
            dialog, new GetterSetter<bool>(() => dialog.InputEnabled, isOn => dialog.InputEnabled = isOn, "UX", strictSet: true));
        _scriptFocused = new BindableGetter<bool>(() => _isFocused && dialog.IsAlive);
        InitializeOrDestroy();
    }

    public DialogBase Dialog { get; }

    public string? Name => _proto.Name;

    public SceneObject? GameObject => Dialog.IsAlive ? Dialog.SceneObject : null;

    /// <summary>The dialog's own switch for input, as scripts see it. False when the dialog is destroyed.</summary>
    public IValue<bool> ScriptInputEnabled { get; }

    public IGettable<bool> ScriptFocused => _scriptFocused;

    /// <summary>The conditions that the dialog's own scripts wait for.</summary>
    internal Awaited AwaitedNow =>
        ((SerialTasks as TaskScheduler)?.AwaitedNow ?? Awaited.Nothing) | ((AsyncTasks as TaskScheduler)?.AwaitedNow ?? Awaited.Nothing);

    protected override ScriptMembers Members => DialogMembers;

    /// <summary>Calls back before the effect.</summary>
    public void Setup(Action? callback)
    {
        callback?.Invoke();
        Run(_proto.Setup);
    }

    public void Show() => Run(_proto.Show);

    public void Hide() => Run(_proto.Hide);

    /// <summary>
    /// A hide for good. The dialog's scripts end with it, and one that is still at work may be what closes it: the effect doesn't wait for that.
    /// </summary>
    public void Close()
    {
        if (SerialTasks is not { IsSerial: true })
        {
            Hide();
            return;
        }

        var last = new SerialTaskScheduler(Time);
        Run(_proto.Hide, Context.With("task_manager", last), () =>
        {
            if (last.Count > 0) AsyncTasks?.Add(TaskManagerTask.Get(this, last, false));
        });
    }

    public void Focused() => SetFocused(true, _proto.Focused);

    public void UnFocused() => SetFocused(false, _proto.UnFocused);

    /// <summary>Adds the callbacks from the dialog's opener to the scope, so that the dialog's scripts can call them.</summary>
    protected override void InitializeContext()
    {
        base.InitializeContext();
        Context.Set(Name, this)
            .Set("dialog", this)
            .Set("spawn_ux_parent", this)
            .Set("bind_registry", _bindRegistry)
            .MergeNamedEffects((_setupState as ScriptSetupState)?.Callbacks);
    }

    protected override void InitializeValues()
    {
        base.InitializeValues();
        Values?.SetFallback(Dialog);
    }

    protected override void OnDestroy()
    {
        _isFocused = false;
        Manager.Teardown.Step(() => _scriptFocused.OnChange.Invoke());
        Manager.Teardown.Step(() => _bindRegistry.Invoke(null));
        base.OnDestroy();
    }

    private void SetFocused(bool isFocused, ProtoEffect? effect)
    {
        _isFocused = isFocused;
        _scriptFocused.OnChange.Invoke();
        Run(effect);
    }

    /// <summary>Runs an effect of the definition. It may use assets that the dialog has still to load, and so it waits for them.</summary>
    private void Run(ProtoEffect? effect, Context? scope = null, Action? whenBegun = null)
    {
        if (effect is null || Destroyed) return;
        Dialog.WaitForAssetRequests(() =>
        {
            if (Destroyed) return;
            effect.Queue(scope ?? Context);
            whenBegun?.Invoke();
        });
    }
}
