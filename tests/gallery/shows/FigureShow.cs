using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Praxel;
using Stage;

namespace Gallery;

/// <summary>What the buttons of the figures' page do. Each figure begins in clothes of its own.</summary>
internal sealed class FigureShow : ScriptBehaviour
{
    [Authored] private List<ActorControllerMaya> _figures = [];

    /// <summary>For each figure its parts and colours, with spaces between them.</summary>
    [Authored] private List<string> _outfits = [];

    /// <summary>The move that each figure begins with.</summary>
    [Authored] private List<string> _moves = [];

    public void Play(string name) => _figures.ForEach(figure => figure.PlayAnimation(name));

    public void Talk(bool talks) => _figures.ForEach(figure => figure.IsTalking = talks);

    /// <summary>Puts something on in place of all that shares a tag with it, or takes it off again.</summary>
    public void Wear(string key)
    {
        foreach (ActorControllerMaya figure in _figures)
        {
            var worn = (string[])figure.ScriptGet("active_parts").UnwrapGettable()!;
            string kind = figure.GetPartTags(key)![0];
            string[] others = [.. worn.Where(one => !figure.GetPartTags(one)!.Contains(kind))];
            figure.ApplySkin(worn.Contains(key) ? others : [.. others, key]);
        }
    }

    protected override void WhenStarted()
    {
        for (int i = 0; i < _figures.Count; i++)
        {
            ILookup<bool, string> keys = _outfits[i].Split(' ').ToLookup(key => key.StartsWith("wear/"));
            _figures[i].ApplySkin([.. keys[true]]);
            _figures[i].ApplyColors([.. keys[false]]);
            if (_moves[i] == "talk") _figures[i].IsTalking = true;
            else _figures[i].PlayAnimation(_moves[i]);
        }
    }
}
