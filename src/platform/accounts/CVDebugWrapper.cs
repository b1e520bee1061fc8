using CV.Auth;

namespace CV.Praxel;

/// <summary>Keeps what the libraries for accounts have to say out of the program's log: it names players.</summary>
/// <param name="channel">The log's channel that they would write to.</param>
public class CVDebugWrapper(int channel) : ILogger
{
    public int Channel { get; } = channel;

    public void Log(LogSeverity severity, string message)
    {
    }
}
