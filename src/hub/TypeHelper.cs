using System;

namespace CV.Hub.Core.Util;

public static class TypeHelper
{
    public static bool ImplementsInterface(Type? targetType, Type interfaceType) =>
        interfaceType.IsInterface && targetType?.IsAssignableTo(interfaceType) == true;
}
