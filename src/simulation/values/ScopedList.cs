using System.Collections.Generic;
using CV.Core;
using CV.Core.Collections;

namespace CV.Ivra;

/// <summary>A list that can be watched and belongs to a layer.</summary>
public class ScopedList<T> : BindableList<T>, IScoped
{
    public ScopedList(string? scope_) => Scope = scope_;

    public ScopedList(IEnumerable<T> items_, string? scope_) : base(items_) => Scope = scope_;

    public string? Scope { get; set; }
}
