namespace Stage;

/// <summary>The numbers are known outside: log files and reports hold them.</summary>
public enum LogKind
{
    Error = 0,
    Assert = 1,
    Warning = 2,
    Log = 3,
    Exception = 4,
}
