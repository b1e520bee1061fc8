using System;

namespace CV.Core;

/// <summary>Names the value that isn't what was asked for, and its type.</summary>
public class CVCastException(object? from_, Type to_)
    : InvalidCastException($"Unable to cast ({from_.GetTypeDeclarationName(false)}) {from_} to {to_.DeclarationName(false)}");

public class CVCastException<T>(object? from_) : CVCastException(from_, typeof(T));
