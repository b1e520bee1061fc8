namespace CV.Engine;

/// <summary>Names the choices that there are for a text field of a component.</summary>
public interface IStringOptions
{
    string[]? GetDropdownOptions(string key);
}
