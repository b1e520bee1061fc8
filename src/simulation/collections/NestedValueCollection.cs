using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>A collection as a value of another.</summary>
public class NestedValueCollection(ValueCollection values_)
    : IGettable<ValueCollection>, ISerializableValue, IChangeContextual, ISharedValue, IScriptInspectable
{
    public ProtoValueCollection? Proto => values_.Proto;

    public WeakEvent OnChange
    {
        get => values_.OnChange;
        set => values_.OnChange = value;
    }

    public bool HasPopulatedSharedValues => values_.HasPopulatedSharedValues;

    public int SharedSchemaID => values_.SharedSchemaID;

    public int SharedInstanceID => values_.SharedInstanceID;

    public Dictionary<string, object?>? SharedKeyParams => values_.SharedKeyParams;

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

    public void SetOnChangeContext(IScriptInspectable? context_) => values_.SetOnChangeContext(context_);

    public void LoadSerializedValues(Dictionary<string, object?>? values) => values_.LoadSerializedValues(values);

    public Dictionary<string, object?> GetSerializedValues() => values_.GetSerializedValues();

    public bool ScriptTryGet(object? key, out object? result) => values_.ScriptTryGet(key, out result);
}
