using System;
using CV.Core;

namespace CV.Ivra;

/// <summary>Something that can be removed now, at a time, or after a delay.</summary>
public interface IDelayedRemovable
{
    void Remove(IScriptInspectable? context_, DateTime? specificTime_, TimeSpan? delay_);
}
