/// <summary>Who speaks with whom.</summary>
public class UI_Window_VoiceChat : UI_Window
{
    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_VoiceChat>();
}
