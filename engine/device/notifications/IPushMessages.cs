using System;
using System.Threading.Tasks;

namespace Stage.Device;

/// <summary>Messages that a server sends to this device.</summary>
public interface IPushMessages
{
    /// <summary>A message came while the program runs. Its title and text are null where it has nothing to show.</summary>
    event Action<string?, string?>? Received;

    /// <summary>Whether this device can get messages at all.</summary>
    Task<bool> IsAvailable();

    /// <summary>The address under which a server reaches this device; null where none can.</summary>
    Task<string?> GetToken();
}

/// <summary>For devices that no server can reach.</summary>
public sealed class NoPushMessages : IPushMessages
{
    public event Action<string?, string?>? Received
    {
        add { }
        remove { }
    }

    public Task<bool> IsAvailable() => Task.FromResult(false);

    public Task<string?> GetToken() => Task.FromResult<string?>(null);
}
