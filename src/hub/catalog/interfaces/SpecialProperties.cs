namespace CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.Properties.Special;

/// <summary>The series is shown large, at the top of the catalog.</summary>
public interface IShowAsBillboard
{
    bool ShowAsBillboard { get; }
}

public interface IPlayOrientation
{
    bool PlayInPortrait { get; }
}

/// <summary>The next episode begins by itself after this one.</summary>
public interface IAutoPlayNext
{
    bool AutoPlayNext { get; }
}
