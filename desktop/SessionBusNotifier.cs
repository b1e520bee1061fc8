using System;
using System.Collections.Generic;
using System.Linq;
using System.Threading.Tasks;
using Stage;
using Stage.Device;
using Tmds.DBus.Protocol;

namespace Lyrra.Desktop;

using Notification = Stage.Device.Notification;

/// <summary>The notification service of Linux desktops. Main thread only.</summary>
/// <param name="findAddress">Gives the address of the player's session bus; null where there is none. Called when something is shown.</param>
internal sealed class SessionBusNotifier(Func<string?> findAddress) : IDisposable
{
    private const string Service = "org.freedesktop.Notifications", ServicePath = "/org/freedesktop/Notifications";

    /// <summary>The service's own numbers, by id.</summary>
    private readonly Dictionary<int, uint> _shown = [];

    private Task<DBusConnection>? _bus;
    private Task<bool> _last = Task.FromResult(true);
    private bool _readsMarkup;

    /// <summary>The player has pressed the notification with this id.</summary>
    public event Action<int>? Pressed;

    /// <returns>False where no service has taken it.</returns>
    public Task<bool> Show(Notification notification) => _last = Show(notification, _last);

    public void Close(int id)
    {
        if (!_shown.Remove(id, out uint number) || _bus is not { IsCompletedSuccessfully: true, Result: var bus }) return;
        using MessageWriter writer = bus.GetMessageWriter();
        writer.WriteMethodCallHeader(Service, ServicePath, Service, "CloseNotification", "u", MessageFlags.NoReplyExpected);
        writer.WriteUInt32(number);
        bus.TrySendMessage(writer.CreateMessage());
    }

    public void Dispose()
    {
        if (_bus is { IsCompletedSuccessfully: true, Result: var bus }) bus.Dispose();
        _bus = null;
        _shown.Clear();
    }

    /// <summary>
    /// Shows one notification after the other: the next may take the place of this one, whose number must be known by then.
    /// </summary>
    private async Task<bool> Show(Notification notification, Task before)
    {
        await before;
        try
        {
            if (findAddress() is not { } address) return false;
            // The service, or the whole bus, may have been started anew since the last time.
            DBusConnection bus = await (_bus ??= Connect(address));
            _shown[notification.Id] = await bus.CallMethodAsync(
                Notify(bus, notification), static (Message answer, object? _) => answer.GetBodyReader().ReadUInt32());
            return true;
        }
        catch (Exception error)
        {
            Log.Warning($"The system shows no notifications: {error.Message}");
            Dispose();
            return false;
        }
    }

    private async Task<DBusConnection> Connect(string address)
    {
        var bus = new DBusConnection(address);
        try
        {
            await bus.ConnectAsync();
            await bus.WatchSignalAsync(
                Service, ServicePath, Service, "ActionInvoked", static (Message signal, object? _) => signal.GetBodyReader().ReadUInt32(),
                TakePress, MainThread.Context, ObserverFlags.None, null);
            string[] abilities = await bus.CallMethodAsync(
                GetCapabilities(bus), static (Message answer, object? _) => answer.GetBodyReader().ReadArrayOfString());
            _readsMarkup = abilities.Contains("body-markup");
            return bus;
        }
        catch
        {
            bus.Dispose();
            throw;
        }
    }

    private void TakePress(Notification<uint> press)
    {
        if (!press.HasValue) return;
        foreach ((int id, uint number) in _shown)
        {
            if (number != press.Value) continue;
            _shown.Remove(id);
            Pressed?.Invoke(id);
            return;
        }
    }

    private static MessageBuffer GetCapabilities(DBusConnection bus)
    {
        using MessageWriter writer = bus.GetMessageWriter();
        writer.WriteMethodCallHeader(Service, ServicePath, Service, "GetCapabilities");
        return writer.CreateMessage();
    }

    private MessageBuffer Notify(DBusConnection bus, Notification notification)
    {
        using MessageWriter writer = bus.GetMessageWriter();
        writer.WriteMethodCallHeader(Service, ServicePath, Service, "Notify", "susssasa{sv}i");
        writer.WriteString("Lyrra");
        // A notification takes the place of the one before it.
        writer.WriteUInt32(_shown.GetValueOrDefault(notification.Id));
        writer.WriteString("");
        writer.WriteString(notification.Title);
        writer.WriteString(_readsMarkup ? notification.Text.Replace("&", "&amp;").Replace("<", "&lt;").Replace(">", "&gt;") : notification.Text);
        // A press anywhere on it; the label isn't shown.
        writer.WriteArray((string[])["default", "Lyrra"]);
        writer.WriteDictionary(new Dictionary<string, VariantValue> { ["desktop-entry"] = "lyrra" });
        writer.WriteInt32(-1);
        return writer.CreateMessage();
    }
}
