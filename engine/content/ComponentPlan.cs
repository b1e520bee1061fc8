using System;

namespace Stage.Content;

/// <summary>What a file says about a component: the first one of its class on the object, or a later one.</summary>
internal sealed record ComponentPlan(Type Type, int Number, FieldValues Fields)
{
    public const int MostOfOneType = 100;
}
