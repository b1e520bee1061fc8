using System;
using System.Net;
using System.Net.Http;

namespace Stage.Tests;

/// <summary>
/// The proxy of all tests, which is chosen once for a process. It stands for the internet; servers on this machine must be reached without it.
/// </summary>
internal static class TestProxy
{
    static TestProxy() => HttpClient.DefaultProxy = new WebProxy(new LoopbackServer(static request => Answer(request)).Address);

    /// <summary>From a request to the whole answer.</summary>
    public static Func<string, byte[]> Answer { get; set; } = Refuse;

    /// <summary>Called before the first request. Nothing can be reached at first.</summary>
    public static void Use() => Answer = Refuse;

    private static byte[] Refuse(string request) => LoopbackServer.Answer([], 502);
}
