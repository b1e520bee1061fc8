using System;

namespace Stage.Assets;

/// <summary>Why an asset or a catalog can't be loaded. What lies behind it is in the inner errors.</summary>
public class AssetException(string message, Exception? cause = null) : Exception(message, cause);
