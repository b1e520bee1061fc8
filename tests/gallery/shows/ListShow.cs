using System.Linq;
using CV.Praxel;
using Stage;
using Stage.Text;
using Stage.UI;

namespace Gallery;

/// <summary>Fills a long list, and tabs that lead to its beginning, middle and end.</summary>
internal sealed class ListShow : ScriptBehaviour
{
    private const int Count = 10_000;

    [Authored] private CVScrollPanel? _panel = null;
    [Authored] private TabGroup? _tabs = null;
    [Authored] private Image? _template = null;

    protected override void WhenStarted()
    {
        _panel!.Setup<Image, int>(_template!, Enumerable.Range(1, Count).ToList(), static (card, number) => GuiHelper.SetLabelText(card, Describe(number)));
        _tabs!.CreateTabs([Tab("First", 0), Tab("Middle", Count / 2), Tab("Last", Count - 1)]);
    }

    /// <summary>Some take more lines than others.</summary>
    private static string Describe(int number) =>
        number % 5 == 0 ? $"Letter {number}: it is longer than you thought, and the lamp burns low while you read." : $"Letter {number}";

    private TabGroupEntry Tab(string label, int index) => new(label, _ => _panel!.ScrollToIndex(index, false));
}
