using CV.Engine;
using Stage;

namespace Gallery;

/// <summary>Loads the program's banks, as a login does, and then switches an object on.</summary>
internal sealed class BankStart : ScriptBehaviour
{
    [Authored] private SceneObject? _then = null;

    protected override void WhenStarted() => CVAudioManager.TryLoadDefaultSoundBanks(() => _then?.SetActive(true));
}
