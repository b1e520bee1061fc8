using System.Collections.Generic;
using CV.Core;

namespace Lyrra.Tests.Simulation;

/// <summary>Writes down in one line what several events tell: "+5 changed". The argument stands behind the mark where it is wanted.</summary>
internal sealed class Notes
{
    private readonly List<string> _lines = [];
    private readonly List<Note> _notes = [];

    public Notes Take(WeakEvent? source, string mark, bool withArgument = false)
    {
        var note = new Note(_lines, mark, withArgument);
        _notes.Add(note);
        source!.Add<object?>(note.Write);
        return this;
    }

    /// <summary>The notes since the last reading.</summary>
    public string Read()
    {
        string text = string.Join(' ', _lines);
        _lines.Clear();
        return text;
    }

    private sealed record Note(List<string> Lines, string Mark, bool WithArgument)
    {
        public void Write(object? argument) => Lines.Add(WithArgument ? Mark + argument : Mark);
    }
}
