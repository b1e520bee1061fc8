using System;

namespace Ormelle;

/// <summary>Work that another thread hands to the main thread.</summary>
public static class ResponseManager
{
    public static void AddNewResponseFromAnyThread(ResponseDispatcher response)
    {
        SdkHolder holder = SdkHolder.Now;
        lock (holder.Responses) holder.Responses.Enqueue(response);
    }

    /// <summary>Runs the queued responses, and those that are added meanwhile. After an error the rest waits for the next frame.</summary>
    public static void DispatchResponseOnUiThread()
    {
        while (TakeNext() is { } response) response.DispatchResponse();
    }

    private static ResponseDispatcher? TakeNext()
    {
        SdkHolder holder = SdkHolder.Now;
        lock (holder.Responses) return holder.Responses.TryDequeue(out ResponseDispatcher? next) ? next : null;
    }
}

public interface IResponseDispatcher
{
    void DispatchResponse();
}

public sealed class ResponseDispatcher(Action? _action) : IResponseDispatcher
{
    public void DispatchResponse() => _action?.Invoke();
}
