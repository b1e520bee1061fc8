using System;
using System.IO;
using System.Linq;
using System.Net;
using System.Net.Http;
using System.Net.Sockets;
using System.Threading;
using System.Threading.Tasks;

namespace Stage.Web;

/// <summary>This machine and the networks around it, which answer to everybody who is inside of them.</summary>
internal static class PrivateNetwork
{
    private static readonly IPNetwork[] _parts =
    [
        .. new[]
        {
            "0.0.0.0/8", "10.0.0.0/8", "100.64.0.0/10", "127.0.0.0/8", "169.254.0.0/16", "172.16.0.0/12", "192.168.0.0/16", "224.0.0.0/3",
            "::/127", "fc00::/7", "fe80::/9", "ff00::/8",
        }.Select(static part => IPNetwork.Parse(part)),
    ];

    public static bool Has(IPAddress address)
    {
        IPAddress plain = address.IsIPv4MappedToIPv6 ? address.MapToIPv4() : address;
        return Array.Exists(_parts, part => part.Contains(plain));
    }

    /// <summary>One outside is enough for a server of the internet: its name may lead here only to pass for a private one.</summary>
    public static bool HasAll(IPAddress[] known) => known.Length > 0 && Array.TrueForAll(known, Has);

    /// <summary>Whether the address leads there and nowhere else. A name that nobody knows here leads nowhere.</summary>
    public static async Task<bool> Has(Uri address, CancellationToken stop)
    {
        try
        {
            return HasAll(await Dns.GetHostAddressesAsync(address.IdnHost, stop).ConfigureAwait(false));
        }
        catch (SocketException)
        {
            return false;
        }
    }

    /// <summary>Connects to anything else: a name can lead somewhere else than it did a moment before.</summary>
    public static async ValueTask<Stream> ConnectOutside(SocketsHttpConnectionContext context, CancellationToken stop)
    {
        var socket = new Socket(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
        try
        {
            await socket.ConnectAsync(context.DnsEndPoint, stop).ConfigureAwait(false);
            // For https, the request at hand is the one to the proxy itself.
            bool isProxy = context.InitialRequestMessage.Method == HttpMethod.Connect
                || context.DnsEndPoint.Host != context.InitialRequestMessage.RequestUri!.IdnHost;
            if (!isProxy && Has(((IPEndPoint)socket.RemoteEndPoint!).Address)) throw new IOException("The name leads to a private network.");
            return new NetworkStream(socket, ownsSocket: true);
        }
        catch
        {
            socket.Dispose();
            throw;
        }
    }
}
