/*
 * Lets the account code report messages without knowing where they go.
 */
namespace CV.Auth;

public interface ILogger
{
    void Log(LogSeverity severity, string message);
}

public enum LogSeverity
{
    Normal,
    Warning,
    Error,
}
