namespace CV.Core;

/// <summary>Marks what events can concern. <see cref="GlobalScope"/> stands for all of it.</summary>
public interface IEventScope;
