namespace CV.Core;

/// <summary>Whether what is registered for a type also answers for the types assignable to it.</summary>
public enum TypeMatch
{
    Assignable = 0,
    Exact = 1,
}
