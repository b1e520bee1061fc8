/*
 * Sends stats and asks for leaderboard pages with values typed into the panel. The Changed
 * handlers copy the input into strings, and the request methods read those strings. Requests for a
 * page go through Render, which parses the count, awaits the answer and chooses between rows and a
 * message. The cursors of a shown page can be put back into the cursor field, from where the next
 * request for more entries goes on.
 */
using System;
using System.Collections.Generic;
using System.Globalization;
using System.Threading.Tasks;
using Stage;
using Stage.Text;
using Stage.UI;

namespace Ormelle;

/// <summary>Tries out stats and the boards that are made of them.</summary>
public class LeaderboardsPanel : ResultsPanel
{
    /// <summary>
    /// These five strings are written only by the Changed handlers below; a request uses what they
    /// hold when it starts.
    /// </summary>
    private string submitStatName = "";
    private string submitStatValue = "";
    private string leaderboardName = "";
    private string leaderboardValue = "";
    private string cursorValue = "";

    protected override string ContentName => "LeaderboardsPanelContent";

    public void onSubmitStatNameChanged(string text) => submitStatName = text;

    public void onSubmitStatValueChanged(string text) => submitStatValue = text;

    public void onLeaderboardNameChanged(string text) => leaderboardName = text;

    public void onLeaderboardValueChanged(string text) => leaderboardValue = text;

    public void onCursorChanged(string text) => cursorValue = text;

    public void onSubmitStat()
    {
        // Null means that the value was no whole number. ReadStat has logged that already, so
        // nothing is sent or shown.
        if (ReadStat() is not { } stat) return;
        Stats.SubmitStat(stat);
        ShowMessage("Stat fired and forgotten!");
    }

    public async void onSubmitStatNow()
    {
        if (ReadStat() is not { } stat) return;
        Stats.SubmitStatResult result = await Stats.SubmitStatNow(stat);
        // The status appears as a name and as a number. The two stats are independent of each
        // other, and each gets a line only if it is there.
        ShowMessage($"SubmitStatNow status: {result.status}({(int)result.status})"
            + (result.submittedStat is { } submitted ? $"\nsubmittedStat = ({submitted.name}, {submitted.value})" : "")
            + (result.aggregatedStat is { } aggregated ? $"\naggregatedStat = ({aggregated.name}, {aggregated.value})" : ""));
    }

    public async void onGetAggregatedStat()
    {
        // Takes the name from the same field as the submit buttons.
        Stats.AggregatedStatResult result = await Stats.GetAggregatedStat(submitStatName);
        ShowMessage($"GetAggregatedStat status: {result.status}" + (result.aggregatedStat is { } stat ? $"\n({stat.name}, {stat.value})" : ""));
    }

    /// <summary>
    /// The request is passed as a function because the count is known only after Render has parsed
    /// it. With an invalid count it is never called.
    /// </summary>
    public void getTopEntries() => Render(count => Leaderboards.GetTopEntries(leaderboardName, count));

    public void getPlayerSurroundingEntries() => Render(count => Leaderboards.GetEntriesAroundCurrentPlayer(leaderboardName, count));

    public void getMoreEntriesBeforeSubmit() =>
        Render(count => Leaderboards.GetMoreEntries(leaderboardName, count, cursorValue, FetchDirection.Before));

    public void getMoreEntriesAfterSubmit() =>
        Render(count => Leaderboards.GetMoreEntries(leaderboardName, count, cursorValue, FetchDirection.After));

    public async void getCurrentPlayerEntry()
    {
        LeaderboardEntryResult result = await Leaderboards.GetCurrentPlayerEntry(leaderboardName);
        // A single entry belongs to no page, so it has no cursors and its row's cursor button
        // stays hidden.
        if (result is { status: LeaderboardStatus.Ok, entry: { } entry }) renderEntries([entry], null, null);
        else ShowError(result.status);
    }

    public async void getInfo()
    {
        LeaderboardInfoResult result = await Leaderboards.GetLeaderboardInfo(leaderboardName);
        // Goes by whether there is any info, not by the status, which is shown in both cases.
        if (result.leaderboardInfo is { } info) ShowMessage($"Status: {result.status}, Count: {info.count}, Name: {info.name}");
        else ShowError(result.status);
    }

    public void exit() => Close();

    protected override void WhenStarted()
    {
        // The samples go into the input fields and not straight into the strings above.
        Field("submitStatNameInputField").Text = "SAMPLE_STAT";
        Field("submitStatValueInputField").Text = "10";
        Field("GetEntriesName").Text = "SAMPLE_LEADERBOARD";
        Field("GetEntriesCount").Text = "10";
    }

    private InputField Field(string name) => Find(name).Get<InputField>()!;

    private Stats.StatItem? ReadStat()
    {
        // Parsed independently of the device's language. "10" and "-3" are accepted; an empty
        // text, "1.5", "1,000" or a number too large for a long gives null.
        if (long.TryParse(submitStatValue, CultureInfo.InvariantCulture, out long value)) return new Stats.StatItem(submitStatName, value);
        OmLog.Log($"Invalid stat value {submitStatValue}");
        return null;
    }

    /// <summary>
    /// Nobody can await this method or catch its errors. That fits the platform's promise that its
    /// tasks end with a status and do not fail.
    /// </summary>
    private async void Render(Func<int, Task<LeaderboardEntriesResult>> ask)
    {
        if (!int.TryParse(leaderboardValue, CultureInfo.InvariantCulture, out int count))
        {
            OmLog.Log($"Invalid leaderboard count value {leaderboardValue}");
            return;
        }

        LeaderboardEntriesResult result = await ask(count);
        // Errors come first, so "No entries" appears only for an Ok answer whose page is missing
        // or empty.
        if (result.status != LeaderboardStatus.Ok) ShowError(result.status);
        else if (result.page is { leaderboardEntries.Count: > 0 } page) renderEntries(page.leaderboardEntries, page.startCursor, page.endCursor);
        else ShowMessage("No entries");
    }

    private void ShowError(LeaderboardStatus status) => ShowMessage($"Error result, status: {status}");

    /// <summary>The buttons at the ends of a page take its cursors into the field for them.</summary>
    private void renderEntries(List<LeaderboardEntry> entries, string? startCursor, string? endCursor)
    {
        // Rows of the last answer go first, or the two answers would stand mixed in one list.
        RemoveRows();
        for (int i = 0; i < entries.Count; i++)
        {
            LeaderboardEntry entry = entries[i];
            // Shows the handle, or the player's id if there is no handle. The name is null when
            // the entry has no identity.
            SceneObject row = AddRow(("Name", entry.playerIdentity?.handle ?? entry.playerIdentity?.playerId),
                ("Rank", entry.rank), ("Pos", entry.position), ("Score", entry.score));
            SceneObject button = row.Transform.Find("CursorButton")!.SceneObject;
            // Of three rows, the first gets startCursor, the second none and the third endCursor.
            string? cursor = i == 0 ? startCursor : i == entries.Count - 1 ? endCursor : null;
            // Each row comes with a button, so it has to be hidden where there is no cursor to
            // offer.
            button.SetActive(cursor is not null);
            if (cursor is null) continue;
            button.GetBelow<MeshText>()!.Text = cursor;
            // The variable belongs to this pass of the loop, so each button keeps the cursor of
            // its own row.
            button.Get<Button>()!.OnClick.Add(() => Field("GetEntriesCursor").Text = cursor);
        }
    }
}
