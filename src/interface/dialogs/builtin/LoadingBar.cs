using System;
using CV.Core;
using Stage;
using Stage.Text;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Shows how far the program has started. Once that is done, the bar belongs to others until the next start.</summary>
public class LoadingBar : ScriptBehaviour
{
    private static readonly PerEngine<Start> _start = new(static () => new Start());

    public MeshText? ProgressLabel;
    public Slider? ProgressBar;

    /// <summary>Each stands for a share of the whole.</summary>
    public enum LoadingStates
    {
        InitialScene = 0,
        LocalProtoData = 1,
        Unpacking = 2,
        Login = 3,
        PostLogin = 4,
        Preloading = 5,
        Finished = 6,
    }

    private static LoadingBar? Live => _start.Current.Bar is { IsAlive: true } bar ? bar : null;

    /// <param name="progressCallback">From 0 to 1.</param>
    /// <param name="messageCallback">Not shown.</param>
    public static void Setup(Func<float>? progressCallback, Func<LocalizedString?>? messageCallback) => Follow(progressCallback, isEnd: false);

    public static void Setup(LoadingStates state) =>
        Follow(() => (float)state / (int)LoadingStates.Finished, isEnd: state == LoadingStates.Finished);

    public static void Show() => Live.SetGameObjectActive(true);

    public static void Hide() => Live.SetGameObjectActive(false);

    protected override void WhenWoken() => _start.Current.Bar = this;

    protected override void WhenStarted() => Refresh();

    protected override void EachFrame() => Refresh();

    private static void Follow(Func<float>? progress, bool isEnd)
    {
        (_start.Current.Progress, _start.Current.IsEnding, _start.Current.IsOver) = (progress, isEnd, false);
        Live?.Refresh();
    }

    private void Refresh()
    {
        Start start = _start.Current;
        if (start.IsOver) return;
        float progress = start.Progress?.Invoke() ?? 0;
        if (ProgressBar is { IsAlive: true } slider && slider.Value != progress) slider.Value = progress;
        if (ProgressLabel is { IsAlive: true, Text.Length: > 0 } label) label.Text = "";
        start.IsOver = start.IsEnding;
    }

    /// <summary>How far the program's start has come, and the bar that shows it.</summary>
    private sealed class Start
    {
        public LoadingBar? Bar;
        public Func<float>? Progress;
        public bool IsEnding, IsOver;
    }
}
