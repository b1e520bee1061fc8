using System;
using CV.Core;
using CV.Praxel;
using Stage;
using Stage.Device;
using Stage.Tests;
using Xunit;

namespace Lyrra.Tests.Presentation;

public class NotificationTests : EngineTest
{
    /// <summary>A key stands for one notification, also in a later run.</summary>
    [Fact]
    public void Notifications_are_known_by_their_keys()
    {
        var system = (MemoryNotifications)Application.Notifications;
        int id = "crops".GetReportHashCode();
        Schedule("early", TimeSpan.FromSeconds(1));
        Schedule("late", TimeSpan.FromSeconds(2));
        Assert.Equal(NotificationStatus.Scheduled, system.StatusOf(id));
        Engine.Run(frames: 130);
        Assert.Equal(("late", "default_channel", "field:1"), (system.Shown[id].Text, system.Shown[id].Channel, system.Shown[id].Data));
        // The machine sleeps through the night.
        Schedule("morning", TimeSpan.FromHours(9));
        Engine.Run(frames: 1);
        Platform.Sleep(9 * 3600);
        Engine.Run(frames: 60 * 60);
        Assert.Equal("morning", system.Shown[id].Text);
        Schedule("never", TimeSpan.FromSeconds(1));
        NotificationManager.CancelLocalNotification("crops");
        NotificationManager.CancelLocalNotification("nothing");
        NotificationManager.CancelDisplayedNotifications();
        Assert.Equal((NotificationStatus.Unknown, ""), (system.StatusOf(id), NotificationManager.CheckForNotificationStartup()));

        static void Schedule(string text, TimeSpan delay) => NotificationManager.ScheduleLocalNotification(
            text, Stage.Engine.Clock.GetUtcNow().UtcDateTime + delay, "crops", "field:1", "Ripe", null, null);
    }

    [Fact]
    public void Repetitions_have_names_of_their_own()
    {
        var first = new NotificationData("harvest", "Come!", "field", 1, 0, TimeSpan.Zero);
        Assert.Equal(("harvest", "harvest_repeat_2"), (first.UniqueName, new NotificationData(first, 2, TimeSpan.FromDays(1)).UniqueName));
    }
}
