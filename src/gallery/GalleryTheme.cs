/// <summary>Switches between the first two themes, to compare them.</summary>
public sealed class GalleryTheme : Behaviour
{
    private bool _isSecond;

    [Callable]
    public void Switch()
    {
        _isSecond = !_isSecond;
        UI_Themer.instance.OrNull()?.SetTheme(_isSecond ? 1 : 0);
    }

    protected override void OnDestroy() => UI_Themer.instance.OrNull()?.SetTheme(0);
}
