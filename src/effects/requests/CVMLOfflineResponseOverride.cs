using System;
using System.Collections.Generic;
using CV.Core;
using CV.Engine;
using CV.Ivra;
using CV.Server;

namespace CV.Praxel;

/// <summary>Answers requests with what a function of the content gives. Offered to programs that build on this one.</summary>
/// <param name="func_">Gives a map, which is sent as JSON.</param>
/// <param name="ctxResolver_">Gives the scope in which the function runs.</param>
public class CVMLOfflineResponseOverride(ProtoFunc func_, Func<IScriptInspectable?> ctxResolver_) : IResponseOverride
{
    private readonly ProtoFunc _func = func_ ?? throw new ArgumentNullException(nameof(func_));
    private readonly Func<IScriptInspectable?> _ctxResolver = ctxResolver_ ?? throw new ArgumentNullException(nameof(ctxResolver_));

    public Response GenerateResponse(Request request)
    {
        List<string> errors = [];
        var lifetime = new CallbackToken();
        try
        {
            object? result = null;
            bool succeeds = _func.CreateValueInstance(_ctxResolver(), null, lifetime) is IScriptInvokable function
                && function.TryInvoke(out result, errors, []);
            string? text = succeeds && ScriptConvert.TryConvert(result, out Dictionary<string, object?>? answer)
                ? Json.Write(answer, GameJson.CustomSerializer)
                : null;
            return new Response(request, text, text is null ? null : new JsonResponseOverride(text).ResponseHeaders, string.Join('\n', errors));
        }
        finally
        {
            lifetime.Invoke();
        }
    }
}
