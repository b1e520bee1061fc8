namespace CV.Ivra;

public static class Value
{
    public static VarValue<T> Create<T>(T value_, string? scope_ = null) => new(value_, scope_);
}
