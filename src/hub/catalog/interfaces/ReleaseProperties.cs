using System;

namespace CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.Properties.ReleaseState;

/// <summary>The catalog knows them by these names.</summary>
public enum ReleaseStates
{
    unknown = 0,
    released = 1,
    new_release = 2,
    coming_soon = 3,
}

/// <summary>The catalog knows them by these names.</summary>
public enum ReleaseSchedules
{
    Release_Schedule_Not_Set = 0,
    Release_Schedule_Weekly = 1,
}

/// <summary>An episode's state comes with the catalog. That of a season or a series also depends on how far the player has come.</summary>
public interface IReleaseState
{
    ReleaseStates ReleaseState { get; }
}

public interface IComingSoon
{
    bool IsComingSoon { get; }
}

public interface INewRelease
{
    bool IsNewRelease { get; }
}

/// <summary>Every episode of the series or the season is out.</summary>
public interface IFullyReleased
{
    bool IsFullyReleased { get; }
}

public interface IReleaseSchedule
{
    ReleaseSchedules ReleaseSchedule { get; }
}

/// <summary>In the local time of the device; the earliest possible date where none is known. Of a season or a series it is the current episode's.</summary>
public interface IReleaseDate
{
    DateTime ReleaseDate { get; }
}

/// <summary>Whether the series is only shown to those who try it before its release.</summary>
public interface IReleasePreview
{
    bool IsReleasePreview { get; }
}

public interface IUpdateReleaseState
{
    /// <summary>Works out anew what depends on the player's progress.</summary>
    void TryUpdateReleaseStates();
}
