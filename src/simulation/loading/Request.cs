using System;
using CV.Core;

namespace CV.Ivra;

/// <summary>The names of requests: the kind of work, and its object.</summary>
public sealed partial class LoadManager
{
    public enum Process
    {
        Invoke,
        LoadProtoData,
        LoadCatalog,
        LoadStringTable,
        LoadGameContent,
        FetchData,
        ClearData,
        UnloadProtoData,
        UnloadCatalog,
        UnloadStringTable,
        UnloadGameContent,
        Await,
    }

    public enum Status
    {
        /// <summary>Not worked out yet.</summary>
        Unknown,
        /// <summary>Everything that it waits for is done: the next update begins its work.</summary>
        Ready,
        Completed,
        Processing,
        NotStarted,
        /// <summary>Something that it waits for isn't done.</summary>
        Queued,
        /// <summary>An outside task is still running.</summary>
        Waiting,
        /// <summary>In memory, and still needed by a request that isn't done.</summary>
        Loaded,
        /// <summary>By a caller, by a failure, or because of something that it waits for.</summary>
        Canceled,
    }

    public readonly record struct RequestKey(Process Process, uint ID)
    {
        public static implicit operator RequestKey(Request request) => request.Key;
    }

    /// <summary>
    /// The number of a target: a name, an address, a task. Its load and its unload share it, for as long as a request holds it.
    /// </summary>
    internal sealed class Identifier(object value, uint id)
    {
        public object Value { get; } = value;

        public uint ID { get; } = id;
    }

    public readonly struct RequestInfo
    {
        internal RequestInfo(Process process, Identifier identifier) => (Key, Identifier) = (new(process, identifier.ID), identifier);

        internal RequestInfo(Process process, uint id) => Key = new(process, id);

        public RequestKey Key { get; }

        internal Identifier? Identifier { get; }

        public override string ToString() => Identifier is null ? $"{Key.Process}:{Key.ID}" : $"{Key.Process}({Identifier.Value})";
    }

    /// <summary>
    /// A caller's hold on one unit of work. Two requests for the same work are the same request. Making one starts nothing.
    /// </summary>
    public readonly struct Request : IEquatable<Request>
    {
        private readonly RequestState _state;

        internal Request(object? state)
        {
            _state = state as RequestState ?? throw new InvalidOperationException("invalid state for request");
            Key = _state.Info.Key;
        }

        public Process Process => Key.Process;

        public uint ID => Key.ID;

        public object? Target => _state?.Info.Identifier?.Value;

        public Status Status => _state?.Status ?? Status.Unknown;

        internal RequestKey Key { get; }

        public static bool operator ==(Request left, Request right) => left.Key == right.Key;

        public static bool operator !=(Request left, Request right) => left.Key != right.Key;

        public static Request LoadProtoData(LoadManager manager, string id, string version)
        {
            Contract.RequiresNotNull(id, "id");
            Contract.RequiresNotNull(version, "version");
            Contract.RequiresNotNull(manager, "manager");
            lock (manager._lockObj)
            {
                Request request = CreateRequest(manager, Process.LoadProtoData, ProtoDataRequest.Create, (id, version), id);
                ((ProtoDataRequest)request._state).Ask(version);
                return request;
            }
        }

        public static Request LoadCatalog(LoadManager manager, string uri) =>
            CreateRequest(manager, Process.LoadCatalog, CatalogRequest.Create, Argument.Required(uri), uri);

        public static Request LoadStringTable(LoadManager manager, string tableName) =>
            CreateRequest(manager, Process.LoadStringTable, StringTableRequest.Create, Argument.Required(tableName), tableName);

        public static Request LoadGameContent(LoadManager manager, string dataTag) =>
            CreateRequest(manager, Process.LoadGameContent, GameContentRequest.Create, Argument.Required(dataTag), dataTag);

        public static Request UnloadProtoData(LoadManager manager, string id) =>
            Unload(manager, Process.UnloadProtoData, Process.LoadProtoData, Argument.Required(id));

        public static Request UnloadCatalog(LoadManager manager, string uri) =>
            Unload(manager, Process.UnloadCatalog, Process.LoadCatalog, Argument.Required(uri));

        public static Request UnloadStringTable(LoadManager manager, string tableName) =>
            Unload(manager, Process.UnloadStringTable, Process.LoadStringTable, Argument.Required(tableName));

        public static Request UnloadGameContent(LoadManager manager, string dataTag) =>
            Unload(manager, Process.UnloadGameContent, Process.LoadGameContent, Argument.Required(dataTag));

        public static Request Await(LoadManager manager, System.Threading.Tasks.Task task) =>
            CreateRequest(manager, Process.Await, AwaitRequest.Create, Argument.Required(task), task);

        public static Request Invoke(LoadManager manager, Action action) =>
            Invoke(manager, static (_, action) => action(), Argument.Required(action));

        public static Request Invoke(LoadManager manager, Action<Request> action) =>
            Invoke(manager, static (request, action) => action(request), Argument.Required(action));

        public static Request Invoke<T>(LoadManager manager, Action<T> action, T param) =>
            Invoke(manager, static (_, call) => call.action(call.param), (action: Argument.Required(action), param));

        public static Request Invoke<T>(LoadManager manager, Action<Request, T> action, T param) =>
            CreateRequest(manager, Process.Invoke, InvokeRequest<T>.Create, (Argument.Required(action), param));

        public static Request ClearData(LoadManager manager) =>
            CreateRequest(manager, Process.ClearData, ClearDataRequest.Create, (object?)null);

        public bool Equals(Request other) => Key == other.Key;

        public override bool Equals(object? obj) => obj is Request other && Equals(other);

        public override int GetHashCode() => Key.GetHashCode();

        public override string? ToString() => _state?.ToString();

        private static Request Unload(LoadManager manager, Process process, Process loadProcess, string target) =>
            CreateRequest(manager, process, UnloadRequest.Create, loadProcess, target);
    }
}
