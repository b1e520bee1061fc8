namespace CV.Ivra;

public static class Value
{
    public static VarValue<T> Create<T>(T value, string? scope = null) => new(value, scope);
}
