using System.Collections.Generic;
using CV.Hub.UI;
using CV.Praxel;

namespace Lyrra.Desktop;

/// <summary>Writes down what a support desk would have been told. The player reads that there is none.</summary>
internal sealed class SupportRecorder : ISupportService
{
    private readonly ServiceRecord _record = new("support.jsonl");

    public ISupportListener? Listener { get; set; }

    public void Install(string appId, string? domainName, Dictionary<string, object?> configuration) =>
        _record.Write("install", ("appId", appId), ("domainName", domainName), ("configuration", configuration));

    public void SetLanguage(string code) => _record.Write("setLanguage", ("code", code));

    public void Login(Dictionary<string, string> userData) => _record.Write("login", ("userData", userData));

    public void Logout() => _record.Write("logout");

    public void ShowFAQs(Dictionary<string, object?> configuration) => Show("showFAQs", configuration);

    public void ShowConversation(Dictionary<string, object?> configuration) => Show("showConversation", configuration);

    private void Show(string operation, Dictionary<string, object?> configuration)
    {
        _record.Write(operation, ("configuration", configuration));
        // A second press may come while the card loads.
        if (UIManager.Instance is not { } ui || ui.GetDialogTypeInfo<HubReportABugDialog>() is not { requests.Count: 0 }) return;
        ui.ShowDialog<HubReportABugDialog>(callback: card =>
        {
            card.SceneObject.Destroyed += () => Tell(isVisible: false);
            Tell(isVisible: true);
        });
    }

    private void Tell(bool isVisible) => Listener?.HandleHelpshiftEvent("widgetToggle", new() { ["visible"] = isVisible });
}
