/// <summary>Not built yet: will show who is in the voice chat.</summary>
public class UI_Window_VoiceChat : UI_Window
{
    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_VoiceChat>();
}
