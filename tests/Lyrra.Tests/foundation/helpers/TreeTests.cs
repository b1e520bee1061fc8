using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using Xunit;

namespace Lyrra.Tests;

public class TreeTests
{
    // a(b(d), c(b(d)))
    private static IEnumerable<char> Children(char node) => node switch { 'a' => "bc", 'b' => "d", 'c' => "b", _ => "" };

    [Fact]
    public void Trees_are_walked_in_three_orders()
    {
        Assert.Equal("abcdbd", string.Concat('a'.BreadthFirstTraversal(Children)));
        Assert.Equal("abdcbd", string.Concat('a'.DepthFirstPreTraversal(Children)));
        Assert.Equal("dbcdba", string.Concat('a'.DepthFirstPostTraversal(Children)));
    }

    [Fact]
    public void The_first_node_comes_without_a_look_at_its_children()
    {
        Func<char, IEnumerable<char>> forbidden = _ => throw new InvalidOperationException();
        Assert.Equal('a', 'a'.BreadthFirstTraversal(forbidden).First());
        Assert.Equal('a', 'a'.DepthFirstPreTraversal(forbidden).First());
    }

    [Fact]
    public void Deep_trees_do_not_exhaust_the_stack()
    {
        Func<int, IEnumerable<int>> next = depth => depth < 100_000 ? [depth + 1] : [];
        Assert.Equal(100_000, 0.DepthFirstPreTraversal(next).Last());
        Assert.Equal(100_000, 0.DepthFirstPostTraversal(next).First());
    }
}
