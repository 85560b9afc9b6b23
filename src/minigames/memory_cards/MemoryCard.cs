/// <summary>A card that can be turned over.</summary>
public abstract class MemoryCard : BehaviourBase
{
    public SceneObject obj_buttonBack = null!;
    public SceneObject obj_imageFront = null!;
    public Button button = null!;

    /// <summary>How long the card takes to turn over, in seconds.</summary>
    public float hideTime = 0.5f;

    /// <summary>How much the card grows while it turns.</summary>
    public float hideScaleBump = 0.025f;

    private Vector3 _size;
    private Routine? _turn;

    public Picture ImageFront { get; private set; } = null!;
    public Picture ImageBack { get; private set; } = null!;
    public float RandomRank { get; set; }
    public bool IsFaceUp => obj_imageFront.Active;

    /// <summary>
    /// True while the card lies face down. The button itself stays on: a disabled one would lose the selection, and players couldn't go on
    /// with the arrow keys.
    /// </summary>
    public bool CanBeTurned { get; set; }

    protected override void OnCreate()
    {
        (ImageFront, ImageBack) = (obj_imageFront.Get<Picture>()!, obj_buttonBack.Get<Picture>()!);
        _size = Transform.LocalScale;
    }

    /// <summary>Turns the card over. A turn that still goes on ends at once.</summary>
    public void ShowObject(bool inShowFront)
    {
        _turn?.Stop();
        CanBeTurned = false;
        _turn = StartRoutine(Turn(inShowFront));
    }

    private IEnumerator Turn(bool showFront)
    {
        yield return CardTurn.Turn(Transform, _size, hideTime, hideScaleBump, () =>
        {
            obj_imageFront.SetActive(showFront);
            obj_buttonBack.SetActive(!showFront);
        });
        ImageFront.Color = Color.White;
        CanBeTurned = !showFront;
    }
}
