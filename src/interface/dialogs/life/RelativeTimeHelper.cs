using System;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Says how long ago something was. Offered to programs that build on this one.</summary>
public static class RelativeTimeHelper
{
    // In seconds.
    public const int RECENT_CUTOFF = 60;
    public const int SECOND = 1;
    public const int MINUTE = 60;
    public const int HOUR = 3600;
    public const int DAY = 86400;

    private static readonly LocalizedStringCache _justNow_ = new("relative_time_just_now", "*Just now*");
    private static readonly LocalizedStringCache _minuteAgo_ = new("relative_time_minute_ago", "*a minute ago*");
    private static readonly LocalizedStringCache _hourAgo_ = new("relative_time_hour_ago", "*an hour ago*");
    private static readonly LocalizedStringCache _dayAgo_ = new("relative_time_day_ago", "*a day ago*");

    /// <param name="referenceTime">In UTC. What is still to come counts as now.</param>
    public static string GetRelativeTime(DateTime referenceTime)
    {
        TimeSpan elapsed = DateTime.UtcNow - referenceTime;
        return elapsed.TotalSeconds switch
        {
            < RECENT_CUTOFF => _justNow_.ToString(),
            < HOUR => Count(elapsed.Minutes, _minuteAgo_, "relative_time_minutes_ago"),
            < DAY => Count(elapsed.Hours, _hourAgo_, "relative_time_hours_ago"),
            _ => Count(elapsed.Days, _dayAgo_, "relative_time_days_ago"),
        };

        static string Count(int count, LocalizedStringCache one, string several) =>
            count == 1 ? one.ToString() : GameProtoData.LocStringFormat(several, count).ToString();
    }
}
