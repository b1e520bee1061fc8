using System.Collections;
using Stage.Content;

namespace Stage.Sound;

/// <summary>Says which names in a bank lead nowhere. What doesn't depend on them plays.</summary>
internal static class BankCheck
{
    public static void Run(SoundBank bank, SoundProject project)
    {
        FilePlace buses = new FilePlace(bank.Name).Field("buses");
        foreach ((string name, SoundBus bus) in project.Buses)
        {
            Check(buses.Field(name).Field("into"), bus.Into, "bus", project.Buses);
            CheckDrives(buses.Field(name), bus.Drives, project);
        }
    }

    public static void Run(SoundBank bank, BankData data, SoundProject project)
    {
        var file = new FilePlace(bank.Name);
        foreach ((string name, BankSound sound) in data.Sounds)
        {
            FilePlace place = file.Field("sounds").Field(name);
            foreach (string choice in sound.Random) Check(place.Field("random"), choice, "sound", data.Sounds);
            foreach (string choice in sound.Choices.Values) Check(place.Field("choices"), choice, "sound", data.Sounds);
            Check(place.Field("by"), sound.By, "switch or state", project.Switches, project.States);
            Check(place.Field("bus"), sound.Bus, "bus", project.Buses);
            CheckDrives(place, sound.Drives, project);
        }

        foreach ((string name, SoundAction[] actions) in data.Events)
        {
            for (int i = 0; i < actions.Length; i++)
            {
                FilePlace place = file.Field("events").Field(name).Item(i);
                Check(place, actions[i].Play, "sound", data.Sounds);
                Check(place, actions[i].Stop, "sound", data.Sounds);
                Check(place, actions[i].SetSwitch, "switch", project.Switches);
                Check(place, actions[i].SetState, "state", project.States);
                Check(place, actions[i].SetParameter, "parameter", project.Parameters);
            }
        }
    }

    private static void CheckDrives(FilePlace place, SoundDrive[] drives, SoundProject project)
    {
        foreach (SoundDrive drive in drives) Check(place.Field("drives"), drive.Parameter, "parameter", project.Parameters);
    }

    private static void Check(FilePlace place, string name, string kind, params IDictionary[] known)
    {
        foreach (IDictionary names in known)
        {
            if (names.Contains(name)) return;
        }

        if (name.Length > 0) Problems.Add(place, $"there is no {kind} '{name}'");
    }
}
