using System;
using CV.Core;
using Stage;
using Stage.Text;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Shows how far the program has started.</summary>
public class LoadingBar : ScriptBehaviour
{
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

    /// <param name="progressCallback_">From 0 to 1.</param>
    /// <param name="messageCallback_">Not shown.</param>
    public static void Setup(Func<float>? progressCallback_, Func<LocalizedString?>? messageCallback_) =>
        throw new NotImplementedException("LoadingBar.Setup is missing");

    public static void Setup(LoadingStates state_) => throw new NotImplementedException("LoadingBar.Setup is missing");

    public static void Show() => throw new NotImplementedException("LoadingBar.Show is missing");

    public static void Hide() => throw new NotImplementedException("LoadingBar.Hide is missing");
}
