namespace CV.Core;

/// <summary>A value that can be read and written.</summary>
public interface IValue : ISettable, IGettable;

public interface IValue<T> : ISettable<T>, IGettable<T>;

/// <summary>A value that can be read and watched.</summary>
public interface IBindable<out T> : IBindable, IGettable<T>;
