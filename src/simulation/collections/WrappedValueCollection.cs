using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>A collection that is one value of something else. All that is asked of the value, the collection answers.</summary>
public abstract class WrappedValueCollection(ValueCollection values_)
    : IGettable<ValueCollection>, ISerializableValue, IChangeContextual, ISharedValue, IScriptInspectable
{
    public WeakEvent OnChange { get => values_.OnChange; set => values_.OnChange = value; }

    public bool HasPopulatedSharedValues => values_.HasPopulatedSharedValues;

    public virtual int SharedSchemaID => values_.SharedSchemaID;

    public virtual int SharedInstanceID => values_.SharedInstanceID;

    public virtual Dictionary<string, object?>? SharedKeyParams => values_.SharedKeyParams;

    public ValueCollection Get() => values_;

    object? IGettable.Get() => values_;

    public void AddDependency(IBindable? value_) => values_.AddDependency(value_);

    public void RemoveDependency(IBindable? value_) => values_.RemoveDependency(value_);

    public bool GetPayload(out object? payload_, bool withMeta_)
    {
        Dictionary<string, object?> payloads = values_.GetSerializedValues(withMeta_);
        payload_ = payloads.Count > 0 ? payloads : null;
        return payload_ is not null;
    }

    public void SetPayload(object? payload_) =>
        values_.LoadSerializedValues(ScriptConvert.ConvertOrDefault<Dictionary<string, object?>>(payload_));

    public virtual void SetOnChangeContext(IScriptInspectable? context_) => values_.SetOnChangeContext(context_);

    public void LoadSerializedValues(Dictionary<string, object?>? values_) => Get().LoadSerializedValues(values_);

    public Dictionary<string, object?> GetSerializedValues() => values_.GetSerializedValues();

    public virtual bool ScriptTryGet(object? key_, out object? result_) => values_.ScriptTryGet(key_, out result_);
}

/// <summary>A collection as a value of another.</summary>
public class NestedValueCollection(ValueCollection values_) : WrappedValueCollection(values_)
{
    public ProtoValueCollection? Proto => Get().Proto;
}
