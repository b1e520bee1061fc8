using System.Collections;
using Corvane.Kelvar;

namespace Lyrra.Desktop;

/// <summary>The root of a program that plays one story. A reset logs in again, and may have taken the story's content with it.</summary>
internal sealed class StoryManager : KelvarManager
{
    protected override IEnumerator Login()
    {
        if (SingleStory.Current is { } story)
        {
            System.Threading.Tasks.Task loading = story.Load();
            while (!loading.IsCompleted) yield return null;
            // Without its data the login ends with a message.
            if (loading.Exception is { } error) Stage.Log.Exception(error.InnerException!);
        }

        IEnumerator login = base.Login();
        while (login.MoveNext()) yield return login.Current;
    }
}
