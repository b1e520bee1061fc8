/*
 * Gives the hub's debug dialog its tools. Button tools do one action in Run, while the larger
 * elements connect several buttons when they are initialized, woken or started. Managers are
 * mostly reached through an Instance that may be null, and then the action is left out. The state
 * of the attribution override is static, so it outlives the panel that shows it.
 */
using System;
using System.Numerics;
using CV.Hub.Core.DataProviders.CVOrmelle;
using CV.Hub.Core.Managers.Message;
using CV.Hub.Core.Managers.Player;
using CV.Hub.Core.Managers.PlayerLevel;
using CV.Hub.Core.Managers.Profile;
using CV.Hub.Core.Util;
using CV.Praxel;
using CVOrmelle.SDKInt._AppsFlyer;
using Stage;
using Stage.Device;
using Stage.UI;

namespace CV.Hub.UI;

public class RestartAppButton : DebugButtonTool
{
    protected override void Run()
    {
        HubDebug.LogWarning("RESTART APP");
        GameManager.Reset();
    }
}

public class ShowForceUpdateButton : DebugButtonTool
{
    /// <summary>
    /// Show is handed to PreShow to be called from there, and not called here directly.
    /// </summary>
    protected override void Run() => HubUIManager.Instance?.RequestDialog<HubForceUpdateDialog>(callback_: static (dialog, _) => dialog.PreShow(dialog.Show));
}

public class ParticlesTestButton : DebugButtonTool
{
    protected override void Run()
    {
        HubDebug.LogWarning("TESTING PARTICLES");
        // Plays at the middle of the screen: 1920 by 1080 gives 960, 540.
        TapFXManager.Instance.PlayTapClickFX(TapFXManager.TapQuality.Default, new Vector2(Screen.Width / 2, Screen.Height / 2));
    }
}

public class ShowFPSButton : DebugButtonTool
{
    protected override void Run() => HubUIManager.Instance?.FPSTracker?.ToggleDisplay();
}

public class OverrideLocalNotificationTimeSpanButton : DebugButtonTool
{
    protected override void Run()
    {
        HubDebug.LogWarning("Overriding the time to fire Local Notifications");
        MessageManager.Instance?.OverrideLocalNotificationTimeSpan();
    }
}

public class PlayerDebug : DebugElement
{
    public Button? LevelDownButton, LevelUpButton, DeletePlayerButton;

    /// <summary>
    /// Each call adds the handlers again, so call it once for each element. Buttons that aren't set
    /// are skipped.
    /// </summary>
    public override void Initialize(IDebugDialog debugDialog, string? label)
    {
        base.Initialize(debugDialog, label);
        LevelDownButton?.OnClick.Add(static () => Change("LEVEL DOWN PLAYER", -1));
        LevelUpButton?.OnClick.Add(static () => Change("LEVEL UP PLAYER", 1));
        DeletePlayerButton?.OnClick.Add(static () =>
        {
            HubDebug.LogWarning("DELETE PLAYER");
            // The program quits afterwards even where there is no PlayerManager and nothing was
            // deleted.
            PlayerManager.Instance?.DeletePlayer();
            HubDebug.LogWarning("Application will close now.");
            Stage.Engine.Current.Quit();
        });
    }

    /// <summary>
    /// The number is a step relative to the present level, so -1 goes down by one.
    /// </summary>
    private static void Change(string text, int levels)
    {
        HubDebug.LogWarning(text);
        PlayerLevelManager.Instance?.DebugUpdateLevel(levels);
    }
}

/// <summary>Shows something of the player that testers need elsewhere: a click into the field copies it.</summary>
public abstract class CopiedField : ScriptBehaviour
{
    /// <summary>
    /// May be null: then nothing is shown and Copy has no effect.
    /// </summary>
    protected abstract InputField? Field { get; }

    /// <summary>
    /// Read once, when the object starts; later changes of the profile don't reach the field.
    /// </summary>
    protected abstract string Content { get; }

    /// <summary>Called by the field, once the player selects it.</summary>
    public void Copy() => Field?.Text.CopyToClipboard();

    protected override void WhenStarted()
    {
        if (Field is { IsAlive: true } field) field.Text = Content;
    }
}

public class PlayerGAT : CopiedField
{
    public InputField? GATInputField;

    protected override InputField? Field => GATInputField;

    /// <summary>
    /// With no ProfileManager only the label remains. The label is part of the text, so Copy takes
    /// it along.
    /// </summary>
    protected override string Content => $"GAT: {ProfileManager.Instance?.GAT}";
}

public class PlayerId : CopiedField
{
    public InputField? PlayerIdInputField;

    protected override InputField? Field => PlayerIdInputField;

    protected override string Content => $"PlayerId: \n{ProfileManager.Instance?.PlayerId}";
}

public static class AttributionDebugHelper
{
    /// <summary>
    /// The panel that woke last, or null once that one is destroyed.
    /// </summary>
    public static AttributionDebug? Panel { get; internal set; }

    /// <summary>
    /// Can also be set from outside the panel, which then shows it when next enabled.
    /// </summary>
    public static bool AttributionTestingOverridden { get; set; }
}

public class AttributionDebug : DebugElement
{
    private static readonly Colour s_magenta = new(1, 0, 1, 1), s_white = new(1, 1, 1, 1);

    public Button? toggleAttributionTestingOverrideButton, verifyAttributionSDKInitButton;

    protected override void WhenWoken()
    {
        AttributionDebugHelper.Panel = this;
        toggleAttributionTestingOverrideButton?.OnClick.Add(() =>
        {
            // Flips the value: false becomes true, and the next click makes it false again. The
            // colour has to be renewed by hand after that.
            AttributionDebugHelper.AttributionTestingOverridden ^= true;
            ShowState();
        });
        verifyAttributionSDKInitButton?.OnClick.Add(CVAppsFlyerInitializer.VerifySDKInitialization);
    }

    /// <summary>
    /// The override may have changed while the panel was hidden, so the colour is set each time it
    /// appears.
    /// </summary>
    protected override void WhenEnabled() => ShowState();

    protected override void WhenDestroyed()
    {
        // If a newer panel has woken before this one is destroyed, its entry must stay.
        if (AttributionDebugHelper.Panel == this) AttributionDebugHelper.Panel = null;
    }

    private void ShowState()
    {
        // The colour goes on the image of the button's own object; without a button or image
        // nothing happens.
        if (toggleAttributionTestingOverrideButton?.SceneObject.Get<Image>() is { } image)
            image.Colour = AttributionDebugHelper.AttributionTestingOverridden ? s_magenta : s_white;
    }
}

/// <summary>Shows each of the hub's errors as players see it.</summary>
public class ErrorDebug : DebugElement
{
    public Button? showErrorButton, testExceptionButton;
    public ChoiceList? errorSelector;

    protected override void WhenStarted()
    {
        showErrorButton?.OnClick.Add(ShowError);
        testExceptionButton?.OnClick.Add(ReportException);
        // Removes entries that came with the content, so that the list holds only names of the
        // enum.
        errorSelector?.Clear();
        errorSelector?.Add(Enum.GetNames<LyrraErrorCodes>());
    }

    private static void ReportException()
    {
        try
        {
            // Really thrown, and not just created, because throwing is what gives an exception its
            // stack trace for the report.
            throw new TestAppFlowFakeException("THROWING FAKE EXCEPTION HERE!!!");
        }
        catch (TestAppFlowFakeException error)
        {
            Log.Error(error.Message);
            CVOrmelleManager.SDK.LogHandledException(error);
        }
    }

    private void ShowError()
    {
        // The list shows the enum's names, so the chosen text parses back to its code. Text that
        // doesn't parse, or a list that is gone, shows no dialog.
        if (errorSelector is { IsAlive: true } choice && Enum.TryParse(choice.ChosenText, out LyrraErrorCodes code)) ErrorDisplay.ShowErrorDialog(code, true);
    }
}

/// <summary>
/// A type of its own lets ReportException catch just the exception it throws itself.
/// </summary>
public class TestAppFlowFakeException : Exception
{
    public TestAppFlowFakeException()
    {
    }

    public TestAppFlowFakeException(string message) : base(message)
    {
    }
}

/// <summary>Marks the place for test input in content. It does nothing by itself.</summary>
public class HubDebugInput : ScriptBehaviour;
