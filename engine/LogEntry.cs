namespace Stage;

/// <summary>A line of the log with the stack it came from.</summary>
public readonly record struct LogEntry(LogKind Kind, string Text, string Stack);
