using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using Stage.Device;
using Xunit;

namespace Stage.Tests.Device;

public class MachineTests : DeviceTest
{
    [Fact]
    public void The_machine_tells_what_it_is()
    {
        Begin();
        string id = Machine.Id;
        Assert.Matches("^[0-9a-f]{32}$", id);
        Assert.Matches(@"^[^-]+API-34 \(\w+\)$", Machine.OperatingSystem);
        Assert.All([Machine.Model, Machine.ProcessorType], text => Assert.Equal(text.Trim(), text));
        Assert.InRange(Machine.MemoryUsed, 1, Machine.MemorySize);
        Begin().Run(frames: 4);
        Assert.Equal((id, TimeSpan.FromSeconds(2)), (Machine.Id, Machine.Uptime));

        // An id that can't be kept holds for this run.
        File.Delete(Path.Combine(Folder, "device-id"));
        Directory.CreateDirectory(Path.Combine(Folder, "device-id"));
        Begin();
        Assert.NotEqual(id, Machine.Id);
        Assert.Equal(Machine.Id, Machine.Id);
    }

    [Theory]
    [InlineData("https://example.com/a?b=c d", "https://example.com/a?b=c%20d")]
    [InlineData("HTTP://example.com", "http://example.com/")]
    [InlineData("file:///etc/hosts", null)]
    [InlineData("/usr/bin/true", null)]
    [InlineData("example.com", null)]
    [InlineData("mailto:me@example.com", "mailto:me@example.com")]
    [InlineData("store://pdp/?id=a", "store://pdp/?id=a")]
    [InlineData("", null)]
    public void Addresses_are_opened_but_no_files(string address, string? opened)
    {
        Begin();
        Assert.Equal(opened is not null, Application.OpenLink(address));
        Assert.Equal(opened, Platform.OpenedLinks.SingleOrDefault()?.AbsoluteUri);
    }

    [Fact]
    public void Notifications_come_when_they_are_due_and_replace_each_other()
    {
        Engine engine = Begin();
        INotifications notifications = Application.Notifications;
        List<string> received = [];
        notifications.Received += notification => received.Add($"{notification.Title} at {Time.RealNow}");
        notifications.AddChannel(new NotificationChannel("default", "", ""));
        Schedule(1, "replaced", 1);
        Schedule(1, "once", 2);
        Schedule(2, "cancelled", 1);
        Schedule(3, "again", 1, repeat: 2);
        notifications.Cancel(2);
        engine.Run(frames: 7);
        Assert.Equal(["again at 1", "once at 2", "again at 3"], received);
        Assert.Equal([NotificationStatus.Delivered, NotificationStatus.Unknown, NotificationStatus.Scheduled],
            new[] { 1, 2, 3 }.Select(notifications.StatusOf));

        notifications.CancelScheduled();
        notifications.CancelShown();
        engine.Run(frames: 7);
        Assert.Equal((3, NotificationStatus.Unknown), (received.Count, notifications.StatusOf(3)));
        Assert.Throws<ArgumentException>(() => notifications.Schedule(new Notification { Id = 1, Channel = "other" }));

        void Schedule(int id, string title, double seconds, double? repeat = null) => notifications.Schedule(new Notification
        {
            Id = id, Channel = "default", Title = title, FireTime = DateTime.UtcNow.AddSeconds(seconds),
            RepeatInterval = repeat is { } interval ? TimeSpan.FromSeconds(interval) : null,
        });
    }
}
