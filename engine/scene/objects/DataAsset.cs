namespace Stage;

/// <summary>Authored values that several objects share: read from a file once, one object for all who refer to it.</summary>
public abstract class DataAsset : EngineObject;
