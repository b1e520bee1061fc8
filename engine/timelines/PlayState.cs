/*
 * Says whether a TimelinePlayer has no roots, holds them or advances them.
 */
namespace Stage.Animation;

public enum PlayState
{
    Stopped,
    Paused,
    Playing,
}
