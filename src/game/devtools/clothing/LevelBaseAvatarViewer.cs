/// <summary>The root of a level that only shows the accessory viewer. Start it with <c>--level AvatarViewer</c>.</summary>
public class LevelBaseAvatarViewer : CoreLevelBase
{
    public override IEnumerator InitFromManager()
    {
        UI_Window_AvatarAccessoryViewer.OpenWindow();
        yield break;
    }
}
