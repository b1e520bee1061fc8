using Stage.Text;
using Xunit;

namespace Stage.Tests.Text;

public class DefaultFontTests : ContentTest
{
    [Fact]
    public void A_missing_one_is_looked_for_once()
    {
        MeshText text = Engine.Scenes.Create("text", rectangle: true).Add<MeshTextUI>();
        foreach (string words in (string[])["one", "two"])
        {
            text.Text = words;
            Assert.Equal(3, text.Info.Characters.Count);
        }

        Assert.Equal(["There is no font 'fonts/default'."], TakeLog());
    }
}
