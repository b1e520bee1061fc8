using System;
using System.Collections.Generic;
using CV.Core;
using CV.Praxel;
using Stage;
using Stage.Text;
using Stage.Tweens;
using Stage.UI;

namespace Corvane.Kelvar.UI;

/// <summary>A short message that comes, stays for a while and goes.</summary>
public class ToasterMessage : CVWidget
{
    public MeshText? Title, Description;
    public Image? Image;
    public CVFade? Fader;

    /// <summary>Images that take the colour of each message, and keep their own opacity.</summary>
    public List<Image> ColoredImages = [];

    /// <summary>How many seconds of real time a message stays.</summary>
    public float ToasterDuration = 3;

    private SetupState? _setupState;
    private Tween _waitTask;

    /// <summary>Counts the messages: what an ended one still had to do comes to nothing.</summary>
    private int _run;

    /// <summary>From the beginning of a message to the end of its way out.</summary>
    public bool Animating { get; private set; }

    public void Setup(SetupState setup, Action? onComplete)
    {
        SetOut();
        int run = _run;
        (_setupState, Animating) = (setup, true);
        GuiHelper.SetTextSafe(Title, setup.Title);
        GuiHelper.SetTextSafe(Description, setup.Description);
        if (GuiHelper.ActivateIf(Image, !string.IsNullOrEmpty(setup.Image))) GuiHelper.SetSprite(Image, setup.Image);
        if (Fader is { IsAlive: true } fader) fader.Show(() => IfCurrent(run, Stay));
        else Stay();
        foreach (Image image in ColoredImages)
        {
            if (image is { IsAlive: true }) image.Colour = setup.Color with { A = image.Colour.A };
        }

        void Stay() => _waitTask = Tween.Call(ToasterDuration, () => IfCurrent(run, Leave)).InRealTime();

        void Leave()
        {
            if (Fader?.Hide(() => IfCurrent(run, End)) is null) End();
        }

        void End()
        {
            Animating = false;
            onComplete?.Invoke();
        }
    }

    /// <summary>Takes the message away at once. It doesn't call back.</summary>
    public void SetOut()
    {
        _run++;
        _waitTask.Kill();
        Animating = false;
        if (Fader is not { IsAlive: true } fader) return;
        fader.Kill();
        fader.SetOut();
        fader.CanvasGroup.SetAlpha(fader.HideOpacity);
    }

    /// <summary>The message stays.</summary>
    public void OnClickTravel() => _setupState?.TravelCallback?.Invoke();

    private void IfCurrent(int run, Action action)
    {
        if (run == _run && IsAlive) action();
    }

    public class SetupState
    {
        public string? Title { get; set; }

        public string? Description { get; set; }

        /// <summary>The address of a sprite.</summary>
        public string? Image { get; set; }

        /// <summary>Runs when the button of the message is pressed.</summary>
        public Action? TravelCallback { get; set; }

        public Colour Color { get; set; } = Colour.White;

        /// <summary>Without a colour the message is black.</summary>
        public static SetupState FromScriptSetupState(ScriptSetupState state) => new()
        {
            Title = state.Param<LocalizedString>("title")?.ToString(),
            Description = state.Param<LocalizedString>("description")?.ToString(),
            Image = state.Param<string>("image"),
            Color = state.Param("color", Colour.Clear),
            TravelCallback = state.Callback("travel"),
        };
    }
}

/// <summary>Shows messages one after another, in the one widget that there is for them.</summary>
public class ToasterManager(Func<ToasterMessage?> widget)
{
    /// <summary>In seconds of real time, so that messages of the same moment come in their order.</summary>
    private const float Delay = 0.2f;

    private readonly List<ToasterMessage.SetupState> _toasters = [];

    public void PushToaster(ToasterMessage.SetupState setup)
    {
        _toasters.Add(setup);
        if (_toasters.Count == 1) Tween.Call(Delay, Next).InRealTime();
    }

    /// <summary>Does nothing while a message is seen: that calls at its end.</summary>
    public void Next()
    {
        if (widget() is not { IsAlive: true, Animating: false } toaster) return;
        toaster.SceneObject.SetActive(_toasters.Count > 0);
        if (_toasters.Count == 0) return;
        ToasterMessage.SetupState next = _toasters[0];
        _toasters.RemoveAt(0);
        toaster.Setup(next, Next);
    }

    public void Clear()
    {
        _toasters.Clear();
        if (widget() is not { IsAlive: true } toaster) return;
        toaster.SetOut();
        toaster.SceneObject.SetActive(false);
    }
}
