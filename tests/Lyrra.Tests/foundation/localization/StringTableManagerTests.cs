using System.Collections.Generic;
using CV.Core;
using Xunit;

namespace Lyrra.Tests;

public class StringTableManagerTests
{
    private readonly List<string> _answers = [];

    [Fact]
    public void The_table_loaded_last_answers_first()
    {
        var tables = new TextTables { ["hub"] = new() { ["title"] = "Hub", ["{0"] = "{0}" }, ["story"] = new() { ["title"] = "Story" } };
        var manager = new StringTableManager { Tables = tables };
        Load(manager, "hub");
        Load(manager, "story");
        Load(manager, "hub");
        Assert.Equal(["hub done", "story done", "hub done"], _answers);
        Assert.Equal(("Story", "{0}"), (manager.GetLocalizedString("title"), manager.GetLocalizedString("{0", [])));

        manager.UnloadStringTable("story");
        Assert.Equal(["story"], tables.Released);
        Assert.Equal("Hub", manager.GetLocalizedString("title"));
        Assert.Equal("No translation found for string ID x in any loaded string tables", manager.GetLocalizedString("x"));
    }

    [Fact]
    public void A_table_that_fails_is_forgotten_and_tried_again()
    {
        var tables = new TextTables();
        var manager = new StringTableManager { Tables = tables };
        Load(manager, "late");
        manager.LoadStringTable("late", () => _answers.Add("no answer for failures"));
        tables["late"] = new() { ["title"] = "Late" };
        Load(manager, "late");
        Assert.Equal(["late failed", "no answer for failures", "late done"], _answers);
        Assert.Equal("Late", manager.GetLocalizedString("title"));
    }

    [Fact]
    public void Callers_wait_for_a_running_load_and_hear_of_its_end_once()
    {
        var tables = new TextTables { Waits = true };
        tables["a"] = tables["b"] = [];
        var manager = new StringTableManager { Tables = tables };
        using (var log = new LogLines())
        {
            Load(manager, "a");
            Load(manager, "a");
            Load(manager, "b");
            manager.UnloadStringTable("b");
            manager.UnloadStringTable("b");
            Assert.Equal(
                [
                    "StringTableManager: Attempting to load a StringTable that has already been added (a)",
                    "StringTableManager: Attempting to unload a StringTable that hasn't been loaded yet (b)",
                ],
                log);
        }
        Assert.Equal(["b failed"], _answers);
        tables.FinishLoads();
        Assert.Equal(["b failed", "a done", "a done"], _answers);
    }

    [Fact]
    public void Without_tables_loads_fail_and_ids_are_missing()
    {
        var manager = new StringTableManager();
        Load(manager, "hub");
        Assert.Equal(["hub failed"], _answers);
        Assert.StartsWith("No translation found", manager.GetLocalizedString("title"));
    }

    private void Load(StringTableManager manager, string table) =>
        manager.LoadStringTable(table, () => _answers.Add($"{table} done"), () => _answers.Add($"{table} failed"));
}
