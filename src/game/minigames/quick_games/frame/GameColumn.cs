/// <summary>Words beside the field of a game. On a narrow screen there is no room beside it, so they move to the upper corner.</summary>
public class GameColumn : BehaviourBase
{
    private const float Narrow = 1880;

    [Authored] private Vector2 _narrowSize;
    [Authored] private Vector2 _narrowMove;

    /// <summary>Parts of the column that are hidden on narrow screens.</summary>
    [Authored] private List<SceneObject> _onlyWide = [];

    private Vector2 _size, _place;

    protected override void OnCreate()
    {
        var rect = (Rect)Transform;
        (_size, _place) = (rect.SizeOffset, rect.AnchoredPosition);
    }

    protected override void OnEnable()
    {
        Fit();
        Screen.Resized += Fit;
    }

    protected override void OnDisable() => Screen.Resized -= Fit;

    private void Fit()
    {
        var rect = (Rect)Transform;
        bool isNarrow = Screen.Width < Narrow;
        rect.SizeOffset = isNarrow ? _narrowSize : _size;
        rect.AnchoredPosition = isNarrow ? _place + _narrowMove : _place;
        foreach (var part in _onlyWide)
            part.SetActive(!isNarrow);
    }
}
