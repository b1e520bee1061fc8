using System;
using System.Threading.Tasks;

namespace Stage;

public static class TaskExtensions
{
    /// <summary>Logs the error of a task that isn't awaited. Being cancelled is no error.</summary>
    public static async void Forget(this Task task)
    {
        try
        {
            await task.ConfigureAwait(false);
        }
        catch (OperationCanceledException)
        {
        }
        catch (Exception error)
        {
            Log.Exception(error);
        }
    }
}
