using System;
using CV.Core;
using CV.Engine;
using Stage;
using Stage.Bridge;
using Stage.Input;
using Stage.Platform;
using Stage.UI;
using Xunit;

namespace Lyrra.Desktop.Tests;

/// <summary>The device's messages, in the program's own window.</summary>
[Collection("Engine")]
public sealed class AlertTests : IDisposable
{
    private readonly NullPlatform _device = new();
    private readonly Engine _engine;
    private int _answers;

    public AlertTests()
    {
        Log.Output = null;
        _engine = new Engine(new EngineSettings { Platform = _device, Components = [typeof(StringTableManager).Assembly] });
        CVPluginListener.Initialize();
        CVNativeAppUtility.ShowNativeAlert("Lost", "No network", "OK", () => _answers++);
        _engine.Run(frames: 60);
        Assert.Equal(0, _answers);
    }

    public void Dispose() => _engine.Dispose();

    [Theory]
    [InlineData(null)]
    [InlineData(Key.Escape)]
    [InlineData(Key.Enter)]
    public void A_message_stays_until_the_player_answers(Key? key)
    {
        if (key is { } pressed) _device.Send(new PlatformEvent(PlatformEventKind.KeyDown, (long)pressed));
        else _device.Click(Clicks.MiddleOf(_engine.Scenes.Find<Button>()!));
        _engine.Run(frames: 3);
        Assert.Equal((1, null), (_answers, _engine.Scenes.Find<Alert>()));
    }

    /// <summary>Whoever closes the window or ends the session doesn't have to answer first, and what is still to be saved is.</summary>
    [Fact]
    public void The_program_can_end_while_a_message_stands()
    {
        bool isSaved = false;
        _engine.AddLastWork(async () =>
        {
            await Frame.Next();
            isSaved = true;
        });
        MainThread.Post(_engine.Quit);
        _engine.Run(frames: 600);
        Assert.True(isSaved);
    }

    [Fact]
    public void One_that_something_closes_counts_as_answered()
    {
        _engine.Scenes.Find<Alert>()!.SceneObject.Destroy();
        _engine.Run(frames: 3);
        Assert.Equal(1, _answers);

        // The object that would get the answer has gone.
        CVNativeAppUtility.ShowNativeAlert("Lost", "No network", "OK", () => _answers++);
        _engine.Run(frames: 3);
        CVPluginListener.Instance.SceneObject.Destroy();
        _engine.Run(frames: 3);
        Assert.Equal((1, null), (_answers, _engine.Scenes.Find<Alert>()));
    }
}
