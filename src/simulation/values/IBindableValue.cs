namespace CV.Core;

/// <summary>A value that belongs to a layer and can be read, written and watched.</summary>
public interface IBindableValue : IScoped, IBindable, IValue;

public interface IBindableValue<T> : IScoped, IValue<T>, IBindable<T>;
