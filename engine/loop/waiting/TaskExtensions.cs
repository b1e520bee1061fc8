using System;
using System.Threading.Tasks;

namespace Stage;

public static class TaskExtensions
{
    /// <summary>For a task that isn't awaited: its error is logged. Being cancelled is no error.</summary>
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
