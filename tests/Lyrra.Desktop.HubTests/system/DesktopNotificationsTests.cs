using System;
using System.Collections.Generic;
using System.Diagnostics;
using System.IO;
using System.Threading.Tasks;
using Stage.Device;
using Stage.Tests;
using Tmds.DBus.Protocol;
using Xunit;

namespace Lyrra.Desktop.Tests;

using Notification = Stage.Device.Notification;

public class DesktopNotificationsTests : EngineTest
{
    private readonly List<string> _told = [];

    [Fact]
    public void Without_a_service_the_window_asks_for_attention()
    {
        using var nobody = new SessionBusNotifier(() => null);
        using var nowhere = new SessionBusNotifier(() => "unix:path=/nowhere/at/all");
        foreach (SessionBusNotifier system in (SessionBusNotifier[])[nobody, nowhere, nowhere])
        {
            int before = _told.Count;
            Schedule(Create(system), 1);
            RunUntil(() => _told.Count > before);
        }

        Assert.Equal(["attention", "attention", "attention"], _told);
        Assert.Equal(2, TakeLog().Count);
    }

    /// <summary>A real bus, where the machine has one, with a service of the test's own.</summary>
    [Fact]
    public void The_players_desktop_shows_reminders()
    {
        using Process? daemon = StartBus(out string address);
        Assert.SkipWhen(daemon is null, "This machine has no bus.");
        try
        {
            using var service = new DBusConnection(address);
            Wait(service.ConnectAsync().AsTask());
            var desktop = new Desktop();
            service.AddMethodHandler(desktop);
            Wait(service.RequestNameAsync("org.freedesktop.Notifications", RequestNameOptions.None));

            using var system = new SessionBusNotifier(() => address);
            DesktopNotifications notifications = Create(system);
            Schedule(notifications, 3);
            RunUntil(() => desktop.Calls.Count == 1);
            Schedule(notifications, 3);
            RunUntil(() => desktop.Calls.Count == 2);
            Schedule(notifications, 4);
            RunUntil(() => desktop.Calls.Count == 3);
            Assert.Equal(["0 Title 3: a &lt;b&gt; &amp; c", "7 Title 3: a &lt;b&gt; &amp; c", "0 Title 4: a &lt;b&gt; &amp; c"], desktop.Calls);

            // Another program's, and then ours, which may still be on its way.
            desktop.Press(service, 99);
            RunUntil(() =>
            {
                desktop.Press(service, 9);
                return _told.Count == 2;
            });
            Assert.Equal(["front", "data 4"], _told);
            notifications.CancelShown();
            RunUntil(() => desktop.Calls.Count == 4);
            Assert.Equal("close 8", desktop.Calls[3]);
        }
        finally
        {
            daemon.Kill();
        }
    }

    private static void Wait(Task task) => RunUntil(() => task.IsCompleted);

    private DesktopNotifications Create(SessionBusNotifier system)
    {
        var notifications = new DesktopNotifications(system, () => _told.Add("attention"), () => _told.Add("front"));
        notifications.Opened += _told.Add;
        notifications.AddChannel(new NotificationChannel("c", "", ""));
        return notifications;
    }

    private static void Schedule(DesktopNotifications notifications, int id) => notifications.Schedule(new Notification
    {
        Id = id, Channel = "c", Title = $"Title {id}", Text = "a <b> & c", Data = $"data {id}", FireTime = Stage.Engine.Clock.GetUtcNow().UtcDateTime, ShowsInForeground = true,
    });

    private static Process? StartBus(out string address)
    {
        address = "";
        try
        {
            Process daemon = Process.Start(new ProcessStartInfo("dbus-daemon", ["--session", "--nofork", "--print-address"]) { RedirectStandardOutput = true, RedirectStandardError = true })!;
            address = daemon.StandardOutput.ReadLine() ?? "";
            return address.Length > 0 ? daemon : null;
        }
        catch (Exception error) when (error is System.ComponentModel.Win32Exception or IOException)
        {
            return null;
        }
    }

    /// <summary>Counts its notifications from 7 on.</summary>
    private sealed class Desktop : IPathMethodHandler
    {
        private volatile List<string> _calls = [];
        private uint _last = 6;

        public List<string> Calls => _calls;

        public string Path => "/org/freedesktop/Notifications";

        public bool HandlesChildPaths => false;

        public ValueTask HandleMethodAsync(MethodContext context)
        {
            Reader reader = context.Request.GetBodyReader();
            switch (context.Request.MemberAsString)
            {
                case "GetCapabilities":
                {
                    using MessageWriter answer = context.CreateReplyWriter("as");
                    answer.WriteArray((string[])["body", "body-markup"]);
                    context.Reply(answer.CreateMessage());
                    break;
                }
                case "Notify":
                {
                    reader.ReadString();
                    uint replaced = reader.ReadUInt32();
                    reader.ReadString();
                    string text = $"{replaced} {reader.ReadString()}: {reader.ReadString()}";
                    using MessageWriter answer = context.CreateReplyWriter("u");
                    answer.WriteUInt32(++_last);
                    context.Reply(answer.CreateMessage());
                    _calls = [.. _calls, text];
                    break;
                }
                case "CloseNotification":
                    _calls = [.. _calls, $"close {reader.ReadUInt32()}"];
                    break;
            }

            return default;
        }

        public void Press(DBusConnection service, uint number)
        {
            using MessageWriter signal = service.GetMessageWriter();
            signal.WriteSignalHeader(null, Path, "org.freedesktop.Notifications", "ActionInvoked", "us");
            signal.WriteUInt32(number);
            signal.WriteString("default");
            service.TrySendMessage(signal.CreateMessage());
        }
    }
}
