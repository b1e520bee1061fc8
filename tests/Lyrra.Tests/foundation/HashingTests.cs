using CV.Core.Hashing;
using Xunit;

namespace Lyrra.Tests;

public class HashingTests
{
    [Fact]
    public void Hashes_are_the_same_on_every_machine()
    {
        Assert.Equal([-2_128_831_035, -1_801_009_963, 1_251_341_186],
            ["".FNVHash(), "abc".FNVHash(), FNVHasher.Create().Combine(1).Hash]);
        Assert.Equal(0x1A47E90B, FNVHasher.Create().Combine("abc"u8.ToArray()).Hash);
        Assert.Equal(FNVHasher.Create().Combine([1, 2, 3]).Hash, HashingUtils.Combine(1, 2, 3));
        Assert.Equal(HashingUtils.Combine(7, 8), HashingUtils.Combine<int>([7, 8]));
        Assert.Equal((5_237_964_368_772_089_671UL, 2_463_643_591), (KnuthHash.Hash64("abc"), KnuthHash.Hash32("abc")));
    }
}
