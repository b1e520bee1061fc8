using System.Collections.Generic;
using CV.Core;
using CV.Core.Collections;

namespace CV.Ivra;

/// <summary>A list that can be watched and belongs to a layer.</summary>
public class ScopedList<T> : BindableList<T>, IScoped
{
    public ScopedList(string? scope) => Scope = scope;

    public ScopedList(IEnumerable<T> items, string? scope) : base(items) => Scope = scope;

    public string? Scope { get; set; }
}
