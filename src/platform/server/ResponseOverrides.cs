using System;
using System.Collections.Generic;
using System.Globalization;
using System.Linq;
using System.Reflection;
using CV.Core;

namespace CV.Server;

/// <summary>Answers a request in place of the server.</summary>
public interface IResponseOverride
{
    Response GenerateResponse(Request request);
}

/// <summary>Answers some endpoints by itself and passes on the rest.</summary>
public class OverridableServerResponseProvider : IServerResponseProvider
{
    private readonly Dictionary<string, IResponseOverride> _activeOverrides = [];

    /// <summary>Answers all other requests. Without it they find no connection.</summary>
    public IServerResponseProvider? FallbackProvider { get; set; }

    public void SetOverride(string endpoint, IResponseOverride? responseOverride)
    {
        if (responseOverride is null) ClearOverride(endpoint);
        else _activeOverrides[endpoint] = responseOverride;
    }

    public void ClearOverride(string endpoint) => _activeOverrides.Remove(endpoint);

    public void PostRequest(Request request, Action<Response>? callback)
    {
        if (_activeOverrides.TryGetValue(request.Endpoint, out IResponseOverride? active)) callback?.Invoke(active.GenerateResponse(request));
        else if (FallbackProvider is not null) FallbackProvider.PostRequest(request, callback);
        else callback?.Invoke(new Response(request, null, null, "Cannot connect to host."));
    }
}

/// <summary>Always gives the same JSON.</summary>
public class JsonResponseOverride(string? json) : IResponseOverride
{
    private readonly string _json = json ?? "";

    public JsonResponseOverride(Dictionary<string, object?> json) : this(Json.Write(json))
    {
    }

    public Dictionary<string, string> ResponseHeaders { get; } = new()
    {
        ["STATUS"] = "HTTP/1.1 200 OK",
        ["CONTENT-TYPE"] = "application/json; charset=utf-8",
        ["CONTENT-LENGTH"] = (json ?? "").Length.ToString(CultureInfo.InvariantCulture),
    };

    public Response GenerateResponse(Request request) => new(request, _json, ResponseHeaders, null);
}

/// <summary>The endpoints that an override is for.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class ResponseOverrideAttribute(params string[] endpoints) : Attribute
{
    public string[] Endpoints => endpoints;
}

/// <summary>The overrides that there are for each endpoint.</summary>
public class ResponseOverrideRepository
{
    private readonly Dictionary<string, List<IResponseOverride>> _registeredOverrides = [];

    public IEnumerable<string> Endpoints => _registeredOverrides.Keys;

    /// <summary>Makes one of each override in the assembly that names its endpoints. One that can't be made is left out.</summary>
    public static ResponseOverrideRepository FromAssemblyAttributes(Assembly assembly)
    {
        ArgumentNullException.ThrowIfNull(assembly);
        var repository = new ResponseOverrideRepository();
        foreach (Type type in assembly.GetTypes().Where(typeof(IResponseOverride).IsAssignableFrom))
        {
            if (type.GetCustomAttribute<ResponseOverrideAttribute>() is not { } attribute || TryCreate(type) is not { } created) continue;
            foreach (string endpoint in attribute.Endpoints) repository.RegisterOverride(endpoint, created);
        }
        return repository;
    }

    public void RegisterOverride(string endpoint, IResponseOverride responseOverride)
    {
        ArgumentNullException.ThrowIfNull(responseOverride);
        if (!_registeredOverrides.TryGetValue(endpoint, out List<IResponseOverride>? overrides)) _registeredOverrides[endpoint] = overrides = [];
        overrides.Add(responseOverride);
    }

    /// <summary>In the order of their registration.</summary>
    public IEnumerable<IResponseOverride> GetOverrides(string endpoint) => _registeredOverrides.GetValueOrDefault(endpoint) ?? [];

    private static IResponseOverride? TryCreate(Type type)
    {
        try
        {
            return (IResponseOverride?)Activator.CreateInstance(type);
        }
        catch (Exception error) when (error is MemberAccessException or TargetInvocationException)
        {
            return null;
        }
    }
}
