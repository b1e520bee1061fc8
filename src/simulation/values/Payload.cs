using CV.Core;

namespace CV.Ivra;

/// <summary>Turns what scripts put into values, lists, maps and modifiers into what a save can hold, and back.</summary>
public static class Payload
{
    /// <summary>
    /// False for what can't be saved. Content that can be saved as it is, is its own payload; it is never changed, only copied where it
    /// must be.
    /// </summary>
    public static bool TryCreate(object? content_, out object? payload_)
    {
        payload_ = content_;
        return CVSerializer.CanSerialize(content_, SerializableTypes.Instance);
    }

    /// <summary>The content of a payload that was read.</summary>
    public static object? Restore(object? payload_) => payload_;

    /// <summary>
    /// What a value keeps of what a script gives it. Results of list operators are views of other lists, which may go on changing: they
    /// are copied.
    /// </summary>
    public static object? Own(object? content_)
    {
        if (content_ is not ListOp view) return content_;
        var copy = new object?[view.Count];
        view.CopyTo(copy, 0);
        return copy;
    }
}
