using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>The definitions of an episode.</summary>
public class GameProtoData
{
    /// <summary>The set that was loaded last.</summary>
    public static GameProtoData? LoadedData { get; internal set; }

    /// <summary>Named arguments that all messages share.</summary>
    public Dictionary<string, Expression>? SharedICUVariables;
}
