using System.Collections.Generic;
using Stage;

namespace CV.Praxel;

/// <summary>Words that a scene says of an object. Offered to stories.</summary>
public class TagList : ScriptBehaviour
{
    public List<string> Tags = [];
}
