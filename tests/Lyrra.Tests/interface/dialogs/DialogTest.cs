using System;
using System.Collections.Generic;
using System.Linq;
using System.Reflection;
using CV.Praxel;
using Stage;
using Stage.Device;
using Stage.Tests;
using Stage.UI;

namespace Lyrra.Tests.Presentation;

/// <summary>A test with a user interface, and a class of dialogs for each mode.</summary>
public abstract class DialogTest : ContentTest
{
    protected const string Address = "dialog";

    /// <summary>A card that comes and goes in a tenth of a second.</summary>
    protected const string Fading = "fading";

    protected DialogTest(ApplicationSettings? settings = null) : base(settings)
    {
        Write("dialog.json", """{ "object": { "rect": {} } }""");
        Write("fading.json", """
            { "object": { "rect": {}, "components": { "CanvasGroup": {}, "DialogTransitionFade": { "duration": 0.1 }, "Veil": {} },
              "children": [ { "rect": {}, "components": { "CanvasGroup": {} } } ] } }
            """);
        Write("broken.json", """{ "object": { "rect": { "size": [1, } } }""");
        Input = new SceneObject("input").Add<EventSystem>();
        UI = new SceneObject("ui", rectangle: true).Add<TestRoot>();
        UI.RegisterDialogType<Page>(UI.Transform, Address, DialogMode.Fullscreen);
        UI.RegisterDialogType<Tip>(UI.Transform, Address, DialogMode.Taptip);
        UI.RegisterDialogType<Card>(UI.Transform, Address, DialogMode.Popup);
        UI.RegisterDialogType<Question>(UI.Transform, Address, DialogMode.ExclusivePopup);
        UI.RegisterDialogType<Frame>(UI.Transform, Address, DialogMode.Persistent);
    }

    protected override IReadOnlyList<Assembly> Components => [.. base.Components, typeof(UIManager).Assembly];

    protected UIManager UI { get; }

    protected EventSystem Input { get; }

    /// <summary>The dialogs that live, from the bottom up: their first letters, and their states.</summary>
    protected string Stack => string.Join(' ', UI.DialogStack.Select(info => $"{info.DialogType.Name[0]}:{info.state}"));

    protected void Push<T>(Action<Dialog>? callback = null, object? state = null, string? address = null) where T : Dialog =>
        UI.PushDialog<T>(state, callback, address);

    /// <summary>Pushes a dialog and waits until it is there.</summary>
    protected T Open<T>(object? state = null) where T : Dialog
    {
        T? opened = null;
        UI.PushDialog<T>(state, dialog => opened = dialog);
        Engine.Run(frames: 5);
        return opened!;
    }

    /// <summary>A test can follow the dialog's steps, and have each of them do anything.</summary>
    public class Dialog : DialogBase
    {
        public static Action<Dialog, string>? Happens { get; set; }

        /// <summary>How many frames a dialog takes to go; none where nothing is said.</summary>
        public static Func<int>? TimeToGo { get; set; }

        public override void SetupUX(object? state, Action? callback) => Tell("setup_ux", () => base.SetupUX(state, callback));

        public override void SetupFromObject(object? setupState, Action? postSetupCallback) =>
            Tell("setup", () => base.SetupFromObject(setupState, postSetupCallback));

        public override void OnPreShow() => Tell("pre_show", base.OnPreShow);

        public override void OnShow() => Tell("show", base.OnShow);

        public override void OnHide() => Tell("hide", base.OnHide);

        public override void OnFocused() => Tell("focus", base.OnFocused);

        public override void OnUnfocused() => Tell("unfocus", base.OnUnfocused);

        public override void Cleanup() => Tell("cleanup", base.Cleanup);

        public override bool OnHardwareBackButtonClicked()
        {
            Happens?.Invoke(this, "back");
            return this is not Tip;
        }

        public override void TransitionOut(bool closing, Action? transitionCompleteCB) =>
            base.TransitionOut(closing, () => Wait(TimeToGo?.Invoke() ?? 0, () => transitionCompleteCB?.Invoke()));

        private static void Wait(int frames, Action then)
        {
            if (frames == 0) then();
            else UIManager.Instance!.OnNextFrameCall(() => Wait(frames - 1, then));
        }

        private void Tell(string what, Action goOn)
        {
            Happens?.Invoke(this, what);
            goOn();
        }
    }

    public class Page : Dialog;

    public class Tip : Dialog;

    public class Card : Dialog;

    public class Question : Dialog;

    public class Frame : Dialog;

    public override void Dispose()
    {
        (Dialog.Happens, Dialog.TimeToGo) = (null, null);
        base.Dispose();
    }

    /// <summary>Has no title dialog.</summary>
    private sealed class TestRoot : UIManager
    {
        public override void HideAndUnloadTitleDialog()
        {
        }
    }
}
