/*
 * Checks how a query becomes parameters: both & and ; separate them, repeated names join their
 * values with a comma, empty names are dropped, and %20 stays encoded.
 */
using System;
using CV.Core;
using Xunit;

namespace Lyrra.Tests;

public class UriExtensionsTests
{
    [Theory]
    [InlineData("?x=1&y=2;x=3&z", "[x, 1,3] [y, 2] [z, ]")]
    [InlineData("?a=b=c&d==e&A=%20", "[a, b=c] [d, e] [A, %20]")]
    [InlineData("?a=1&=&b=2#c=3", "[a, 1] [b, 2]")]
    [InlineData("?&&;", "")]
    [InlineData("", "")]
    public void A_query_decodes_to_its_parameters(string query, string expected) =>
        Assert.Equal(expected, string.Join(' ', new Uri("story://open/" + query).DecodeQueryParameters()));
}
