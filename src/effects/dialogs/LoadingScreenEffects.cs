/*
 * Passes the commands to begin, end and force closed a loading screen on to the UIManager, which
 * the effects reach through one shared property.
 */
using System;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <inheritdoc cref="UIManager.BeginLoadingScreen"/>
public class BeginLoadingScreenEffect : Effect
{
    public override void Execute(IScriptInspectable? context) => LoadingScreens.UI.BeginLoadingScreen();
}

/// <inheritdoc cref="UIManager.EndLoadingScreen"/>
public class EndLoadingScreenEffect : Effect
{
    public override void Execute(IScriptInspectable? context) => LoadingScreens.UI.EndLoadingScreen();
}

/// <inheritdoc cref="UIManager.ForceCloseLoadingScreen"/>
public class ForceCloseLoadingScreenEffect : Effect
{
    public override void Execute(IScriptInspectable? context) => LoadingScreens.UI.ForceCloseLoadingScreen();
}

file static class LoadingScreens
{
    /// <summary>
    /// Read anew at each access, so a UIManager that appears later is found; with none, the effect
    /// throws.
    /// </summary>
    public static UIManager UI => UIManager.Instance ?? throw new InvalidOperationException("The program has no user interface");
}
