using System;
using System.Collections.Generic;
using System.Linq;
using Stage.Tests;
using Xunit;
using Xunit.Sdk;
using Xunit.v3;

[assembly: TestClassOrderer<TestOrder>]
[assembly: TestMethodOrderer<UnorderedTestMethodOrderer>]
[assembly: TestCaseOrderer<UnorderedTestCaseOrderer>]

namespace Stage.Tests;

/// <summary>
/// The classes of a collection run by name, and their tests as they are written. Xunit's own order follows from the checkout's folder:
/// what one test leaves behind would fail another in some folders only. A number in STAGE_ORDER shuffles the classes, to find such tests.
/// </summary>
internal sealed class TestOrder : ITestClassOrderer
{
    public IReadOnlyCollection<T?> OrderTestClasses<T>(IReadOnlyCollection<T?> classes) where T : notnull, ITestClass
    {
        T?[] ordered = [.. classes.OrderBy(static one => one?.TestClassName, StringComparer.Ordinal)];
        if (int.TryParse(Environment.GetEnvironmentVariable("STAGE_ORDER"), out int seed)) new Random(seed).Shuffle(ordered);
        return ordered;
    }
}
