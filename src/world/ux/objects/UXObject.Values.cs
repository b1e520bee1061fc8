using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <remarks>The object's values, and its copies of values of the simulation.</remarks>
public partial class UXObject
{
    private readonly List<Mirror> _mirrors = [];

    protected virtual void InitializeValues()
    {
        if (Proto is null) return;
        Values = new ValueCollection(Context, "UX", Proto.Values, () => GetEventHandler(true));
        InitializeSerializedValues();
        if (Proto.Values?.Values is { } definitions)
        {
            ProtoMirroredValue[] mirrored = [.. definitions.Values.OfType<ProtoMirroredValue>()];
            foreach (ProtoMirroredValue proto in mirrored) AddMirror(Values, proto);
            if (mirrored.Length > 0)
                definitions = definitions.Where(static entry => entry.Value is not ProtoMirroredValue).ToDictionary();
            Values.Merge(definitions, Context, "UX");
        }
        Values.SetOnChangeContext(Context);
    }

    /// <summary>Called when <see cref="Values"/> is there, and still empty.</summary>
    protected virtual void InitializeSerializedValues()
    {
    }

    private void AddMirror(ValueCollection values, ProtoMirroredValue proto)
    {
        IBindable? source = ScriptConvert.ConvertOrDefault<IBindable>(proto.Value?.Evaluate(Context));
        if (source is null && proto.Name is not null) source = ScriptedObject.ScriptGetOrDefault<IBindable>(proto.Name);
        if (source is null || MirrorValue(source, proto.As.ToFunc<object?, object?>("value", Context)) is not { } copy) return;
        (copy as BaseValue)?.Init(proto, values.Context);
        string? name = proto.Name == "mirror" ? (source as BaseValue)?.ProtoValue?.Name ?? proto.Name : proto.Name;
        if (name is not null) values.Add(name, copy);
    }

    /// <summary>A copy that follows the source in step with what is shown. It begins as the source is, unconverted.</summary>
    private IGettable? MirrorValue(IBindable source, Func<object?, object?>? convert)
    {
        if (source is not IGettable) return null;
        IGettable copy = source switch
        {
            Clamped<FixedPointNumber> clamped => MirrorClamped(clamped, convert),
            Clamped<long> clamped => MirrorClamped(clamped, convert),
            TagsValue tags => new TagsValue(tags.Get()) { Scope = MIRROR_SCOPE },
            _ when convert is null && HasFixedType(source) => VarValue.Create(ContentOf(source), MIRROR_SCOPE),
            _ => new VarValue(ContentOf(source), MIRROR_SCOPE),
        };
        if (copy is ISettable settable) _mirrors.Add(new Mirror(this, source, settable, convert));
        return copy;
    }

    /// <summary>Whether the source can never become a value of another type.</summary>
    private static bool HasFixedType(IBindable source) =>
        source.GetType().TryGetGenericInterface(typeof(IGettable<>), out Type? face) && face.GetGenericArguments()[0] is { IsValueType: true } type
        && Nullable.GetUnderlyingType(type) is null;

    private IGettable MirrorClamped<T>(Clamped<T> source, Func<object?, object?>? convert)
    {
        Clamped<T> copy = new(source.Get(), MirrorBound(source.Min), MirrorBound(source.Max)) { Scope = MIRROR_SCOPE };
        return convert is null ? copy : new ConvertedClamped<T>(copy);
    }

    /// <summary>A bound that tells of no changes is the same for both.</summary>
    private IGettable<T>? MirrorBound<T>(IGettable<T>? bound) => bound is IBindable source ? MirrorValue(source, null) as IGettable<T> : bound;

    /// <summary>Tags, lists and maps change in place: a copy that held them would be ahead of its turn, and find nothing new then.</summary>
    private static object? ContentOf(IBindable source) =>
        source is TagsValue tags ? tags.Get().ToArray() : Payload.Snapshot(source.UnwrapGettable());

    private void StopMirroring()
    {
        foreach (Mirror mirror in _mirrors) mirror.Stop();
        _mirrors.Clear();
    }

    /// <summary>A copy whose conversion may give anything. Only numbers of the source's type keep to the bounds.</summary>
    private sealed class ConvertedClamped<T>(Clamped<T> number) : VarValue(number.Get(), MIRROR_SCOPE), ISettable
    {
        void ISettable.Set(object? value)
        {
            if (value.IsNumeric() && ScriptConvert.TryConvert(value, out T? converted) && ScriptFunctions.EqualTo(converted, value))
            {
                number.Set(converted!);
                value = number.Get();
            }
            Set(value);
        }

        /// <summary>Finds the bounds, too.</summary>
        public override bool ScriptTryGet(object? key, out object? result) =>
            base.ScriptTryGet(key, out result) || number.ScriptTryGet(key, out result);
    }

    /// <summary>Brings each change of a source to one copy.</summary>
    private sealed class Mirror
    {
        private readonly UXObject _owner;
        private readonly IBindable _source;
        private readonly ISettable _copy;
        private readonly Func<object?, object?>? _convert;
        private long _told;
        private long _shown;

        public Mirror(UXObject owner, IBindable source, ISettable copy, Func<object?, object?>? convert)
        {
            (_owner, _source, _copy, _convert) = (owner, source, copy, convert);
            _source.OnChange?.Add(Follow);
        }

        public void Stop() => _source.OnChange?.Remove(Follow);

        private void Follow()
        {
            object? value = ContentOf(_source);
            if (_convert is not null) value = _convert(value);
            long turn = ++_told;
            _owner.Manager.Sequence(() => _owner.QueueAction(Show, Show), Show);

            void Show()
            {
                // An update that was cancelled came at once, and may have overtaken others.
                if (turn <= _shown || _owner.Destroyed) return;
                _shown = turn;
                _copy.Set(value);
            }
        }
    }
}
