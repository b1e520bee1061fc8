using System;

namespace Stage.Content;

/// <summary>An asset that a file refers to, as the type that it asks for.</summary>
internal readonly record struct AssetReference(string Address, Type Type);
