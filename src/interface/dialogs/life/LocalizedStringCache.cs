using System;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>
/// A text of the loaded content, looked up once for each content. While the content lacks it, the fallback stands in, and each use looks
/// again. It listens to changes of the content until it is released.
/// </summary>
public class LocalizedStringCache
{
    private readonly string? _id;
    private readonly string? _fallback;
    private LocalizedString _cachedValue = LocalizedString.Empty;
    private bool _cached, _released;

    public LocalizedStringCache(string? id, string? fallback = "")
    {
        (_id, _fallback) = (id, fallback);
        GameProtoData.ProtoDataChanged += InvalidateCache;
    }

    public LocalizedString Value
    {
        get
        {
            if (_cached) return _cachedValue;
            _cached = LocalizationHelper.TryFind(_id, out LocalizedString? found);
            return _cachedValue = _cached ? found ?? LocalizedString.Empty : LocalizedString.Invalid(_fallback);
        }
    }

    public override string ToString() => Value.ToString();

    public string Format(params object?[]? parameters) => Value.Format(parameters).ToString();

    public void InvalidateCache() => (_cachedValue, _cached) = (LocalizedString.Empty, false);

    public void Release()
    {
        GameProtoData.ProtoDataChanged -= InvalidateCache;
        _released = true;
    }

    /// <summary>Lets the cache be used again after a release.</summary>
    public void Reenable()
    {
        if (!_released) return;
        GameProtoData.ProtoDataChanged += InvalidateCache;
        InvalidateCache();
        _released = false;
    }
}

/// <summary>The label in the field, or the labels, show a text of the content.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class LocalizedTextAttribute(string id, string fallback = "[Missing loc]") : Attribute
{
    public LocalizedStringCache? LocString { get; } = new(id, fallback);

    public override string ToString() => LocString?.ToString() ?? "";
}
