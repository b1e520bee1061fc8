using System.Collections;
using Stage.Content;

namespace Stage.Sound;

/// <summary>Says which names in a bank lead nowhere. What doesn't depend on them plays.</summary>
internal static class BankCheck
{
    public static void Run(SoundBank bank, SoundProject project)
    {
        FileLocation buses = new FileLocation(bank.Name).Field("buses");
        foreach ((string name, SoundBus bus) in project.Buses)
        {
            Check(buses.Field(name).Field("into"), bus.Into, "bus", project.Buses);
            CheckDrives(buses.Field(name), bus.Drives, project);
        }
    }

    public static void Run(SoundBank bank, BankData data, SoundProject project)
    {
        var file = new FileLocation(bank.Name);
        foreach ((string name, BankSound sound) in data.Sounds)
        {
            FileLocation location = file.Field("sounds").Field(name);
            foreach (string choice in sound.Random) Check(location.Field("random"), choice, "sound", data.Sounds);
            foreach (string choice in sound.Choices.Values) Check(location.Field("choices"), choice, "sound", data.Sounds);
            Check(location.Field("by"), sound.By, "switch or state", project.Switches, project.States);
            Check(location.Field("bus"), sound.Bus, "bus", project.Buses);
            CheckDrives(location, sound.Drives, project);
        }

        foreach ((string name, SoundAction[] actions) in data.Events)
        {
            for (int i = 0; i < actions.Length; i++)
            {
                FileLocation location = file.Field("events").Field(name).Item(i);
                Check(location, actions[i].Play, "sound", data.Sounds);
                Check(location, actions[i].Stop, "sound", data.Sounds);
                Check(location, actions[i].SetSwitch, "switch", project.Switches);
                Check(location, actions[i].SetState, "state", project.States);
                Check(location, actions[i].SetParameter, "parameter", project.Parameters);
            }
        }
    }

    private static void CheckDrives(FileLocation location, SoundDrive[] drives, SoundProject project)
    {
        foreach (SoundDrive drive in drives) Check(location.Field("drives"), drive.Parameter, "parameter", project.Parameters);
    }

    private static void Check(FileLocation location, string name, string kind, params IDictionary[] known)
    {
        foreach (IDictionary names in known)
        {
            if (names.Contains(name)) return;
        }

        if (name.Length > 0) Problems.Add(location, $"there is no {kind} '{name}'");
    }
}
