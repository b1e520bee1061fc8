using System;
using System.Collections.Generic;
using System.Text;
using Stage;
using Stage.Web;

namespace CV.Server;

/// <summary>Sends plain texts, apart from the queue of the game server.</summary>
public interface ICVHttpClient
{
    ICVHttpTask StartRequest(CVHttpRequest request, Action<CVHttpRequest, CVHttpResponse>? callback);

    /// <summary>The callbacks of cancelled tasks are never called.</summary>
    void CancelAllTasks();

    /// <inheritdoc cref="CancelAllTasks"/>
    void Cleanup();
}

public interface ICVHttpTask
{
    void Start();

    void Abort();
}

public class CVHttpRequest
{
    public string Url { get; set; } = "";

    public string Method { get; set; } = "";

    public string? Content { get; set; }

    /// <summary>The caller's own.</summary>
    public object? UserData { get; set; }

    public Dictionary<string, string> Headers { get; set; } = [];
}

public class CVHttpResponse
{
    /// <summary>The body of the answer; after an error, as much of it as came.</summary>
    public string Content { get; set; } = "";

    public Exception? Error { get; set; }

    public Dictionary<string, string> Headers { get; set; } = [];
}

public static class CVNetworking
{
    /// <param name="sendPut">Whether PUT is sent as that. Some servers of old callers know no verbs but GET and POST.</param>
    public static ICVHttpClient CreateHttpClient(bool sendPut = false) => new CVHttpClient_Default(sendPut);
}

internal sealed class CVHttpClient_Default(bool sendPut) : ICVHttpClient
{
    private readonly List<HttpTask> _tasks = [];

    private bool SendsPut => sendPut;

    public ICVHttpTask StartRequest(CVHttpRequest request, Action<CVHttpRequest, CVHttpResponse>? callback)
    {
        var task = new HttpTask(this, request, callback);
        _tasks.Add(task);
        task.Start();
        return task;
    }

    public void CancelAllTasks()
    {
        while (_tasks.Count > 0) _tasks[0].Abort();
    }

    public void Cleanup() => CancelAllTasks();

    private sealed class HttpTask(CVHttpClient_Default client, CVHttpRequest request, Action<CVHttpRequest, CVHttpResponse>? callback)
        : ICVHttpTask, IDisposable
    {
        private WebRequest? _www;

        public void Start()
        {
            bool hasBody = request.Method == "POST" || client.SendsPut && request.Method == "PUT";
            _www = new WebRequest(request.Url, hasBody ? request.Method : "GET");
            // Some servers refuse an empty body.
            if (hasBody) _www.Body = Encoding.UTF8.GetBytes(string.IsNullOrEmpty(request.Content) ? " " : request.Content);
            foreach ((string name, string value) in request.Headers) _www.SetHeader(name, value);
            CVWWWManager.Instance.Register(_www.Send(), Complete);
        }

        public void Abort()
        {
            if (_www is not null) CVWWWManager.Instance.Unregister(_www);
            _www = null;
            client._tasks.Remove(this);
        }

        public void Dispose() => Abort();

        private void Complete(WebRequest www)
        {
            try
            {
                callback?.Invoke(request, new CVHttpResponse
                {
                    Content = www.Text,
                    Error = string.IsNullOrEmpty(www.ErrorText) ? null : new Exception(www.ErrorText),
                    Headers = new Dictionary<string, string>(www.AnswerHeaders, StringComparer.OrdinalIgnoreCase),
                });
            }
            finally
            {
                client._tasks.Remove(this);
            }
        }
    }
}

/// <summary>Tells of transfers that have ended, once a frame and in the order in which they began.</summary>
public sealed class CVWWWManager : ScriptBehaviour
{
    private static CVWWWManager? _instance;

    private readonly List<(WebRequest Transfer, Action<WebRequest> Completion)> _callbacks = [];

    /// <summary>Stays when scenes change, so that the answers still reach their callers.</summary>
    public static CVWWWManager Instance
    {
        get
        {
            if (_instance is { IsAlive: true }) return _instance;
            SceneObject holder = Stage.Engine.Current.Scenes.Create(nameof(CVWWWManager));
            Stage.Engine.Current.Scenes.Keep(holder);
            return _instance = holder.Add<CVWWWManager>();
        }
    }

    public void Register(WebRequest transfer, Action<WebRequest> completion)
    {
        if (_callbacks.Exists(entry => entry.Transfer == transfer))
            throw new InvalidOperationException("Attemping to register the same WWW twice");
        _callbacks.Add((transfer, completion));
    }

    public void Unregister(WebRequest transfer) => _callbacks.RemoveAll(entry => entry.Transfer == transfer);

    protected override void EachFrame()
    {
        while (_callbacks.FindIndex(static entry => entry.Transfer.IsDone) is >= 0 and int i)
        {
            (WebRequest transfer, Action<WebRequest> completion) = _callbacks[i];
            _callbacks.RemoveAt(i);
            completion(transfer);
        }
    }
}
