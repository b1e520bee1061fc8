using System;
using System.Collections.Concurrent;
using System.Collections.Generic;
using System.Reflection;
using CV.Core;
using CV.Ivra;
using Stage;

namespace CV.Praxel;

/// <remarks>The user interface as scripts see it.</remarks>
public partial class UIManager
{
    private static readonly ScriptMembers<UIManager> _members = new ScriptMembers<UIManager>()
        .Value("stack", ui => ui.ScriptStack)
        .Value("toaster", ui => ui.Toaster)
        .Value("top_dialog", ui => ui.TopDialog)
        .Value("shown_dialogs", ui => ui.ShownDialogs)
        .Value("showing_title_dialog", ui => ui.ShowingTitleDialog)
        .Value("camera", ui => ui.UICamera)
        .Value("3dcamera", ui => ui.UI3DCamera)
        .Value("canvas", ui => ui.UICanvas)
        .Value("overlay_canvas", ui => ui.TopOverlayCanvas)
        .Value("title_layer_root", ui => ui.TitleLayerRoot)
        .Value("last_game_object", ui => ui.LastActedObject)
        .Value("sfx_volume", ui => ui.SFXVolume)
        .Value("music_volume", ui => ui.MusicVolume)
        .Settable("multi_touch_enabled", ui => ui.MultiTouchEnabled, (ui, isOn) => ui.MultiTouchEnabled = isOn)
        .Settable("taptics_enabled", ui => ui.TapticsEnabled, (ui, isOn) => ui.TapticsEnabled = isOn)
        .Function("get_dialog", ui => ui.ScriptGetDialog, evaluateArgs: false)
        .Function("is_dialog_on_stack", ui => ui.IsDialogOnStack, evaluateArgs: false)
        .Function("pixel_adjust_point", ui => ui.PixelAdjustPoint)
        .Function("pixel_adjust_rect", ui => ui.PixelAdjustRect)
        .Function("rectangle_contains_screen_point", ui => ui.RectangleContainsScreenPoint)
        .Function("screen_point_to_local_point_in_rectangle", ui => ui.ScreenPointToLocalPointInRectangle)
        .Function("screen_point_to_world_point_in_rectangle", ui => ui.ScreenPointToWorldPointInRectangle);

    private static readonly ConcurrentDictionary<Type, IReadOnlyList<string>> _dialogScriptNames = new();
    private static readonly Stage.PerEngine<Context> _dialogContext = new();

    private object?[]? _kept;
    private IScriptInspectable? _inspector;

    /// <summary>Every registered class, under each of its names. Made at the first use.</summary>
    public static Context DialogTypesContext => _dialogContext.Known ?? (Instance is { } ui ? _dialogContext.Known = ui.NameDialogs() : Context.Create());

    /// <summary>
    /// The names by which scripts and events call a class: as in C#, the same in lower case, and in the scripts' spelling.
    /// </summary>
    public static IReadOnlyList<string> GetDialogScriptNames(Type type) => _dialogScriptNames.GetOrAdd(type, static type =>
    {
        string name = type.DeclarationName(false);
        return [name, name.ToLowerInvariant(), type.GetCustomAttribute<ProtoNameAttribute>(inherit: true)?.Names[0] ?? name.Scriptify()!];
    });

    public virtual bool ScriptTryGet(object? key, out object? result) =>
        _members.TryGet(this, ref _kept, key, out result) || (_inspector ??= new BehaviourInspector(this)).ScriptTryGet(key, out result);

    /// <summary>The topmost dialog of a class, or of a name. What content defines is given as its scripts know it.</summary>
    public object? ScriptGetDialog(IScriptInspectable? context, Expression dialogExpression)
    {
        DialogBase? found = Evaluate(dialogExpression, context) switch
        {
            string name => GetTopDialog(name),
            Type type => GetTopDialog(type),
            _ when dialogExpression is OptionalExpression => null,
            _ => throw new InvalidOperationException($"Invalid dialog expression: {dialogExpression}"),
        };
        return (object?)found?.UXDialog ?? found;
    }

    public bool IsDialogOnStack(IScriptInspectable? context, Expression dialogExpression) => Evaluate(dialogExpression, context) switch
    {
        Type type => StackIndex(type) >= 0,
        _ when dialogExpression is OptionalExpression => false,
        _ => throw new InvalidOperationException($"Unable to find dialog type: {dialogExpression}"),
    };

    private static object? Evaluate(Expression expression, IScriptInspectable? context) =>
        expression.TryEvaluate(Context.Create(DialogTypesContext, context), out object? result) ? result.UnwrapGettable() : null;

    private Context NameDialogs()
    {
        Context names = Context.Create();
        foreach ((Type type, DialogTypeInfo info) in _dialogTypeInfo)
        {
            if (info.IsNamed) names.Set(GetDialogScriptNames(type), type);
        }

        return names;
    }

    /// <summary>The dialogs by their places: from the bottom up, or from the top down below zero.</summary>
    public class DialogStackInspector(List<DialogStackInfo> stack_) : IBindable, IScriptInspectable
    {
        private readonly List<DialogStackInfo> _stack = stack_ ?? throw new ArgumentNullException(nameof(stack_));
        private bool _isTelling, _isChanged;

        /// <summary>Raised after each change of the stack.</summary>
        public WeakEvent OnChange { get; set; } = new();

        public void AddDependency(IBindable? value) => value?.OnChange?.Add(OnChange);

        public void RemoveDependency(IBindable? value) => value?.OnChange?.Remove(OnChange);

        public bool ScriptTryGet(object? key, out object? result)
        {
            result = null;
            if (!ScriptConvert.TryConvert(key, out int index)) return false;
            if (index < 0) index += _stack.Count;
            if ((uint)index >= (uint)_stack.Count) return false;
            result = _stack[index].Dialog;
            return true;
        }

        /// <summary>Tells listeners that the stack has changed. One of them may change it again: then all are told once more.</summary>
        internal void Tell()
        {
            _isChanged = true;
            if (_isTelling) return;
            _isTelling = true;
            while (_isChanged)
            {
                _isChanged = false;
                Guarded.Run(static changed => changed.Invoke(), OnChange);
            }

            _isTelling = false;
        }
    }
}
