using CV.Core;
using CV.Praxel;
using Stage;
using Stage.Animation;

namespace Corvane.Kelvar.UI;

/// <summary>Tells the story that the player doesn't want to see a timeline to its end. The story skips it. Offered to stories.</summary>
public class TimelineSkipWidget : CVWidget
{
    public TimelinePlayer? SkippableDirector;

    public void OnClickSkip()
    {
        Log.Info("OnClickSkip");
        GameManager.UX?.Manager.Publish(new NamedEvent("timeline_skipped", "skipped_director", SkippableDirector), GlobalScope.Instance);
    }
}
