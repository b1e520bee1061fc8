using System;
using System.Threading.Tasks;
using Stage.Bridge;

namespace Ormelle;

/// <summary>
/// The callback of one request, and its pending result. That completes with the platform's first answer, also with one that makes no
/// sense: others wait in line behind it.
/// </summary>
/// <param name="interfaceName">The Java interface that the platform calls.</param>
/// <param name="decode">Turns what the platform answered into a result, on the platform's thread; null is an answer, too.</param>
/// <param name="fail">The result for an answer that can't be read.</param>
internal class JavaAnswer<T>(string interfaceName, Func<JavaObject?, T> decode, Func<string, T> fail) : JavaProxy(interfaceName)
{
    /// <summary>Completes the result. Code that awaits it runs on another thread: the platform's own has more to do.</summary>
    private readonly TaskCompletionSource<T> _result = new(TaskCreationOptions.RunContinuationsAsynchronously);

    public Task<T> Result => _result.Task;

    public void onResult(JavaObject? result) => Complete(() => decode(result));

    public void onGetPlayerIdentities(JavaObject? result) => onResult(result);

    protected void Complete(Func<T> read)
    {
        T result;
        try
        {
            result = read();
        }
        catch (Exception error)
        {
            result = fail(error.Message);
        }

        _result.TrySetResult(result);
    }
}
