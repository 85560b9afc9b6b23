/// <summary>Not built yet: will list the tasks of the season.</summary>
public class UI_Window_SeasonPassChallenges : UI_Window
{
    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_SeasonPassChallenges>();
}
