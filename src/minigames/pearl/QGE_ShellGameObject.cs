/// <summary>One of the shells of <see cref="QGE_ShellGame"/>.</summary>
public class QGE_ShellGameObject : BehaviourBase
{
    /// <summary>The open shell. The ball lies inside.</summary>
    public SceneObject obj_show = null!;
    public SceneObject obj_hide = null!;
    public Button button = null!;

    /// <summary>The picture of the open shell.</summary>
    public Picture Image2fade = null!;
    public Picture closedImage = null!;
    public Color wrongColor = Color.Red;

    /// <summary>How long the shell takes to open or close, in seconds.</summary>
    public float hideTime = 0.5f;
    public float hideScaleBump = 0.025f;

    private Routine? _turn;

    public bool HasBall { get; set; }
    public QGE_ShellGame Game { get; set; } = null!;

    // The way of the shell while it changes places with another one.
    public Vector3 OldPos { get; set; }
    public Vector3 MidPos { get; set; }
    public Vector3 NewPos { get; set; }

    /// <param name="share">0 at the old place, 1 in the middle, 2 at the new place.</param>
    public void Place(float share) => Transform.LocalPosition = share < 1 ? Vector3.Lerp(OldPos, MidPos, share)
        : Vector3.Lerp(MidPos, NewPos, MathF.Min(share - 1, 1));

    public void ShowObject(bool inShowFront)
    {
        _turn?.Stop();
        _turn = StartRoutine(CardTurn.Turn(Transform, Vector3.One, hideTime, hideScaleBump, () =>
        {
            obj_show.SetActive(inShowFront);
            obj_hide.SetActive(!inShowFront);
        }));
    }

    [Callable]
    public void Shell_ButtonClick() => Game.ButtonClick(HasBall);
}
