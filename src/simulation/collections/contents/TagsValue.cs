using System;
using System.Collections;
using System.Collections.Generic;
using System.Runtime.CompilerServices;
using CV.Core.CollectionPool;
using CV.Ivra;

namespace CV.Core;

/// <summary>Tags that scripts change and watch. Reading the value gives them the collection.</summary>
public class TagsValue : IBindableValue<IEnumerable<string>>, IBindableValue, ISerializableValue
{
    public TagsValue(params IEnumerable<string?>? tags) => Tags = new TagCollection(tags);

    public TagCollection Tags { get; private set; }

    public string? Scope { get; set; }

    public Func<bool>? SkipIf { get; set; }

    public WeakEvent OnChange { get => Tags.OnChange; set => Tags.OnChange = value; }

    /// <summary>For tags that the definition gives a new value: there it means something when all are gone.</summary>
    internal bool SavesNone { get; init; }

    /// <summary>Each tag once.</summary>
    public IEnumerable<string> Get() => Tags.Tags;

    object? IGettable.Get() => Tags;

    public void Set(IEnumerable<string>? newTags)
    {
        // The new tags may come from the collection itself, which is cleared first.
        string[] tags = [.. newTags ?? []];
        using IDisposable _ = OnChange.Disable();
        Tags.Clear();
        Tags.Add(tags);
    }

    void ISettable.Set(object? value) => Set(NamesIn(value));

    public void AddDependency(IBindable? value) => Tags.AddDependency(value);

    public void RemoveDependency(IBindable? value) => Tags.RemoveDependency(value);

    /// <summary>The collection itself, with the tokens that its tags wait for.</summary>
    public bool GetPayload(out object? payload, bool withMeta)
    {
        bool isSaved = SavesNone || Tags.Any;
        payload = isSaved ? Tags : null;
        return isSaved;
    }

    public void SetPayload(object? payload)
    {
        if (payload is not TagCollection tags) return;
        // Watchers of the value stay.
        tags.OnChange = OnChange;
        Tags = tags;
        OnChange.Invoke();
    }

    /// <summary>The tags that a script gives: names, other tags, and lists of both.</summary>
    internal static string[] NamesIn(object? tags)
    {
        using Pool<List<string>>.Returner _ = ListPool<string>.Use(out List<string> names);
        Gather(tags);
        return [.. names];

        void Gather(object? part)
        {
            RuntimeHelpers.EnsureSufficientExecutionStack();
            part = part.UnwrapGettable();
            if (part is IEnumerable several and not string)
            {
                foreach (object? one in several) Gather(one);
            }
            else
            {
                names.Add(ScriptConvert.Convert<string>(part));
            }
        }
    }

    /// <summary>Lets effects add and remove tags. Added ones leave again when the token fires.</summary>
    internal static void RegisterOperations()
    {
        ModifyEffect.SupportAdd<TagsValue, object?>(
            static (value, tags, token) => value.Tags.Add(NamesIn(tags), token));
        ModifyEffect.SupportSub<TagsValue, object?>(
            static (value, tags, _) => value.Tags.Remove(NamesIn(tags)));
    }
}
