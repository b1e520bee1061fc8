using System;
using System.Collections.Generic;
using System.Linq;
using Stage.Tests;
using Xunit;
using Xunit.Sdk;
using Xunit.v3;

[assembly: TestCollectionOrderer<TestOrder>]
[assembly: TestClassOrderer<TestOrder>]
[assembly: TestMethodOrderer<TestOrder>]
[assembly: TestCaseOrderer<TestOrder>]

namespace Stage.Tests;

/// <summary>
/// Collections and classes run by name, and their tests as they are written. Xunit's own order follows from chance and from the checkout's
/// folder: what one test leaves behind would fail another only now and then. A number in STAGE_ORDER shuffles them, to find such tests.
/// </summary>
internal sealed class TestOrder : ITestCollectionOrderer, ITestClassOrderer, ITestMethodOrderer, ITestCaseOrderer
{
    private static readonly int? _seed = int.TryParse(Environment.GetEnvironmentVariable("STAGE_ORDER"), out int seed) ? seed : null;

    public IReadOnlyCollection<T> OrderTestCollections<T>(IReadOnlyCollection<T> collections) where T : ITestCollection =>
        Order(collections.OrderBy(static one => one.TestCollectionDisplayName, StringComparer.Ordinal));

    public IReadOnlyCollection<T?> OrderTestClasses<T>(IReadOnlyCollection<T?> classes) where T : notnull, ITestClass =>
        Order(classes.OrderBy(static one => one?.TestClassName, StringComparer.Ordinal));

    public IReadOnlyCollection<T?> OrderTestMethods<T>(IReadOnlyCollection<T?> methods) where T : notnull, ITestMethod => Order(methods);

    public IReadOnlyCollection<T> OrderTestCases<T>(IReadOnlyCollection<T> cases) where T : notnull, ITestCase => Order(cases);

    private static T[] Order<T>(IEnumerable<T> tests)
    {
        T[] ordered = [.. tests];
        if (_seed is { } seed) new Random(seed).Shuffle(ordered);
        return ordered;
    }
}
