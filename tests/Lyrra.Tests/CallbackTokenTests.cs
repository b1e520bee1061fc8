using CV.Core;
using Xunit;

namespace Lyrra.Tests;

public class CallbackTokenTests
{
    [Fact]
    public void An_action_registered_while_the_token_fires_waits_for_the_next_firing()
    {
        var token = new CallbackToken();
        int late = 0;
        token.OnInvoke(() => token.OnInvoke(() => late++));

        token.Invoke();
        Assert.Equal(0, late);
        token.Invoke();
        Assert.Equal(1, late);
    }
}
