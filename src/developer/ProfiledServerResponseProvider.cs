/*
 * Times web requests from the call of PostRequest to the moment an answer is turned into a
 * Response, and hands the result to ProfilingDataManager.
 */
using System;
using System.Diagnostics;
using CV.Engine;
using CV.Server;
using Stage.Web;

namespace CV.Praxel;

/// <summary>Tells the profiler how long servers take to answer. Offered to programs that build on this one.</summary>
public class ProfiledServerResponseProvider : WWWServerResponseProvider
{
    public override void PostRequest(Request request, Action<Response>? callback)
    {
        long start = Stopwatch.GetTimestamp();
        // The report comes before CreateResponse. Without a living manager it is skipped and the
        // request goes on; a transfer without bytes counts as 0.
        CVEngineUtils.StartCoroutine(Start(request, (answered, transfer) =>
        {
            ProfilingDataManager.Instance?.ReportRequestCompletion(
                (long)Stopwatch.GetElapsedTime(start).TotalMilliseconds, answered.IsLongPoll, answered.CurrentState, (ulong)(transfer?.Bytes?.Length ?? 0),
                transfer is { Failure: not WebFailure.None } ? Response.ErrorType.Transport : Response.ErrorType.None);
            return CreateResponse(answered, transfer);
        }, callback));
    }
}
