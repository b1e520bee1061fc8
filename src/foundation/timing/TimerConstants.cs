namespace CV.Core;

public static class TimerConstants
{
    public const string App_Loading = "App_Loading";
    public const string Episode_Loading = "Episode_Loading";
    public const string Loading_Screen_Time_Displayed = "Loading_Screen_Time_Displayed";
    public const string Player_Area_Time_Spent = "Player_Area_Time_Spent";
    public const string Player_Story_Session_Time_Spent = "Player_Story_Session_Time_Spent";
    public const string Hub_Session_Inactive_Timer = "hub_session_inactive_timer";
    public const string AppsFlyer_Session_Inactive_Timer = "af_session_inactive_timer";
}
