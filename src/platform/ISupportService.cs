using System.Collections.Generic;

namespace CV.Praxel;

/// <summary>The support desk, where players find answers and write to people. Its screens lie above the program's.</summary>
public interface ISupportService
{
    /// <summary>Told of what happens on the screens. There is one.</summary>
    ISupportListener? Listener { get; set; }

    void Install(string appId, string? domainName, Dictionary<string, object?> configuration);

    void SetLanguage(string code);

    void Login(Dictionary<string, string> userData);

    void Logout();

    void ShowFAQs(Dictionary<string, object?> configuration);

    void ShowConversation(Dictionary<string, object?> configuration);
}

public interface ISupportListener
{
    void HandleHelpshiftEvent(string eventName, Dictionary<string, object?>? eventData);

    void AuthenticationFailedForUser(string reason);
}
