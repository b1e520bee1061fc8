using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>A collection that is one value of something else. All that is asked of the value, the collection answers.</summary>
public abstract class WrappedValueCollection(ValueCollection values)
    : IGettable<ValueCollection>, ISerializableValue, IChangeContextual, ISharedValue, IScriptInspectable
{
    public WeakEvent OnChange { get => values.OnChange; set => values.OnChange = value; }

    public bool HasPopulatedSharedValues => values.HasPopulatedSharedValues;

    public virtual int SharedSchemaID => values.SharedSchemaID;

    public virtual int SharedInstanceID => values.SharedInstanceID;

    public virtual Dictionary<string, object?>? SharedKeyParams => values.SharedKeyParams;

    public ValueCollection Get() => values;

    object? IGettable.Get() => values;

    public void AddDependency(IBindable? value) => values.AddDependency(value);

    public void RemoveDependency(IBindable? value) => values.RemoveDependency(value);

    public bool GetPayload(out object? payload, bool withMeta)
    {
        Dictionary<string, object?> payloads = values.GetSerializedValues(withMeta);
        payload = payloads.Count > 0 ? payloads : null;
        return payload is not null;
    }

    public void SetPayload(object? payload) =>
        values.LoadSerializedValues(ScriptConvert.ConvertOrDefault<Dictionary<string, object?>>(payload));

    public virtual void SetOnChangeContext(IScriptInspectable? context) => values.SetOnChangeContext(context);

    public void LoadSerializedValues(Dictionary<string, object?>? values) => Get().LoadSerializedValues(values);

    public Dictionary<string, object?> GetSerializedValues() => values.GetSerializedValues();

    public virtual bool ScriptTryGet(object? key, out object? result) => values.ScriptTryGet(key, out result);
}

/// <summary>A collection as a value of another.</summary>
public class NestedValueCollection(ValueCollection values) : WrappedValueCollection(values)
{
    public ProtoValueCollection? Proto => Get().Proto;
}
