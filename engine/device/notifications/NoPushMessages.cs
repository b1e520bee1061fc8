using System;
using System.Threading.Tasks;

namespace Stage.Device;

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
