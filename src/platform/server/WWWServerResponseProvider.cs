using System;
using System.Collections;
using System.Collections.Generic;
using System.Linq;
using System.Text;
using CV.Engine;
using Stage.Web;

namespace CV.Server;

/// <summary>Answers requests.</summary>
public interface IServerResponseProvider
{
    /// <param name="callback">Gets one answer, unless the request is aborted.</param>
    void PostRequest(Request request, Action<Response>? callback);
}

/// <summary>Sends requests over the network.</summary>
public class WWWServerResponseProvider : IServerResponseProvider
{
    public virtual void PostRequest(Request request, Action<Response>? callback) =>
        CVEngineUtils.StartCoroutine(Start(request, CreateResponse, callback));

    public IEnumerator Start(Request request, Action<Response>? callback) => Start(request, CreateResponse, callback);

    /// <summary>The steps of a transfer, for a routine.</summary>
    /// <param name="responseFactory">Gets no web request where nothing was sent. Where it gives nothing, there is no answer.</param>
    public IEnumerator Start(Request request, Func<Request, WebRequest?, Response?> responseFactory, Action<Response>? callback)
    {
        Response? response = null;
        WebRequest? webRequest = null;
        if (!request.Cancelled && !request.Aborted)
        {
            response = Try(request, () =>
            {
                request.NotifyStart();
                webRequest = CreateWebRequest(request).Send();
                return null;
            });

            while (webRequest is { IsDone: false } && request.Running) yield return null;
            // A request that couldn't be sent because it runs already goes on.
            if (webRequest is not null) request.NotifyComplete();
        }

        response ??= Try(request, () => responseFactory(request, webRequest));
        if (response is not null) callback?.Invoke(response);
    }

    public WebRequest CreateWebRequest(Request request)
    {
        IEnumerable<string> fields = (request.FormFields ?? [])
            .Select(static field => $"{Uri.EscapeDataString(field.Key)}={Uri.EscapeDataString(field.Value)}");
        string query = string.Join('&', fields);
        Request.Verb verb = request.Method != Request.Verb.Auto ? request.Method
            : request.JsonBody is not null ? Request.Verb.PUT
            : request.FormFields is not null ? Request.Verb.POST
            : Request.Verb.GET;
        var webRequest = new WebRequest(query.Length > 0 ? $"{request.URL}?{query}" : request.URL, verb.ToString()) { Origin = request.Origin };
        if (request.JsonBody is not null) webRequest.Body = Encoding.UTF8.GetBytes(request.JsonBody);
        foreach ((string name, string value) in request.Headers ?? []) webRequest.SetHeader(name, value);
        return webRequest;
    }

    public Response? CreateResponse(Request request, WebRequest? webRequest)
    {
        if (request.Aborted) return null;
        if (request.Cancelled || webRequest is null) return new Response(request, null, null, "Request was cancelled.");
        return webRequest.Failure switch
        {
            WebFailure.None => new Response(request, webRequest.Text, webRequest.AnswerHeaders, null) { Bytes = webRequest.Bytes },
            WebFailure.NeverSent => Response.Unsent(request, webRequest.ErrorText),
            _ => new Response(request, null, webRequest.AnswerHeaders, webRequest.ErrorText),
        };
    }

    private static Response? Try(Request request, Func<Response?> step)
    {
        try
        {
            return step();
        }
        catch (Exception error)
        {
            return Response.Unsent(request, error.Message);
        }
    }
}
